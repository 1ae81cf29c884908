/*
 * Draws one line of a budget or proforma: product or free description, unit, amounts, net and
 * notes. It keeps no state; each edit goes up through `onChange` as a partial line with the row's
 * index, and the new line comes back as a prop. Being memoized, it skips drawing while its props
 * are identical, so the caller must pass callbacks that keep their identity.
 */
import { Trash2 } from 'lucide-react'
import { memo } from 'react'
import { type DocumentLine, isForeign, withProduct } from '@/finance/budgets/documentFields'
import { type Producto, ProductoSearchInput } from '@/finance/budgets/ProductoSearchInput'
import { budgetLineNet } from '@/finance/model/budgetTotals'
import type { UnidadMedida } from '@/finance/model/catalogues'
import { formatMontoDocumento } from '@/finance/model/money'
import { salePrice } from '@/finance/model/products'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Field, Input, NativeSelect } from '@/ui/Field'

type DocumentLineRowProps = {
  line: DocumentLine
  /**
   * The line's current position, counted from 0. It addresses the line in both callbacks and gives
   * the label, so index 0 reads "Ítem 1".
   */
  index: number
  currency: string
  products: readonly Producto[]
  units: readonly UnidadMedida[]
  /**
   * The errors of this line alone, keyed by bare field names such as `descripcion`.
   */
  errors?: Partial<Record<string, string>>
  onChange: (index: number, changes: Partial<DocumentLine>) => void
  onRemove: (index: number) => void
}

/**
 * The keys must be field names of `DocumentLine`, since each one serves to read the value, find
 * the error and name the change.
 */
const AMOUNTS = {
  cantidad: 'Cantidad',
  precio_unitario: 'Precio',
  descuento_porcentaje: 'Descuento %',
  impuesto_adicional_porcentaje: 'Imp. adicional %',
} as const

/** A key typed in one line draws none of the others. */
export const DocumentLineRow = memo(function DocumentLineRow(props: DocumentLineRowProps) {
  const { line, index, currency, products, units, errors = {}, onChange, onRemove } = props
  // Builds the field for one amount; the change holds just that key, so the rest of the line is
  // left to the parent's merge.
  const amount = (name: keyof typeof AMOUNTS) => (
    <Field label={AMOUNTS[name]} error={errors[name]}>
      <AmountInput
        className="text-right"
        value={line[name]}
        onValueChange={value => onChange(index, { [name]: value })}
      />
    </Field>
  )
  // A line may hold a unit that is missing from the list. The select has no option for it, so its
  // text becomes the placeholder: 'caja' stays readable as "caja", while an empty unit shows
  // "Elegir".
  const isKnown = units.some(({ abreviatura }) => abreviatura === line.unidad_medida)
  // The line holds the id as form text and the catalogue as a number, hence `Number`: '12' finds
  // product 12. An unlinked line has '', which becomes 0.
  const linked = products.find(({ id }) => id === Number(line.producto_id))
  // Unlinking clears product id and code but keeps description and price. The catalogue note
  // appears only for a linked product that `isForeign` reports for the document's currency, and
  // quotes its price in the product's own currency.
  return (
    <li className="flex flex-col gap-3 border-border border-b p-4 max-phone:p-3">
      <div className="grid gap-3 phone:grid-cols-[minmax(0,1fr)_9rem]">
        <Field label={`Ítem ${index + 1}`} required error={errors.descripcion}>
          <ProductoSearchInput
            productos={products}
            item={line}
            moneda={currency}
            onSelectProducto={product => onChange(index, withProduct(product, currency))}
            onUpdateDescripcion={descripcion => onChange(index, { descripcion })}
            onDesvincular={() => onChange(index, { producto_id: '', codigo: '' })}
          />
        </Field>
        <Field label="Unidad" error={errors.unidad_medida} className="self-end">
          <NativeSelect
            value={line.unidad_medida}
            placeholder={isKnown || !line.unidad_medida ? 'Elegir' : line.unidad_medida}
            options={units.map(({ abreviatura, nombre }) => ({
              value: abreviatura,
              label: `${nombre} (${abreviatura})`,
            }))}
            onChange={event => onChange(index, { unidad_medida: event.target.value })}
          />
        </Field>
      </div>
      <div className="grid grid-cols-2 items-end gap-3 phone:grid-cols-[repeat(4,minmax(0,1fr))_9rem_2rem]">
        {amount('cantidad')}
        {amount('precio_unitario')}
        {amount('descuento_porcentaje')}
        {amount('impuesto_adicional_porcentaje')}
        <p className="pb-1.5 text-right font-semibold tabular-nums">
          {formatMontoDocumento(budgetLineNet(line), currency)}
        </p>
        <Button
          variant="ghost"
          size="icon"
          className="justify-self-end"
          aria-label={`Quitar el ítem ${index + 1}`}
          onClick={() => onRemove(index)}
        >
          <Trash2 />
        </Button>
      </div>
      {linked && isForeign(linked, currency) && (
        <p className="text-muted-foreground text-xs">
          En el catálogo vale {formatMontoDocumento(salePrice(linked), linked.moneda)}: escribe el precio en{' '}
          {currency}.
        </p>
      )}
      <Input
        aria-label={`Notas del ítem ${index + 1}`}
        placeholder="Notas del ítem"
        value={line.notas}
        onChange={event => onChange(index, { notas: event.target.value })}
      />
    </li>
  )
})
