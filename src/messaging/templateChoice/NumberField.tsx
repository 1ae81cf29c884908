import { numberTitle } from '@/messaging/model/templates'
import type { TemplateChoice } from '@/messaging/templateChoice/useTemplateChoice'
import { Field, NativeSelect } from '@/ui/Field'

/** From which of the company's numbers to write. With a single one there is nothing to choose. */
export function NumberField({ choice }: { choice: TemplateChoice }) {
  const { numbers, number, chooseNumber } = choice
  if (numbers.length < 2) return null
  return (
    <Field label="Número de WhatsApp">
      <NativeSelect
        value={number}
        placeholder="Selecciona un número"
        options={numbers.map(one => ({
          value: one.phone_number_id,
          label: `${numberTitle(one)} · ${one.numero_telefono}`,
        }))}
        onChange={event => chooseNumber(event.target.value)}
      />
    </Field>
  )
}
