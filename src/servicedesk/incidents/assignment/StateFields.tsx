/*
 * Two required fields for the details of a state change. Both show the value the caller holds,
 * pass each edit back as plain text and keep no state themselves.
 */
import { coordinationMeans } from '@/servicedesk/model/stateChange'
import { Field, NativeSelect, Textarea } from '@/ui/Field'

type DetailFieldProps = { value: string; error?: string; onChange: (value: string) => void }

export function MeansField({ value, error, onChange }: DetailFieldProps) {
  return (
    <Field label="¿Por qué medio se coordinó?" required error={error}>
      <NativeSelect
        options={[...coordinationMeans]}
        placeholder="Seleccione un medio"
        value={value}
        onChange={event => onChange(event.target.value)}
      />
    </Field>
  )
}

/**
 * The browser stops typing at 1000 characters, but maxLength doesn't shorten a longer text that
 * arrives through `value`.
 */
export function ReasonField({ value, error, onChange }: DetailFieldProps) {
  return (
    <Field label="Motivo de la baja" required error={error}>
      <Textarea
        value={value}
        placeholder="Explique por qué se da de baja el equipo"
        maxLength={1000}
        onChange={event => onChange(event.target.value)}
      />
    </Field>
  )
}
