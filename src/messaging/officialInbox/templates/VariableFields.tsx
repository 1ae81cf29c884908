/*
 * Draws one labelled input for each entry of `filling.values` and passes what is written to
 * `change`.
 */
import type { ChangeFilling, Filling } from '@/messaging/officialInbox/templates/useFilling'
import type { TemplateValues } from '@/shell/templates/templates'
import { Field, Input } from '@/ui/Field'

type VariableFieldsProps = { filling: Filling; change: ChangeFilling }

export function VariableFields({ filling, change }: VariableFieldsProps) {
  // Goes into both records: `values` is what gets sent, `typed` is what is kept as a draft. Values
  // found by the server reach `values` alone.
  const write = (words: TemplateValues) =>
    change(now => ({ values: { ...now.values, ...words }, typed: { ...now.typed, ...words } }))
  return Object.entries(filling.values).map(([name, value]) => (
    <Field key={name} label={name}>
      <Input
        placeholder={`Ingresa ${name}`}
        value={value}
        onChange={event => write({ [name]: event.target.value })}
      />
    </Field>
  ))
}
