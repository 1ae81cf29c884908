import { memo } from 'react'
import { LineFigure, LineRow } from '@/finance/movements/LineTable'
import type { TypedLine } from '@/finance/movements/lines'
import { type Choices, ProductChoice } from '@/finance/movements/ProductChoice'
import type { LineActions } from '@/finance/movements/useLines'
import { product } from '@/lib/amounts'
import { formatPesos } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { Field } from '@/ui/Field'

export type MovimientoItem = TypedLine & { cantidad: string; costo_unitario: string }

type MovementItemRowProps = {
  line: MovimientoItem
  index: number
  choices: Choices
  errors?: Partial<Record<string, string>>
  canRemove: boolean
  actions: LineActions<MovimientoItem>
}

const worths = new WeakMap<MovimientoItem, number>()
/** Quantity × cost. Each change draws the total anew, and most lines stay as they were. */
export function worthOf(line: MovimientoItem): number {
  const worth = worths.get(line) ?? product(line.cantidad, line.costo_unitario)
  worths.set(line, worth)
  return worth
}

export const MOVEMENT_LAYOUT = 'grid-cols-2 phone:grid-cols-[1.5rem_minmax(0,1fr)_7rem_8rem_8rem_2.5rem]'
export const MOVEMENT_HEADS = ['Producto', 'Cantidad', 'Costo unitario', 'Subtotal']

export const MovementItemRow = memo(function MovementItemRow(props: MovementItemRowProps) {
  const { line, index, choices, errors = {}, canRemove, actions } = props
  const amount = (name: 'cantidad' | 'costo_unitario', label: string) => (
    <Field label={label} error={errors[name]}>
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
  return (
    <LineRow index={index} layout={MOVEMENT_LAYOUT} canRemove={canRemove} onRemove={actions.remove}>
      <Field label={`Producto ${index + 1}`} error={errors.producto_id} className="max-phone:col-span-full">
        <ProductChoice
          value={line.producto_id}
          choices={choices}
          onChoose={id => actions.choose(index, id)}
        />
      </Field>
      {amount('cantidad', 'Cantidad')}
      {amount('costo_unitario', 'Costo unitario')}
      <Field label="Subtotal">
        <LineFigure>{formatPesos(worthOf(line))}</LineFigure>
      </Field>
    </LineRow>
  )
})
