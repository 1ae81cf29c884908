import clsx from 'clsx'
import { Trash2 } from 'lucide-react'
import { memo } from 'react'
import type { TypedLine } from '@/finance/movements/lines'
import { round, sum } from '@/lib/amounts'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

/** `cantidad_sistema` is what the warehouse holds, as the server said it last. */
export type AjusteItem = TypedLine & {
  cantidad_sistema: string
  cantidad_contada: string
  costo_unitario: string
}

type AdjustmentItemRowProps = {
  line: AjusteItem
  index: number
  options: { value: string; label: string }[]
  error?: string
  canRemove: boolean
  onChange: (index: number, changes: Partial<AjusteItem>) => void
  onChoose: (index: number, producto_id: string) => void
  onRemove: (index: number) => void
}

export const difference = ({ cantidad_contada, cantidad_sistema }: AjusteItem) =>
  sum([cantidad_contada, -Number(cantidad_sistema || 0)])

const shown = (amount: number) => `${amount > 0 ? '+' : ''}${round(amount)}`

export const AdjustmentItemRow = memo(function AdjustmentItemRow(props: AdjustmentItemRowProps) {
  const { line, index, options, error, canRemove, onChange, onChoose, onRemove } = props
  const change = difference(line)
  const tone = change > 0 ? 'text-success-ink' : change < 0 ? 'text-error-ink' : 'text-muted-foreground'
  return (
    <li className="grid grid-cols-3 items-start gap-3 border-border border-b p-3 phone:grid-cols-[minmax(0,1fr)_5rem_7rem_5rem_8rem_2.5rem]">
      <Field label={`Producto ${index + 1}`} error={error} className="max-phone:col-span-full">
        <SearchableSelect
          value={line.producto_id}
          placeholder="Seleccionar producto"
          options={options}
          onValueChange={id => onChoose(index, id)}
        />
      </Field>
      <Field label="Sistema" className="text-right">
        <output className="pt-1.5 text-muted-foreground tabular-nums">
          {round(line.cantidad_sistema || 0)}
        </output>
      </Field>
      <Field label="Contado">
        <AmountInput
          value={line.cantidad_contada}
          placeholder="0"
          className="text-right"
          aria-label={`Contado, línea ${index + 1}`}
          onValueChange={cantidad_contada => onChange(index, { cantidad_contada })}
        />
      </Field>
      <Field label="Diferencia" className="text-right">
        <output className={clsx('pt-1.5 font-semibold tabular-nums', tone)}>
          {line.cantidad_contada !== '' && shown(change)}
        </output>
      </Field>
      <Field label="Costo unitario" className="max-phone:col-span-2">
        <AmountInput
          value={line.costo_unitario}
          className="text-right"
          onValueChange={costo_unitario => onChange(index, { costo_unitario })}
        />
      </Field>
      {canRemove && (
        <Button
          variant="ghost"
          size="icon"
          className="self-end justify-self-end text-error-ink"
          aria-label={`Quitar la línea ${index + 1}`}
          onClick={() => onRemove(index)}
        >
          <Trash2 />
        </Button>
      )}
    </li>
  )
})
