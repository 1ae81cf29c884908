/*
 * Asks for the name and contact of the person on site and for the signatures, all held in one
 * `Handover` of the parent. Every field reports just its own change. The kind of contact steers
 * the field above it: label, input type, placeholder and formatting follow `tipo`, and switching
 * it empties the contact.
 */
import { CampoTexto } from '@/fieldservice/closing/CampoTexto'
import { INCOMPLETE_PHONE } from '@/fieldservice/closing/closingForm'
import { BothSignatures, ContactKindChoice } from '@/shell/visits/closing/HandoverParts'
import { formatearTelefono, type Handover, phoneComplaint } from '@/shell/visits/closing/handover'

type HandoverFieldsProps = {
  nameLabel: string
  signatureLabel: string
  value: Handover
  /**
   * Gets only the changed fields, so the receiver must merge them into the rest of the handover.
   */
  onChange: (changes: Partial<Handover>) => void
  savedSignature: string | null
  /**
   * Looked up by the names of the sent fields, `nombre_entrega` and `contacto_entrega`. An entry
   * for the contact hides the phone complaint worked out here.
   */
  errors: Record<string, string>
  required?: boolean
}

/** Who was there, where the receipt goes, and both signatures. */
export function HandoverFields({
  nameLabel,
  signatureLabel,
  value,
  onChange,
  savedSignature,
  errors,
  required,
}: HandoverFieldsProps) {
  // Only a phone is regrouped while it is typed; a mail address is passed on as it stands.
  const isPhone = value.tipo === 'telefono'
  return (
    <>
      <CampoTexto
        label={nameLabel}
        required={required}
        value={value.nombre}
        autoComplete="off"
        error={errors.nombre_entrega}
        onChange={nombre => onChange({ nombre })}
      />
      <div className="flex flex-col gap-2">
        <CampoTexto
          label={isPhone ? 'Teléfono de contacto' : 'Correo de contacto'}
          required={required}
          type={isPhone ? 'tel' : 'email'}
          placeholder={isPhone ? '56 9 1234 5678' : 'nombre@cliente.cl'}
          autoComplete="off"
          value={value.contacto}
          error={errors.contacto_entrega ?? phoneComplaint(value, INCOMPLETE_PHONE)}
          onChange={text => onChange({ contacto: isPhone ? formatearTelefono(text) : text })}
        />
        <ContactKindChoice
          value={value.tipo}
          // A phone number under "Correo" would send the receipt nowhere.
          onChange={tipo => onChange({ tipo, contacto: '' })}
        />
      </div>
      <BothSignatures
        label={signatureLabel}
        value={value}
        savedSignature={savedSignature}
        onChange={onChange}
      />
    </>
  )
}
