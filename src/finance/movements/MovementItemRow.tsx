/*
 * Draws one line of a stock movement and works out what it is worth. The row keeps nothing itself:
 * what is typed goes through `actions`, with the line's index, to the owner of the lines and comes
 * back as a new `line`. `leavingCost` decides whether the cost is a field to type in or a figure
 * to read. `worthOf` serves the page's total as well, so both rest on the same cached product.
 */
import { memo } from 'react'
import { LineFigure, LineRow } from '@/finance/movements/LineTable'
import type { TypedLine } from '@/finance/movements/lines'
import { type Choices, ProductChoice } from '@/finance/movements/ProductChoice'
import type { LineActions } from '@/finance/movements/useLines'
import { product } from '@/lib/amounts'
import { type Amount, formatPesos } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { Field } from '@/ui/Field'

export type MovimientoItem = TypedLine & { cantidad: string; costo_unitario: string }

type MovementItemRowProps = {
  line: MovimientoItem
  index: number
  choices: Choices
  /** What the order that is coming in says of it. */
  ordered?: string
  /** What it cost where it leaves: nobody types that. Null while it isn't known. */
  leavingCost?: number | null
  errors?: Partial<Record<string, string>>
  canRemove: boolean
  actions: LineActions<MovimientoItem>
}

/**
 * Keyed by the line object, so an edit has to make a new object: a line changed in place would
 * keep its old worth. Being weak, the map lets go of dropped lines.
 */
const worths = new WeakMap<MovimientoItem, { cost: Amount; worth: number }>()
/** Quantity × cost. Each change draws the total anew, and most lines stay as they were. */
export function worthOf(line: MovimientoItem, cost: Amount = line.costo_unitario): number {
  // The cost is compared too, since it can change while the line doesn't: 3 at 200 is kept as 600,
  // and when the cost becomes 250 the same line is worked out again as 750.
  const known = worths.get(line)
  if (known && known.cost === cost) return known.worth
  const worth = product(line.cantidad, cost)
  worths.set(line, { cost, worth })
  return worth
}

/**
 * Six columns once there is room: number, the four of `MOVEMENT_HEADS`, button. Another head needs
 * its column in both wide templates.
 */
export const MOVEMENT_LAYOUT =
  'grid-cols-2 phone:grid-cols-[1.5rem_minmax(0,1fr)_5rem_6rem_6rem_2.5rem] lg:grid-cols-[1.5rem_minmax(0,1fr)_7rem_8rem_8rem_2.5rem]'
export const MOVEMENT_HEADS = ['Producto', 'Cantidad', 'Costo unitario', 'Subtotal']

/**
 * `memo` compares by identity, so a row is skipped only while `line`, `choices`, `actions` and
 * `errors` stay the same objects.
 */
export const MovementItemRow = memo(function MovementItemRow(props: MovementItemRowProps) {
  const { line, index, choices, ordered, leavingCost, errors = {}, canRemove, actions } = props
  const amount = (name: 'cantidad' | 'costo_unitario', label: string, hint?: string) => (
    <Field label={label} hint={hint} error={errors[name]}>
      <AmountInput
        value={line[name]}
        placeholder="0"
        className="text-right"
        // "Cantidad" alone would name two hundred fields.
        aria-labelledby={undefined}
        aria-label={`${label}, línea ${index + 1}`}
        onValueChange={value => actions.set(index, { [name]: value })}
      />
    </Field>
  )
  // A typed '0' is a cost like any other; only an empty one brings the hint.
  const takesKnownCost = line.producto_id !== '' && line.cantidad !== '' && line.costo_unitario === ''
  return (
    <LineRow index={index} layout={MOVEMENT_LAYOUT} canRemove={canRemove} onRemove={actions.remove}>
      <Field label={`Producto ${index + 1}`} error={errors.producto_id} className="max-phone:col-span-full">
        <ProductChoice
          value={line.producto_id}
          choices={choices}
          onChoose={id => actions.choose(index, id)}
        />
      </Field>
      {amount('cantidad', 'Cantidad', ordered)}
      {leavingCost === undefined ? (
        amount('costo_unitario', 'Costo unitario', takesKnownCost ? 'Vacío: el de tu stock' : undefined)
      ) : (
        <Field label="Costo unitario">
          <LineFigure className="text-muted-foreground">{formatPesos(leavingCost, '-')}</LineFigure>
        </Field>
      )}
      <Field label="Subtotal">
        <LineFigure>{leavingCost === null ? '-' : formatPesos(worthOf(line, leavingCost))}</LineFigure>
      </Field>
    </LineRow>
  )
})
