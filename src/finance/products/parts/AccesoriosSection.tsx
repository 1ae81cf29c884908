/*
 * Edits the list of accessories that belong to a product: rows can be added, changed and removed.
 * The parent owns the list; every action builds a new array and passes it to onChange, and the
 * screen follows once the parent hands that array back. Errors arrive under keys with the row's
 * position and are shown beside the matching input.
 */
import clsx from 'clsx'
import { Plus, Trash2 } from 'lucide-react'
import { useLineKeys } from '@/lib/useLineKeys'
import { listError } from '@/shell/forms/lineErrors'
import { Alert } from '@/ui/Alert'
import { AmountInput } from '@/ui/AmountInput'
import { Button } from '@/ui/Button'
import { Checkbox } from '@/ui/Checkbox'
import { Field, Input } from '@/ui/Field'

/**
 * The price is text, as typed in the input, so an empty price stays '' and doesn't turn into 0.
 */
export type ProductoAccesorio = { nombre: string; valor: string; precio: string; incluido: boolean }

type AccesoriosSectionProps = {
  /**
   * Never changed in place, neither the array nor its rows; the parent can compare the old and new
   * lists by reference.
   */
  accesorios?: ProductoAccesorio[]
  onChange: (accesorios: ProductoAccesorio[]) => void
  /**
   * Keyed by path, with positions counted from 0: 'accesorios.1.precio' belongs to the price in
   * the second row.
   */
  errors?: Partial<Record<string, string>>
  disabled?: boolean
}

/** At a desk the rows share one line of headings. */
const COLUMNS = 'phone:grid-cols-[minmax(0,1fr)_minmax(0,1.4fr)_6.5rem_4rem_2.5rem]'

export function AccesoriosSection(props: AccesoriosSectionProps) {
  const { accesorios = [], onChange, errors = {}, disabled = false } = props
  // The rows have no id, so their React keys come from here. With the bare position as key,
  // removing the first of three rows would make React drop the last one's elements and reuse the
  // others for the wrong accessories.
  const keys = useLineKeys(accesorios)
  // Takes the complaint about the list as a whole, shown above the rows; those about a single
  // input are looked up by position further down.
  const wrongList = listError(errors, 'accesorios')
  // Replaces one row by a copy with the changes laid over it and keeps the other rows as the same
  // objects. With index 1 and { precio: '500' }, only the second row is new, and its name, value
  // and tick are kept.
  const set = (index: number, changes: Partial<ProductoAccesorio>) =>
    onChange(accesorios.map((one, at) => (at === index ? { ...one, ...changes } : one)))
  // A new row starts empty but ticked as included. The line of headings is hidden from screen
  // readers because each input carries its own label, which on wide screens is hidden from sight
  // only. Removal uses toSpliced, which returns a shortened copy, whereas splice would cut the
  // parent's own array.
  return (
    <section className="flex flex-col gap-3" aria-label="Accesorios / Complementos">
      <header className="flex items-center justify-between gap-3">
        <h4 className="font-semibold">Accesorios / Complementos</h4>
        <Button
          variant="outline"
          size="small"
          disabled={disabled}
          onClick={() => onChange([...accesorios, { nombre: '', valor: '', precio: '', incluido: true }])}
        >
          <Plus /> Agregar
        </Button>
      </header>
      {wrongList && <Alert tone="error">{wrongList}</Alert>}
      {accesorios.length === 0 && (
        <p className="text-muted-foreground">Sin accesorios. Haz clic en "Agregar" para añadir uno.</p>
      )}
      {accesorios.length > 0 && (
        <div
          aria-hidden
          className={clsx('hidden gap-3 font-medium text-muted-foreground text-sm phone:grid', COLUMNS)}
        >
          <span>Nombre *</span>
          <span>Valor / Descripción</span>
          <span>Precio</span>
          <span>Incluido</span>
        </div>
      )}
      <ul className="flex flex-col gap-3">
        {accesorios.map((accessory, index) => (
          <li
            key={keys[index]}
            className={clsx(
              'grid items-start gap-3 max-phone:rounded-md max-phone:border max-phone:border-border max-phone:p-3 phone:[&_label]:sr-only',
              COLUMNS,
            )}
          >
            <Field label="Nombre *" error={errors[`accesorios.${index}.nombre`]}>
              <Input
                value={accessory.nombre}
                disabled={disabled}
                placeholder="Nombre del accesorio"
                onChange={event => set(index, { nombre: event.target.value })}
              />
            </Field>
            <Field label="Valor" error={errors[`accesorios.${index}.valor`]}>
              <Input
                value={accessory.valor}
                disabled={disabled}
                placeholder="Descripción o especificación"
                onChange={event => set(index, { valor: event.target.value })}
              />
            </Field>
            <Field label="Precio" error={errors[`accesorios.${index}.precio`]}>
              <AmountInput
                value={accessory.precio}
                disabled={disabled}
                placeholder="0.00"
                onValueChange={precio => set(index, { precio })}
              />
            </Field>
            <Field label="Incluido">
              <span className="flex h-control items-center">
                <Checkbox
                  aria-label={`Incluido, accesorio ${index + 1}`}
                  checked={accessory.incluido}
                  disabled={disabled}
                  onCheckedChange={incluido => set(index, { incluido })}
                />
              </span>
            </Field>
            <Button
              variant="ghost"
              size="icon"
              className="justify-self-end"
              disabled={disabled}
              aria-label={`Quitar el accesorio ${index + 1}`}
              onClick={() => onChange(accesorios.toSpliced(index, 1))}
            >
              <Trash2 />
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
