/*
 * Supplies the controls with which a closing form asks for the kind of contact and for both
 * signatures. Neither keeps state: values come in as props and changes go back out. BothSignatures
 * reports just the signature that changed, so the parent has to merge that into its handover
 * rather than replace it.
 */
import { ChoiceBar } from '@/shell/visits/ChoiceBar'
import type { ContactKind, Handover } from '@/shell/visits/closing/handover'
import { SignatureField } from '@/shell/visits/closing/SignatureField'

const KINDS: { value: ContactKind; label: string }[] = [
  { value: 'telefono', label: 'Teléfono' },
  { value: 'email', label: 'Correo' },
]

type ContactKindChoiceProps = { value: ContactKind; onChange: (kind: ContactKind) => void }

/** Where the receipt goes to. */
export const ContactKindChoice = (props: ContactKindChoiceProps) => (
  <ChoiceBar label="Tipo de contacto" options={KINDS} {...props} />
)

type BothSignaturesProps = {
  /** Names the one of whoever was met. */
  label: string
  value: Pick<Handover, 'firma_entrega' | 'firma_tecnico'>
  /**
   * Reaches the technician's field alone, which offers it only as long as that field is empty.
   */
  savedSignature: string | null
  required?: boolean
  onChange: (changes: Partial<Handover>) => void
}

export const BothSignatures = ({ label, value, savedSignature, required, onChange }: BothSignaturesProps) => (
  <>
    <SignatureField
      label={label}
      required={required}
      value={value.firma_entrega}
      onChange={firma_entrega => onChange({ firma_entrega })}
    />
    <SignatureField
      label="Firma del técnico"
      required={required}
      value={value.firma_tecnico}
      savedSignature={savedSignature}
      onChange={firma_tecnico => onChange({ firma_tecnico })}
    />
  </>
)
