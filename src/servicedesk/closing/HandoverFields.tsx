import type { ReactNode } from 'react'
import type { ContactKind, Handover } from '@/servicedesk/closing/closingForm'
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import { SignatureCanvas } from '@/shell/widgets/SignatureCanvas'
import { Field, Input } from '@/ui/Field'

type HandoverFieldsProps = {
  nameLabel: string
  signatureLabel: string
  value: Handover
  onChange: (changes: Partial<Handover>) => void
  savedSignature: string | null
  /** What is signed already when the form opens. */
  signed: Pick<Handover, 'firma_entrega' | 'firma_tecnico'>
  required?: boolean
}

const CONTACT_KINDS: { value: ContactKind; label: string }[] = [
  { value: 'telefono', label: 'Teléfono' },
  { value: 'email', label: 'Correo' },
]

/** Who was there, how to reach that person, and both signatures. */
export function HandoverFields({
  nameLabel,
  signatureLabel,
  value,
  onChange,
  savedSignature,
  signed,
  required,
}: HandoverFieldsProps) {
  const isEmail = value.tipo === 'email'
  /** An earlier signature stands until it is drawn anew or cleared. */
  const earlier = (name: keyof typeof signed) => (signed[name] === value[name] ? signed[name] : null)
  return (
    <>
      <Field label={nameLabel} required={required}>
        <Input
          value={value.nombre}
          autoComplete="off"
          onChange={event => onChange({ nombre: event.target.value })}
        />
      </Field>
      <div className="flex flex-col gap-2">
        <Field label={isEmail ? 'Correo de contacto' : 'Teléfono de contacto'} required={required}>
          <Input
            type={isEmail ? 'email' : 'tel'}
            placeholder={isEmail ? 'nombre@comercio.cl' : '+56 9 1234 5678'}
            autoComplete="off"
            value={value.contacto}
            onChange={event => onChange({ contacto: event.target.value })}
          />
        </Field>
        <ChoiceBar
          label="Tipo de contacto"
          value={value.tipo}
          options={CONTACT_KINDS}
          onChange={tipo => onChange({ tipo })}
        />
      </div>
      <Signature label={signatureLabel}>
        <SignatureCanvas
          currentSignature={earlier('firma_entrega')}
          onSave={firma_entrega => onChange({ firma_entrega })}
        />
      </Signature>
      <Signature label="Firma del técnico">
        <SignatureCanvas
          currentSignature={earlier('firma_tecnico')}
          defaultSignature={savedSignature}
          onSave={firma_tecnico => onChange({ firma_tecnico })}
        />
      </Signature>
    </>
  )
}

function Signature({ label, children }: { label: string; children: ReactNode }) {
  return (
    <fieldset className="rounded-md border border-border bg-card p-3">
      <legend className="px-1 font-medium text-muted-foreground text-sm">{label}</legend>
      {children}
    </fieldset>
  )
}
