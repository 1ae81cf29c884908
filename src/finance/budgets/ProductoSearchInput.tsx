/*
 * Edits what a document line says, either as free text or as a product picked from a searchable
 * list. With a product linked, it draws a chip and a plain input for the description; otherwise it
 * draws an autocomplete whose typed text is both the search and the description. The line itself
 * belongs to the caller: choosing, typing and unlinking are reported through callbacks, and the
 * new `item` decides what is drawn next. Open state and search text are all that is kept here.
 */
import { Autocomplete } from '@base-ui/react/autocomplete'
import clsx from 'clsx'
import { Layers, Package, Search, SearchX, Wrench, X } from 'lucide-react'
import { useState } from 'react'
import { formatMontoDocumento } from '@/finance/model/money'
import type { Product } from '@/finance/model/products'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { useFieldTie } from '@/ui/fieldTie'

/** A product as lines search it. */
export type Producto = Product & {
  categoria?: { nombre: string; color?: string | null } | null
  /**
   * Absent counts as 0, which hides both the number of variants and the stock in a result.
   */
  variantes_count?: number
}

type ProductoSearchInputProps = {
  productos?: readonly Producto[]
  /**
   * The id may come as text, as `DocumentLine` holds it, or as a number; '' and null both mean
   * that no product is linked.
   */
  item: { producto_id?: number | string | null; descripcion: string }
  onSelectProducto: (producto: Producto) => void
  onUpdateDescripcion: (text: string) => void
  /**
   * Has to clear the line's `producto_id`, since the chip stays for as long as that id finds a
   * product.
   */
  onDesvincular: () => void
  moneda?: string
  className?: string
}

/**
 * Limits the list both for a blank search and for matches.
 */
const MOST = 10

/**
 * Keeps the catalogue's order without ranking: the first ten matches win, even if a later product
 * fits better. A blank search gives the first ten products.
 */
function productsFound(productos: readonly Producto[], search: string): Producto[] {
  if (!search.trim()) return productos.slice(0, MOST)
  const wanted = search.toLowerCase()
  const found: Producto[] = []
  for (const product of productos) {
    const { nombre, codigo, descripcion, categoria } = product
    // One matching text is enough, in upper or lower case: 'mes' finds 'Mesa', or a product whose
    // category is 'Mesas'. Null and absent texts never match.
    if ([nombre, codigo, descripcion, categoria?.nombre].some(text => text?.toLowerCase().includes(wanted)))
      found.push(product)
    // Ends the walk at the tenth match, so a large catalogue isn't read to its end for results
    // nobody would see.
    if (found.length === MOST) break
  }
  return found
}

