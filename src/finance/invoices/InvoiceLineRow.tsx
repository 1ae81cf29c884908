/*
 * Draws one editable line of an invoice form, its boxes fed from the `line` prop and its net
 * worked out again on each render. It holds no state: every edit goes up through `onChange` as the
 * line's index plus the changed field, and the new value shows once the parent passes it back. Two
 * small builders, one for text and one for figures, make most of the fields, while the tax selects
 * appear as the caller's options allow.
 */
import { Trash2 } from 'lucide-react'
import { memo } from 'react'
import { pricedLine, type TypedLine } from '@/finance/invoices/invoiceFields'
import { lineNet } from '@/finance/model/invoiceTotals'
import { formatMonto } from '@/finance/model/money'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

export type Choice = { value: string; label: string }

type InvoiceLineRowProps = {
  line: TypedLine
  index: number
  currency: string
  /**
   * Messages keyed by the field's name in the line, such as `cantidad`. A missing key means no
   * message under that box.
   */
  errors?: Partial<Record<string, string>>
  /** Lines may be taxed by themselves, besides the tax on all. */
  hasOwnTax: boolean
  /** Of Argentine invoices. */
  rates?: Choice[]
  /**
   * The two selects need both this list and `rates`, so passing one alone draws neither. An empty
   * array still counts as passed.
   */
  operations?: Choice[]
  /**
   * `changes` holds one field, so the parent must merge it into the line at `index` and not
   * replace the line. The function must also keep its identity between renders, since `memo`
   * compares props shallowly and a new one would redraw every row.
   */
  onChange: (index: number, changes: Partial<TypedLine>) => void
  onRemove: (index: number) => void
}

type Figure =
  | 'cantidad'
  | 'precio_unitario'
  | 'descuento_porcentaje'
  | 'descuento_monto'
  | 'impuesto_adicional_porcentaje'

/** One line of a document with what it is worth. A key typed in one draws none of the others. */
export const InvoiceLineRow = memo(function InvoiceLineRow(props: InvoiceLineRowProps) {
  const { line, index, currency, errors = {}, hasOwnTax, rates, operations, onChange, onRemove } = props
  const number = index + 1
  // Called as a plain function, not used as a component: a component declared here would be a new
  // type on each render, and React would remount the input and lose the focus at every key.
  const text = (name: keyof TypedLine, label: string, required?: true) => (
    <Field label={label} required={required} error={errors[name]}>
      <Input value={line[name]} onChange={event => onChange(index, { [name]: event.target.value })} />
    </Field>
  )
  // `AmountInput` hands over the value itself, not an event. The inner `amount` is that value and
  // hides this function's name.
  const amount = (name: Figure, label: string) => {
    return (
      <Field label={label} error={errors[name]}>
        <AmountInput
          value={line[name]}
          className="text-right"
          onValueChange={amount => onChange(index, { [name]: amount })}
        />
      </Field>
    )
  }
  return (
    <li
      aria-label={`Línea ${number}`}
      className="flex flex-col gap-3 border-border border-b p-4 max-phone:p-3"
    >
      <div className="grid gap-3 phone:grid-cols-[8rem_minmax(0,1fr)_7rem]">
        {text('codigo', 'Código')}
        {text('descripcion', 'Descripción', true)}
        {text('unidad_medida', 'Unidad')}
      </div>
      <div className="grid grid-cols-2 items-end gap-3 phone:grid-cols-[repeat(4,minmax(0,1fr))_9rem_2rem]">
        {amount('cantidad', 'Cantidad')}
        {amount('precio_unitario', 'Precio')}
        {amount('descuento_porcentaje', 'Descuento %')}
        {amount('descuento_monto', 'Descuento')}
        <p className="self-end pb-1.5 text-right font-semibold tabular-nums">
          {formatMonto(lineNet(pricedLine(line)), currency)}
        </p>
        <Button
          variant="ghost"
          size="icon"
          aria-label={`Quitar la línea ${number}`}
          title="Quitar la línea"
          onClick={() => onRemove(index)}
          className="justify-self-end"
        >
          <Trash2 />
        </Button>
      </div>
      {hasOwnTax && (
        <div className="grid grid-cols-2 gap-3 phone:grid-cols-[repeat(4,minmax(0,1fr))_9rem_2rem]">
          {amount('impuesto_adicional_porcentaje', 'Adicional %')}
        </div>
      )}
      {rates && operations && (
        <div className="grid gap-3 phone:grid-cols-2">
          <Field label="Alícuota de IVA" error={errors.alicuota_iva}>
            <NativeSelect
              value={line.alicuota_iva}
              placeholder="La de la factura"
              options={rates}
              onChange={event => onChange(index, { alicuota_iva: event.target.value })}
            />
          </Field>
          <Field label="Código de operación" error={errors.codigo_operacion}>
            <NativeSelect
              value={line.codigo_operacion}
              placeholder="Ninguno"
              options={operations}
              onChange={event => onChange(index, { codigo_operacion: event.target.value })}
            />
          </Field>
        </div>
      )}
    </li>
  )
})
