import { Trash2 } from 'lucide-react'
import { memo } from 'react'
import type { TypedLine } from '@/finance/movements/lines'
import { product } from '@/lib/amounts'
import { formatPesos } from '@/lib/format'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

export type MovimientoItem = TypedLine & { cantidad: string; costo_unitario: string }

type MovementItemRowProps = {
  line: MovimientoItem
  index: number
  options: { value: string; label: string }[]
  errors?: Partial<Record<string, string>>
  canRemove: boolean
  onChange: (index: number, changes: Partial<MovimientoItem>) => void
  onChoose: (index: number, producto_id: string) => void
  onRemove: (index: number) => void
}

export const MovementItemRow = memo(function MovementItemRow(props: MovementItemRowProps) {
  const { line, index, options, errors = {}, canRemove, onChange, onChoose, onRemove } = props
  const amount = (name: 'cantidad' | 'costo_unitario', label: string) => (
    <Field label={label} error={errors[name]}>
      <AmountInput
        value={line[name]}
        placeholder="0"
        className="text-right"
        aria-label={`${label}, línea ${index + 1}`}
        onValueChange={value => onChange(index, { [name]: value })}
      />
    </Field>
  )
  return (
    <li className="grid grid-cols-2 items-start gap-3 border-border border-b p-3 phone:grid-cols-[minmax(0,1fr)_7rem_8rem_8rem_2.5rem]">
      <Field label={`Producto ${index + 1}`} error={errors.producto_id} className="max-phone:col-span-full">
        <SearchableSelect
          value={line.producto_id}
          placeholder="Seleccionar producto"
          options={options}
          onValueChange={id => onChoose(index, id)}
        />
      </Field>
      {amount('cantidad', 'Cantidad')}
      {amount('costo_unitario', 'Costo unitario')}
      <Field label="Subtotal" className="text-right">
        <output className="pt-1.5 tabular-nums">
          {formatPesos(product(line.cantidad, line.costo_unitario))}
        </output>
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
