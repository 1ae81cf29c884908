/*
 * A select over the known variables, grouped as in `variablesOt`, that reports the chosen path.
 * The empty entry is disabled, so it serves as a prompt and can't be chosen again later.
 */
import { variablesOt } from '@/fieldservice/workOrders/bloqueDefaults'

/**
 * Built once on loading, to tell whether a stored path needs an option of its own.
 */
const KNOWN = new Set(variablesOt.flatMap(({ variables }) => variables.map(({ key }) => key)))

type SelectorVariableOtProps = {
  value?: string | null
  onChange: (value: string) => void
  className?: string
}

export function SelectorVariableOt({ value, onChange, className }: SelectorVariableOtProps) {
  return (
    <select
      aria-label="Variable"
      value={value ?? ''}
      onChange={event => onChange(event.target.value)}
      className={`control ${className ?? ''}`}
    >
      <option value="" disabled>
        Seleccionar variable
      </option>
      {variablesOt.map(({ grupo, variables }) => (
        <optgroup key={grupo} label={grupo.toUpperCase()}>
          {variables.map(({ key, label }) => (
            <option key={key} value={key}>
              {label}
            </option>
          ))}
        </optgroup>
      ))}
      {/* Templates may name any path. */}
      {value && !KNOWN.has(value) && <option value={value}>{value}</option>}
    </select>
  )
}
