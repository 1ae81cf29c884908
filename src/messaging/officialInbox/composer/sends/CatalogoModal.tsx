/*
 * Lets the user pick one catalogue product and send it into the open conversation. A single lookup
 * brings the products, the search text narrows them in the browser, and what remains is drawn as a
 * group of radio rows. State holds the id of the choice, while the product itself is found again
 * among the visible rows on each render, so the highlighted row, the submit button and the request
 * body agree. Sending goes through `useSending`, which closes the dialog on success and otherwise
 * leaves search and choice as they are.
 */
import clsx from 'clsx'
import { Package, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { plainText } from '@/lib/plainText'
import { useLookup } from '@/lib/useLookup'
import { type CatalogProduct, canBeSent, priceOf } from '@/messaging/model/catalogue'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Input } from '@/ui/Field'

export function CatalogoModal(props: ToolProps) {
  const products = useLookup<{ productos?: CatalogProduct[] }>(route('whatsapp.catalogo.api.productos'))
  const [search, setSearch] = useState('')
  // The id is kept instead of the product because a reload brings new objects, and the id still
  // finds its counterpart among them. It also outlives a search: clear the search, and the row
  // chosen before is chosen again.
  const [chosenId, setChosenId] = useState<number>()
  const { send, busy, complain } = useSending(props)

  // The search and the product texts go through the same `plainText`, so both sides are compared
  // in the same form. An empty `wanted` is contained in any text and so hides nothing.
  const wanted = plainText(search)
  // The list is empty until the lookup has data. A product stays if one of its three texts
  // contains the whole search, so a search that starts in the name and ends in the category finds
  // nothing. A missing text counts as empty.
  const found = (products.data?.productos ?? []).filter(({ name, sku, category }) =>
    [name, sku, category].some(text => plainText(text ?? '').includes(wanted)),
  )
  // What the search hides isn't chosen any more.
  const chosen = found.find(({ id }) => id === chosenId)

  const submit = () => {
    // The submit button is already disabled without a choice. This check also tells TypeScript
    // that `chosen` is there for the body below.
    if (!chosen) return complain('Selecciona un producto primero')
    void send(route('whatsapp.catalogo.enviar'), {
      body: {
        conversacion_id: props.conversation.id,
        producto_id: chosen.id,
        retailer_id: chosen.retailer_id,
      },
      success: 'Producto enviado correctamente',
      failed: 'Error al enviar producto',
    })
  }
  // The order of the cases in the list matters: loading comes before error, and error before
  // empty. During a reload the rows therefore give way to the loading note, and a failed lookup
  // isn't shown as an empty catalogue.
  return (
    <FormDialog
      open
      onClose={props.onClose}
      title="Enviar Producto"
      description="Selecciona un producto del catálogo para enviarlo al cliente"
      submitText="Enviar Producto"
      busyText="Enviando..."
      busy={busy}
      disabled={!chosen || !canBeSent(chosen)}
      onSubmit={submit}
    >
      <div className="flex gap-2">
        <Input
          type="search"
          value={search}
          onChange={event => setSearch(event.target.value)}
          placeholder="Buscar productos..."
          aria-label="Buscar productos"
        />
        <Button
          variant="outline"
          size="icon"
          aria-label="Recargar productos"
          title="Recargar productos"
          disabled={products.loading}
          onClick={products.reload}
        >
          <RefreshCw className={clsx(products.loading && 'animate-spin')} />
        </Button>
      </div>
      <div className="h-80 overflow-y-auto" aria-live="polite">
        {products.loading ? (
          <Note>Cargando productos...</Note>
        ) : products.error ? (
          <Note>
            No se pudieron cargar los productos. Verifica la configuración del catálogo.
            <Button variant="outline" size="small" onClick={products.reload}>
              Reintentar
            </Button>
          </Note>
        ) : found.length === 0 ? (
          <Note>{wanted ? 'No se encontraron productos' : 'No hay productos en el catálogo'}</Note>
        ) : (
          found.map(product => (
            <ProductRow
              key={product.id}
              product={product}
              isChosen={product === chosen}
              onChoose={() => busy || setChosenId(product.id)}
            />
          ))
        )}
      </div>
    </FormDialog>
  )
}

/**
 * Fills the fixed height of the list, so the dialog keeps its size when rows take the place of a
 * note.
 */
const Note = ({ children }: { children: React.ReactNode }) => (
  <div className="flex h-full flex-col items-center justify-center gap-3 px-4 text-center text-muted-foreground">
    {children}
  </div>
)

type ProductRowProps = { product: CatalogProduct; isChosen: boolean; onChoose: () => void }

/**
 * The label wraps a visually hidden radio, so a click anywhere on the row chooses it, and the
 * shared `name` lets the arrow keys move between rows. The radio still takes the focus, which the
 * label shows as its own outline. A product that can't be sent can be chosen too, but the dialog
 * then keeps its submit button disabled. While a message is being sent, `onChoose` changes
 * nothing.
 */
function ProductRow({ product, isChosen, onChoose }: ProductRowProps) {
  const { name, sku, image_url } = product
  // Without a source, the icon takes a box of the same size, so the names stay aligned.
  const source = mediaSource(image_url)
  return (
    <label
      className={clsx(
        'flex items-center gap-3 rounded-md border px-2 py-2 has-focus-visible:outline-2 has-focus-visible:outline-primary',
        isChosen ? 'border-primary bg-primary-soft' : 'border-transparent hover:bg-muted',
      )}
    >
      <input type="radio" name="producto" checked={isChosen} onChange={onChoose} className="sr-only" />
      {source ? (
        <img src={source} alt="" loading="lazy" className="size-12 rounded-md bg-muted object-cover" />
      ) : (
        <span className="flex size-12 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
          <Package className="size-5" aria-hidden />
        </span>
      )}
      <span className="min-w-0 flex-1">
        <span className="line-clamp-2 font-medium">{name}</span>
        <span className="block text-muted-foreground text-xs tabular-nums">
          {priceOf(product)}
          {sku && ` · SKU: ${sku}`}
        </span>
      </span>
      {canBeSent(product) ? <Badge tone="success">Disponible</Badge> : <Badge tone="error">Sin stock</Badge>}
    </label>
  )
}
