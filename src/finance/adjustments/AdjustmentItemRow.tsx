/*
 * Draws one line of a stock count: product, quantity in the books, quantity counted, difference
 * and unit cost. The row keeps no state: edits go to `actions` with the index of the line, and the
 * difference is worked out anew from the line on each render. The layout and headings are exported
 * so that the table around the rows can share them.
 */
import { memo } from 'react'
import { LineFigure, LineRow } from '@/finance/movements/LineTable'
import type { TypedLine } from '@/finance/movements/lines'
import { type Choices, ProductChoice } from '@/finance/movements/ProductChoice'
import type { LineActions } from '@/finance/movements/useLines'
import { round, sum } from '@/lib/amounts'
import { AmountInput } from '@/ui/AmountInput'
import { Field } from '@/ui/Field'

/** `cantidad_sistema` is what the warehouse holds, as the server said it last. */
export type AjusteItem = TypedLine & {
  cantidad_sistema: string
  cantidad_contada: string
  costo_unitario: string
}

type AdjustmentItemRowProps = {
  line: AjusteItem
  index: number
  choices: Choices
  /** What one costs in the warehouse. */
  average?: number | null
  error?: string
  canRemove: boolean
  actions: LineActions<AjusteItem>
}

/**
 * The tracks after the first and before the last belong to the five headings below, in the order
 * of the fields in the row, so a new field needs a track in both wide layouts and a heading. The
 * classes must stay whole literals for Tailwind to find them.
 */
export const COUNT_LAYOUT =
  'grid-cols-3 phone:grid-cols-[1.5rem_minmax(0,1fr)_3.5rem_5rem_4.5rem_6rem_2.5rem] lg:grid-cols-[1.5rem_minmax(0,1fr)_5rem_7rem_5rem_8rem_2.5rem]'
export const COUNT_HEADS = ['Producto', 'Sistema', 'Contado', 'Diferencia', 'Costo unitario']

/**
 * A minus comes with the number, a plus doesn't: 2 gives '+2', -3 gives '-3' and 0 gives '0'.
 */
const signed = (amount: number) => `${amount > 0 ? '+' : ''}${round(amount)}`

/**
 * `memo` skips the rows whose props stayed the same, so a long count doesn't redraw whole at each
 * key. That works only while `choices`, `actions` and untouched lines keep their identity.
 */
export const AdjustmentItemRow = memo(function AdjustmentItemRow(props: AdjustmentItemRowProps) {
  const { line, index, choices, average, error, canRemove, actions } = props
  // An empty count works out as zero here, which is why the difference is shown, and the cost
  // fixed, only once something is entered.
  const change = sum([line.cantidad_contada, -Number(line.cantidad_sistema || 0)])
  const tone = change > 0 ? 'text-success-ink' : change < 0 ? 'text-error-ink' : 'text-muted-foreground'
  /** What is missing is worth what it cost there, whatever somebody types. */
  const isFixed = line.cantidad_contada !== '' && change < 0 && average != null
  // With 10 in the books, 7 counted and an average of 500, the cost shows 500 and is read-only.
  // The line keeps its own cost underneath, which shows again if the count rises to 12.
  const amount = (name: 'cantidad_contada' | 'costo_unitario', label: string, placeholder?: string) => (
    <AmountInput
      value={isFixed && name === 'costo_unitario' ? average : line[name]}
      readOnly={isFixed && name === 'costo_unitario'}
      placeholder={placeholder}
      className="text-right read-only:bg-muted read-only:text-muted-foreground"
      // "Contado" alone would name two hundred fields.
      aria-labelledby={undefined}
      aria-label={`${label}, línea ${index + 1}`}
      onValueChange={value => actions.set(index, { [name]: value })}
    />
  )
  return (
    <LineRow index={index} layout={COUNT_LAYOUT} canRemove={canRemove} onRemove={actions.remove}>
      <Field label={`Producto ${index + 1}`} error={error} className="max-phone:col-span-full">
        <ProductChoice
          value={line.producto_id}
          choices={choices}
          onChoose={id => actions.choose(index, id)}
        />
      </Field>
      <Field label="Sistema">
        <LineFigure className="text-muted-foreground">{round(line.cantidad_sistema || 0)}</LineFigure>
      </Field>
      <Field label="Contado">{amount('cantidad_contada', 'Contado', '0')}</Field>
      <Field label="Diferencia">
        <LineFigure className={`font-semibold ${tone}`}>
          {line.cantidad_contada !== '' && signed(change)}
        </LineFigure>
      </Field>
      <Field label="Costo unitario" className="max-phone:col-span-2">
        {amount('costo_unitario', 'Costo unitario')}
      </Field>
    </LineRow>
  )
})