/** What a line of a document says: a product of the catalogue, or words of its own. */
export function ProductoSearchInput(props: ProductoSearchInputProps) {
  const { productos = [], item, onSelectProducto, onUpdateDescripcion, onDesvincular, className } = props
  const { moneda = 'CLP' } = props
  const tie = useFieldTie()
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  // The id is turned into a number for the comparison, so '12' finds product 12. If the catalogue
  // given here lacks that product, the line falls back to the search field and still shows its
  // description.
  const linked = item.producto_id ? productos.find(({ id }) => id === Number(item.producto_id)) : undefined
  // The hooks have to stay above this return, because React needs them in the same order whether
  // or not a product is linked.
  if (linked)
    return (
      <div className={clsx('flex flex-col gap-1.5', className)}>
        <span className="inline-flex max-w-full items-center gap-1.5 self-start rounded-full bg-info-soft py-0.5 pr-0.5 pl-2.5 text-info-ink text-xs">
          <KindIcon tipo={linked.tipo} />
          <span className="truncate">
            {linked.codigo && `${linked.codigo} · `}
            {linked.nombre}
          </span>
          <button
            type="button"
            title="Desvincular producto"
            aria-label="Desvincular producto"
            className="flex size-6 items-center justify-center rounded-full hover:bg-card max-phone:size-9"
            onClick={event => {
              // Keeps the click from handlers of the elements around the chip.
              event.stopPropagation()
              onDesvincular()
            }}
          >
            <X className="size-3.5" aria-hidden />
          </button>
        </span>
        <input
          {...tie}
          className="control"
          value={item.descripcion}
          placeholder="Descripción adicional del ítem..."
          onChange={event => onUpdateDescripcion(event.target.value)}
        />
      </div>
    )

  // The catalogue is searched only while the list is open. `found` is already filtered, so the
  // autocomplete below runs with `mode="none"` and shows it as it is.
  const found = isOpen ? productsFound(productos, search) : []
  // The list has to be closed here, since `onOpenChange` ignores a close caused by pressing an
  // item. Both states outlive the switch to the chip: without the reset, unlinking later would
  // bring back an open list with the old search.
  const choose = (product: Producto) => {
    setOpen(false)
    setSearch('')
    onSelectProducto(product)
  }
  return (
    <Autocomplete.Root
      items={found}
      mode="none"
      itemToStringValue={product => product.nombre}
      value={isOpen ? search : item.descripcion}
      onValueChange={(text, { reason }) => {
        // Picking an item can also change the input's value; letting that through would write the
        // bare product name over the description set by `onSelectProducto`.
        if (reason !== 'input-change') return
        // Typed text goes to the line at once, so it stays as a free description if no product is
        // chosen.
        onUpdateDescripcion(text)
        setSearch(text)
        // After Escape, typing 'm' opens the list again. A list already open stays so when the
        // text is emptied, and then shows the first ten products.
        if (!isOpen) setOpen(text.trim() !== '' && productos.length > 0)
      }}
      open={isOpen}
      onOpenChange={(next, { reason }) => {
        // It opens by focus and typing; Escape, Tab and a press elsewhere close it.
        if (!next && reason !== 'item-press') setOpen(false)
      }}
    >
      <div className={clsx('relative', className)}>
        <Search
          className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
          aria-hidden
        />
        <Autocomplete.Input
          {...tie}
          autoComplete="off"
          className="control pl-8"
          placeholder="Escriba para buscar producto o ingrese descripción..."
          onFocus={() => {
            // With an empty catalogue the field works as a plain text input, without a list that
            // could only say nothing was found.
            if (productos.length === 0) return
            // While open, the input shows `search` instead of the description. Copying it first
            // keeps the visible text unchanged on focus and starts the search from it.
            setSearch(item.descripcion)
            setOpen(true)
          }}
          // Enter chooses what the arrows have marked, and never sends the document.
          onKeyDown={event => event.key === 'Enter' && event.preventDefault()}
        />
      </div>
      <Autocomplete.Portal role="region" aria-label="Productos">
        <Autocomplete.Positioner positionMethod="fixed" align="start" sideOffset={4} className="z-[99999]">
          <Autocomplete.Popup className="floating w-(--anchor-width) min-w-80">
            {found.length > 0 ? (
              <p className="px-3 pt-2 text-muted-foreground text-xs">
                {counted(found.length, 'producto encontrado', 'productos encontrados')}
              </p>
            ) : (
              <div className="flex flex-col items-center gap-1.5 p-5 text-center text-muted-foreground">
                <SearchX className="size-6" aria-hidden />
                <p className="font-medium">No se encontraron productos</p>
                <p className="text-xs">
                  Presiona <kbd className="rounded-sm border border-border px-1">Esc</kbd> para escribir
                  descripción libre
                </p>
              </div>
            )}
            <Autocomplete.List className="max-h-80 overflow-y-auto overscroll-contain p-1">
              {(product: Producto) => (
                <Autocomplete.Item
                  key={product.id}
                  value={product}
                  className="choice"
                  onClick={() => choose(product)}
                >
                  <Result product={product} moneda={moneda} />
                </Autocomplete.Item>
              )}
            </Autocomplete.List>
          </Autocomplete.Popup>
        </Autocomplete.Positioner>
      </Autocomplete.Portal>
    </Autocomplete.Root>
  )
}

function KindIcon({ tipo }: Pick<Producto, 'tipo'>) {
  // Kinds other than 'servicio' share the package icon.
  const Icon = tipo === 'servicio' ? Wrench : Package
  return <Icon className="size-4 shrink-0" aria-hidden />
}

function Result({ product, moneda }: { product: Producto; moneda: string }) {
  const { codigo, nombre, categoria, tipo, variantes_count = 0, stock_total, precio_unitario } = product
  // Absent or unreadable stock counts as 0 and fractions are cut off: '12.7' gives 12. It is shown
  // just for products with variants.
  const stock = Math.trunc(Number(stock_total) || 0)
  return (
    <>
      <KindIcon tipo={tipo} />
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-1.5">
          {codigo && <code className="rounded-sm bg-muted px-1 text-xs">{codigo}</code>}
          <span className="truncate">{nombre}</span>
        </span>
        <span className="flex flex-wrap items-center gap-2 text-muted-foreground text-xs">
          {categoria && (
            <span className="inline-flex items-center gap-1">
              <span
                className="size-2 rounded-full"
                style={{ backgroundColor: categoria.color || '#9CA3AF' }}
              />
              {categoria.nombre}
            </span>
          )}
          <Badge>{tipo === 'servicio' ? 'Servicio' : 'Producto'}</Badge>
          {variantes_count > 0 && (
            <span className="inline-flex items-center gap-1">
              <Layers className="size-3.5" aria-hidden /> {variantes_count} var.
            </span>
          )}
        </span>
      </span>
      <span className="text-right tabular-nums">
        {formatMontoDocumento(precio_unitario, product.moneda || moneda)}
        {variantes_count > 0 && (
          <span className={clsx('block text-xs', stock > 0 ? 'text-success-ink' : 'text-muted-foreground')}>
            Stock: {stock}
          </span>
        )}
      </span>
    </>
  )
}
