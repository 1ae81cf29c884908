/*
 * Renders the inputs for a handover and keeps no state of its own: what is shown comes from
 * `value`, and each edit goes up through `onChange` as a partial change. The parent has to merge
 * that change and pass the result back down, or typed text never appears. While both name and
 * contact are empty and an expected person with a phone is known, a button fills name, contact and
 * kind in a single change. It disappears once either field has text, so it can't overwrite what
 * was typed.
 */
import type { MerchantPerson } from '@/servicedesk/model/merchantPeople'
import { BothSignatures, ContactKindChoice } from '@/shell/visits/closing/HandoverParts'
import type { Handover } from '@/shell/visits/closing/handover'
import { Field, Input } from '@/ui/Field'

type HandoverFieldsProps = {
  nameLabel: string
  signatureLabel: string
  value: Handover
  /**
   * Gets the changed fields alone, for example `{ nombre: 'Rosa' }`. Storing that as the whole
   * handover would lose the contact and the signatures.
   */
  onChange: (changes: Partial<Handover>) => void
  /** Whom the technician was to ask for. */
  expected?: MerchantPerson
  savedSignature: string | null
  errors: { nombre_entrega?: string; contacto_entrega?: string }
  required?: boolean
  signaturesRequired?: boolean
}

/** Who was there, how to reach that person, and both signatures. */
export function HandoverFields({
  nameLabel,
  signatureLabel,
  value,
  onChange,
  expected,
  savedSignature,
  errors,
  required,
  signaturesRequired,
}: HandoverFieldsProps) {
  // Label, input type and placeholder all follow this one flag. Switching the kind sends `tipo`
  // alone, so a phone number already typed stays in the field when it turns into an email field.
  const isEmail = value.tipo === 'email'
  return (
    <>
      <div className="flex flex-col gap-1.5">
        <Field label={nameLabel} required={required} error={errors.nombre_entrega}>
          <Input
            value={value.nombre}
            autoComplete="off"
            onChange={event => onChange({ nombre: event.target.value })}
          />
        </Field>
        {expected?.telefono && !value.nombre && !value.contacto && (
          <button
            type="button"
            className="min-h-11 self-start text-left text-primary-ink text-sm hover:underline phone:min-h-8"
            onClick={() =>
              onChange({ nombre: expected.contacto, contacto: expected.telefono ?? '', tipo: 'telefono' })
            }
          >
            Usar a {expected.contacto}
          </button>
        )}
      </div>
      <div className="flex flex-col gap-2">
        <Field
          label={isEmail ? 'Correo de contacto' : 'Teléfono de contacto'}
          required={required}
          error={errors.contacto_entrega}
        >
          <Input
            type={isEmail ? 'email' : 'tel'}
            placeholder={isEmail ? 'nombre@comercio.cl' : '+56 9 1234 5678'}
            autoComplete="off"
            value={value.contacto}
            onChange={event => onChange({ contacto: event.target.value })}
          />
        </Field>
        <ContactKindChoice value={value.tipo} onChange={tipo => onChange({ tipo })} />
      </div>
      <BothSignatures
        label={signatureLabel}
        value={value}
        savedSignature={savedSignature}
        required={signaturesRequired}
        onChange={onChange}
      />
    </>
  )
}
