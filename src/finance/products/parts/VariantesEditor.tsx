/*
 * Edits a product's variants as a list of rows of which one at most stands open. The list belongs
 * to the parent: add, set and remove build a new array and send it out whole, and the row's fields
 * change once the parent passes it back. The open row's index is the state held here, so whatever
 * alters the order must keep it in step. VariantFields reports partial changes, which set merges
 * into its row.
 */
import { ChevronDown, ChevronUp, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { AtributoVariante } from '@/finance/model/products'
import { withHeld } from '@/finance/stock/choices'
import { useLineKeys } from '@/lib/useLineKeys'
import { lineErrors, listError } from '@/shell/forms/lineErrors'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'
import { Switch } from '@/ui/Switch'

/** As it is edited: prices are texts, and an empty one is the product's. */
export type ProductoVariante = {
  /**
   * Absent on a variant added here; add leaves it out.
   */
  id?: number
  nombre: string
  sku: string
  precio_unitario: string
  precio_compra: string
  /**
   * Keyed by the attribute's nombre, not its id, with '' where nothing is chosen. variantName
   * joins the values in key order and skips the empty ones.
   */
  atributos: Record<string, string>
  /**
   * The stock field keeps this whole and not below zero: '3.7' becomes 3, while '-2' and text that
   * is no number become 0. A 0 is shown as an empty box with its placeholder.
   */
  stock: number
  activo: boolean
}

type VariantesEditorProps = {
  variantes?: ProductoVariante[]
  /**
   * When empty, a note takes the place of the attribute choices; variants can still be added and
   * named by hand.
   */
  atributosVariante?: AtributoVariante[]
  onChange: (variantes: ProductoVariante[]) => void
  errors?: Partial<Record<string, string>>
  disabled?: boolean
}

/** "M / Rojo" */
export const variantName = (atributos: Record<string, string>) =>
  Object.values(atributos).filter(Boolean).join(' / ')

export function VariantesEditor(props: VariantesEditorProps) {
  const { variantes = [], atributosVariante = [], onChange, errors = {}, disabled = false } = props
  // A new variant has no id, and a plain index as key would hand a removed row's DOM state to the
  // row that moves up into its place.
  const keys = useLineKeys(variantes)
  // Index of the open row, or null when all are closed. Being a place and not an identity, it has
  // to be corrected in remove.
  const [open, setOpen] = useState<number | null>(null)
  const wrongList = listError(errors, 'variantes')
  // Works on the variantes of this render. Two calls in the same event would both start from the
  // old list and the second would undo the first, so fields that change together must travel in
  // one changes object.
  const set = (index: number, changes: Partial<ProductoVariante>) =>
    onChange(variantes.map((variant, at) => (at === index ? { ...variant, ...changes } : variant)))
  const add = () => {
    // With attributes Talla and Color this gives { Talla: '', Color: '' }, so a new variant
    // carries a key for each configured attribute from the start.
    const atributos = Object.fromEntries(atributosVariante.map(({ nombre }) => [nombre, '']))
    const empty = { nombre: '', sku: '', precio_unitario: '', precio_compra: '' }
    onChange([...variantes, { ...empty, atributos, stock: 0, activo: true }])
    // The old length is the index the new variant will have: with three variants, at 0 to 2, the
    // added one opens at 3.
    setOpen(variantes.length)
  }
  const remove = (index: number) => {
    // toSpliced copies, so the parent's array stays untouched. With row 2 open, removing row 0
    // moves the open index to 1, removing row 2 closes it, and removing row 3 leaves it at 2.
    onChange(variantes.toSpliced(index, 1))
    // The open one stays open when another above it goes.
    setOpen(now => (now === null || now === index ? null : now > index ? now - 1 : now))
  }
  return (
    <section className="flex flex-col gap-3" aria-label="Variantes del Producto">
      <header className="flex items-center justify-between gap-3">
        <h4 className="font-semibold">Variantes del Producto</h4>
        <Button variant="outline" size="small" disabled={disabled} onClick={add}>
          <Plus /> Agregar Variante
        </Button>
      </header>
      {atributosVariante.length === 0 && (
        <p className="text-muted-foreground text-sm">
          No hay atributos de variante configurados. Configúralos primero desde la API de atributos.
        </p>
      )}
      {variantes.length === 0 && (
        <p className="text-muted-foreground">Sin variantes. Haz clic en "Agregar Variante" para crear una.</p>
      )}
      {wrongList && <Alert tone="error">{wrongList}</Alert>}
      <ul className="flex flex-col gap-2">
        {variantes.map((variant, index) => {
          const isOpen = open === index
          // A closed row shows just the first of these messages, so that a mistake inside it is
          // not hidden. Once open, VariantFields hands them to the name, SKU, price and stock
          // fields.
          const wrong = lineErrors(errors, 'variantes', index)
          const Arrow = isOpen ? ChevronUp : ChevronDown
          return (
            <li key={keys[index]} className="rounded-md border border-border">
              <div className="flex items-center gap-2 pr-1">
                <button
                  type="button"
                  aria-expanded={isOpen}
                  className="flex min-h-11 min-w-0 flex-1 flex-wrap items-center gap-2 px-3 py-1.5 text-left"
                  onClick={() => setOpen(isOpen ? null : index)}
                >
                  <span className="text-muted-foreground">#{index + 1}</span>
                  {variant.nombre ? <b>{variant.nombre}</b> : <i>Sin nombre</i>}
                  {variant.sku && <Badge>SKU: {variant.sku}</Badge>}
                  {!variant.activo && <Badge tone="warning">Inactiva</Badge>}
                  {variant.stock > 0 && <span className="text-sm">Stock: {variant.stock}</span>}
                  <Arrow className="ml-auto size-4 text-muted-foreground" aria-hidden />
                </button>
                <Button
                  variant="ghost"
                  size="icon"
                  disabled={disabled}
                  aria-label={`Quitar la variante ${index + 1}`}
                  onClick={() => remove(index)}
                >
                  <Trash2 />
                </Button>
              </div>
              {!isOpen && wrong && (
                <p role="alert" className="px-3 pb-2 text-error-ink text-xs">
                  {Object.values(wrong)[0]}
                </p>
              )}
              {isOpen && (
                <VariantFields
                  variant={variant}
                  attributes={atributosVariante}
                  disabled={disabled}
                  errors={wrong}
                  onChange={changes => set(index, changes)}
                />
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}

type VariantFieldsProps = {
  variant: ProductoVariante
  attributes: readonly AtributoVariante[]
  disabled: boolean
  errors?: Partial<Record<string, string>>
  /**
   * Takes just the fields that changed; the parent spreads them over the variant, and those left
   * out keep their values.
   */
  onChange: (changes: Partial<ProductoVariante>) => void
}

function VariantFields(props: VariantFieldsProps) {
  const { variant, attributes, disabled, errors = {}, onChange } = props
  // A plain function and not a component: defined as a component in here, it would be a new type
  // at each render, and React would remount the input and lose the focus while typing. The text
  // goes out as typed, so an emptied box stays '' and means the product's price.
  const price = (name: 'precio_unitario' | 'precio_compra', label: string) => (
    <Field label={label} error={errors[name]}>
      <AmountInput
        value={variant[name]}
        disabled={disabled}
        placeholder="Vacío = hereda del producto"
        onValueChange={value => onChange({ [name]: value })}
      />
    </Field>
  )
  return (
    <div className="grid gap-4 border-border border-t p-3 phone:grid-cols-2">
      {attributes.length > 0 && (
        <fieldset className="col-span-full grid gap-4 phone:grid-cols-3">
          <legend className="pb-1.5 font-medium text-muted-foreground text-sm">Atributos</legend>
          {attributes.map(({ id, nombre, valores }) => (
            <Field key={id} label={nombre}>
              <SearchableSelect
                value={variant.atributos[nombre] || null}
                disabled={disabled}
                placeholder={`Seleccione ${nombre.toLowerCase()}...`}
                options={[
                  { value: '', label: 'Sin selección' },
                  ...withHeld(
                    valores.map(value => ({ value, label: value })),
                    variant.atributos[nombre] ?? '',
                  ),
                ]}
                onValueChange={value => {
                  // Choices and name go out in one change, as a second call would overwrite the
                  // first. With { Talla: 'M', Color: '' }, choosing Rojo for Color names the
                  // variant "M / Rojo". Each choice builds the name anew, in place of one typed by
                  // hand.
                  const atributos = { ...variant.atributos, [nombre]: value }
                  onChange({ atributos, nombre: variantName(atributos) })
                }}
              />
            </Field>
          ))}
        </fieldset>
      )}
      <Field label="Nombre" error={errors.nombre}>
        <Input
          value={variant.nombre}
          disabled={disabled}
          placeholder="Auto-generado desde atributos"
          onChange={event => onChange({ nombre: event.target.value })}
        />
      </Field>
      <Field label="SKU" error={errors.sku}>
        <Input
          value={variant.sku}
          disabled={disabled}
          placeholder="SKU único"
          onChange={event => onChange({ sku: event.target.value })}
        />
      </Field>
      {price('precio_unitario', 'Precio de venta (variante)')}
      {price('precio_compra', 'Precio de compra (variante)')}
      <Field label="Stock" error={errors.stock}>
        <AmountInput
          value={variant.stock || ''}
          placeholder="0"
          disabled={disabled}
          onValueChange={stock => onChange({ stock: Math.max(0, Math.trunc(Number(stock)) || 0) })}
        />
      </Field>
      <Field label="Estado">
        <span className="flex h-control items-center gap-2.5">
          <Switch
            checked={variant.activo}
            disabled={disabled}
            onCheckedChange={activo => onChange({ activo })}
          />
          {variant.activo ? 'Activa' : 'Inactiva'}
        </span>
      </Field>
    </div>
  )
}
