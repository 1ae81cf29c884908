/*
 * Draws a select of step types, one group for each given category that has types. The caller
 * narrows the choice through `categories` and keeps the value itself.
 */
import { getNodeTypesByCategory, type NodeCategory, TIPOS_NODO } from '@/messaging/model/flowCatalogue'
import { useFieldTie } from '@/ui/fieldTie'

type TypeSelectProps = {
  value: string
  onChange: (tipo: string) => void
  categories: Record<string, NodeCategory>
}

/** The kinds of steps, by category. Stands in a `Field`. */
export function TypeSelect({ value, onChange, categories }: TypeSelectProps) {
  // Categories without types are dropped, since their group would be a heading with nothing under
  // it.
  const groups = Object.entries(categories)
    .map(([key, { emoji, label }]) => ({ title: `${emoji} ${label}`, types: getNodeTypesByCategory(key) }))
    .filter(({ types }) => types.length > 0)
  // A value outside the offered groups gets an extra, disabled option; without it, the select
  // would have no option matching its value and could show a different type from the one set.
  const isOffered = groups.some(({ types }) => types.some(({ tipo }) => tipo === value))
  const entry = TIPOS_NODO[value]
  return (
    <select
      {...useFieldTie()}
      className="control"
      value={value}
      onChange={event => onChange(event.target.value)}
    >
      {/* An older name of a type stays as it is until somebody chooses another. */}
      {!isOffered && (
        <option value={value} disabled>
          {entry ? `${entry.emoji} ${entry.label}` : value}
        </option>
      )}
      {groups.map(({ title, types }) => (
        <optgroup key={title} label={title}>
          {types.map(({ tipo, emoji, label }) => (
            <option key={tipo} value={tipo}>
              {emoji} {label}
            </option>
          ))}
        </optgroup>
      ))}
    </select>
  )
}
