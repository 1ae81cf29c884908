/*
 * Draws the page that lists the catalogue's products, with a search, a filter by availability,
 * pages and, once a catalogue is connected, a button that synchronises it. The products, the
 * filters in force and the outcome of the last synchronisation all come in as props. The list hook
 * is given the same route and filters, and its state feeds the filter controls, the table's
 * loading state and the choice of empty text. The header, alerts and table only read these values;
 * the one write is the POST behind the synchronise button.
 */
import { Head } from '@inertiajs/react'
import { Package, RefreshCw, Settings } from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import type { LinkedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { availabilityOf, type CatalogProduct, priceOf, productStates } from '@/messaging/model/catalogue'
import { mediaSource } from '@/messaging/thread/body/mediaSource'
import { writeNow } from '@/messaging/writeNow'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { EmptyList } from '@/shell/lists/EmptyList'
import { LinkPager } from '@/shell/lists/LinkPager'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader, type PageHeaderAction } from '@/shell/PageHeader'
import { useTenantEntityRealtime } from '@/shell/realtime/useRealtime'
import { Alert } from '@/ui/Alert'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { StatusBadge } from '@/ui/StatusBadge'

/**
 * Nothing here depends on props, so the columns stand outside the component and keep one identity
 * over all its renders.
 */
const COLUMNS: Column<CatalogProduct>[] = [
  {
    key: 'name',
    header: 'Producto',
    phone: 'title',
    // A missing or empty sku is passed on as it is, so the label never stands alone: 'A1' gives
    // 'SKU: A1', an empty one no text.
    cell: ({ name, sku, image_url }) => (
      <span className="flex items-center gap-3">
        <Picture address={image_url} />
        <TwoLines first={name} second={sku && `SKU: ${sku}`} />
      </span>
    ),
  },
  { key: 'category', header: 'Categoría', cell: ({ category }) => category || '-' },
  { key: 'price', header: 'Precio', align: 'end', cell: priceOf },
  {
    key: 'availability',
    header: 'Disponibilidad',
    phone: 'corner',
    // Availability is worked out from the whole product, not read from one field. The filter takes
    // its options from the same productStates, so badge and filter share their wording.
    cell: product => <StatusBadge of={productStates} value={availabilityOf(product)} />,
  },
]

/**
 * Falls back to an icon in a box of the same size-10, so names stay aligned whether or not a
 * product has a picture. The alt text is empty because the name stands right beside it.
 */
function Picture({ address }: { address?: string | null }) {
  const source = mediaSource(address)
  if (source)
    return <img src={source} alt="" loading="lazy" className="size-10 shrink-0 rounded-md object-cover" />
  return (
    <span className="flex size-10 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
      <Package className="size-4" aria-hidden />
    </span>
  )
}

/**
 * While `configurado` is false the page shows a warning and leaves out the synchronise action, but
 * still lists whatever products it was given.
 */
type CatalogueProps = {
  productos: LinkedData<CatalogProduct>
  configurado: boolean
  /** How the products were last fetched from the platform. */
  sincronizacion?: { fecha?: string | null; error?: string | null } | null
  filtros?: Filters
}

export default function Catalogue({ productos, configurado, sincronizacion, filtros = {} }: CatalogueProps) {
  const list = useServerList(route('whatsapp.catalogo.index'), filtros)
  // `busy` disables the action, changes its label and spins its icon, so another press can't start
  // a second synchronisation while it is set.
  const { busy, run } = useBusy<void>()
  // Called on every render, even with no catalogue connected: hooks must not depend on a
  // condition.
  useTenantEntityRealtime('Catalogo', useTenantId())
  const synchronise: PageHeaderAction = {
    label: busy ? 'Sincronizando...' : 'Sincronizar',
    icon: <RefreshCw className={busy ? 'animate-spin' : undefined} />,
    disabled: busy,
    // The request sits in a function so that it starts only when `run` calls it; `void` drops the
    // promise, as a click handler has no use for it.
    onClick: () => void run(() => writeNow('POST', route('whatsapp.catalogo.sincronizar'))),
  }
  return (
    <AppLayout
      header={
        <PageHeader
          title="Catálogo de WhatsApp"
          subtitle={
            sincronizacion?.fecha
              ? `Sincronizado el ${formatDateTime(sincronizacion.fecha)}`
              : 'Productos que se pueden enviar por el chat'
          }
          icon={<Package />}
          actions={[
            {
              label: 'Configuración',
              icon: <Settings />,
              href: route('whatsapp.catalogo.configuracion.index'),
              variant: 'outline',
            },
            ...(configurado ? [synchronise] : []),
          ]}
        />
      }
    >
      <Head title="Catálogo de WhatsApp" />
      {!configurado && (
        <Alert tone="warning">Conecta tu catálogo para mantener estos productos al día.</Alert>
      )}
      {sincronizacion?.error && <Alert tone="error">{sincronizacion.error}</Alert>}
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar productos..." />
        <SelectFilter
          list={list}
          name="availability"
          all="Toda disponibilidad"
          options={productStates.options}
        />
      </ListFilters>
      <DataTable
        label="Productos"
        rows={productos.data}
        rowKey={({ id }) => id}
        columns={COLUMNS}
        loading={list.loading}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="Ningún producto coincide"
            icon={Package}
            none="No hay productos en el catálogo"
            purpose="Son los productos que puedes enviar a un cliente dentro del chat."
          />
        }
      />
      <LinkPager data={productos} />
    </AppLayout>
  )
}
