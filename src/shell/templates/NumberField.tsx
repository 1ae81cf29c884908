/*
 * Offers the company's numbers in a select and hands the picked `phone_number_id` to
 * `chooseNumber`, which also drops the chosen template. With fewer than two numbers it draws
 * nothing, and `useTemplateChoice` settles the number itself.
 */
import { numberTitle, type WhatsAppNumber } from '@/shell/templates/templates'
import type { TemplateChoice } from '@/shell/templates/useTemplateChoice'
import { Field, NativeSelect } from '@/ui/Field'

type NumberFieldProps = { choice: TemplateChoice; label?: string }

/** From which of the company's numbers to write. With a single one there is nothing to choose. */
export function NumberField({ choice, label = 'Número de WhatsApp' }: NumberFieldProps) {
  const { numbers, number, chooseNumber } = choice
  if (numbers.length < 2) return null
  return (
    <Field label={label}>
      <NativeSelect
        value={number}
        placeholder="Selecciona un número"
        options={numbers.map(one => ({
          value: one.phone_number_id,
          label: labelOf(one),
        }))}
        onChange={event => chooseNumber(event.target.value)}
      />
    </Field>
  )
}

function labelOf(number: WhatsAppNumber): string {
  const { nombre, numero_telefono, es_predeterminado, conectado } = number
  // Only an explicit false counts as disconnected; an absent `conectado` adds no note. A default
  // number can read "Ventas (555) ★ · desconectado".
  const notes = [es_predeterminado && '★', conectado === false && '· desconectado']
  return [nombre || numberTitle(number), `(${numero_telefono})`, ...notes].filter(Boolean).join(' ')
}
