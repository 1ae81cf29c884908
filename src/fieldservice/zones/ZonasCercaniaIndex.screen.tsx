/*
 * Lists communes with their zone, counts them by zone and lets somebody change a zone right in its
 * row. The server does the filtering and paging: `useServerList` gets the address and current
 * filters, and the rows arrive as props. A choice in the menu of a row goes up through `onChoose`
 * to `change`, which sends a PATCH with the new zone. Nothing is changed locally here, so the
 * badge follows the props.
 */
import { Head } from '@inertiajs/react'
import { ChevronDown, Navigation } from 'lucide-react'
import { ImportCard } from '@/fieldservice/zones/ImportCard'
import type { LinkedData } from '@/lib/page'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { PrevNextPager } from '@/shell/lists/PrevNextPager'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { type Column, DataTable } from '@/ui/DataTable'
import { Menu, MenuItem } from '@/ui/Menu'
import { MetricCard } from '@/ui/MetricCard'
import { defineVocabulary } from '@/ui/vocabulary'

/**
 * These three words are also the keys of `zones` and of `resumen`, and are sent as they stand; a
 * new zone has to be added in each of those places.
 */
type Zone = 'cercana' | 'lejana' | 'extrema'
type ProximityZoneRecord = {
  id: number
  region?: string | null
  comuna: string
  /**
   * Null or missing while the commune has no zone; the row then reads 'Sin zona'.
   */
  zona?: Zone | null
  updated_at?: string
}

/**
 * Label and tone of each zone in one place, for the filter, the menu and the badges.
 */
const zones = defineVocabulary({
  cercana: { label: 'Cercana', tone: 'success' },
  lejana: { label: 'Lejana', tone: 'warning' },
  extrema: { label: 'Extrema', tone: 'error' },
})

type ZonasCercaniaIndexProps = {
  /**
   * Partial, so a zone may be left out of the counts, and the whole summary may be missing too.
   */
  resumen?: Partial<Record<Zone, number>>
  totalComunas: number
  comunas: LinkedData<ProximityZoneRecord>
  filters: Filters
}

/** How far each commune is, which makes the price of a visit. */
export default function ZonasCercaniaIndex(props: ZonasCercaniaIndexProps) {
  const { resumen = {}, totalComunas, comunas, filters } = props
  const empresa = useTenantId()
  const list = useServerList(route('fieldservice.zonas.index', empresa), filters)
  const inOrder = useInOrder()
  // The write is passed as a function, so that `inOrder` starts it and two quick choices needn't
  // race each other. `queuedAs` gives it a title that still names commune and zone away from this
  // page, such as 'Zona de Arica: lejana'.
  const change = ({ id, comuna }: ProximityZoneRecord, zona: Zone) =>
    void inOrder(() =>
      write(
        'PATCH',
        route('fieldservice.zonas.update', [empresa, id] as never),
        { zona },
        {
          preserveScroll: true,
          queuedAs: { title: `Zona de ${comuna}: ${zona}` },
        },
      ),
    )
  // Built inside the component because the zone cell needs `change`, which depends on the company
  // in the address.
  const columns: Column<ProximityZoneRecord>[] = [
    { key: 'region', header: 'Región', cell: ({ region }) => region || '-' },
    { key: 'comuna', header: 'Comuna', phone: 'title', cell: ({ comuna }) => comuna },
    {
      key: 'zona',
      header: 'Zona',
      phone: 'corner',
      cell: row => <ZoneChoice row={row} onChoose={zona => change(row, zona)} />,
    },
    { key: 'updated_at', header: 'Actualizado', cell: ({ updated_at }) => updated_at || '-' },
  ]
  return (
    <AppLayout
      header={
        <PageHeader
          title="Zonas de Cercanía"
          subtitle="Configura las zonas de cercanía para el cálculo de precios"
          icon={<Navigation />}
        />
      }
    >
      <Head title="Zonas de Cercanía" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard title="Total Comunas" value={totalComunas} />
        <MetricCard title="Cercanas" value={resumen.cercana} tone="success" />
        <MetricCard title="Lejanas" value={resumen.lejana} tone="warning" />
        <MetricCard title="Extremas" value={resumen.extrema} tone="error" />
      </div>
      <ImportCard />
      <h2 className="font-semibold text-base">Comunas Configuradas ({comunas.total ?? 0})</h2>
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar comuna..." />
        <SelectFilter list={list} name="zona" all="Todas" options={zones.options} />
      </ListFilters>
      <DataTable
        label="Comunas"
        rows={comunas.data}
        rowKey={({ id }) => id}
        columns={columns}
        loading={list.loading}
        empty={
          <p className="p-8 text-center text-muted-foreground">
            No hay comunas configuradas. Importa un archivo Excel para comenzar.
          </p>
        }
      />
      <PrevNextPager data={comunas} />
    </AppLayout>
  )
}

type ZoneChoiceProps = { row: ProximityZoneRecord; onChoose: (zone: Zone) => void }

/**
 * The trigger is a bare button around a badge, so its label names the commune too; otherwise the
 * rows would sound alike to a screen reader. Choosing the zone that is already set sends nothing.
 */
const ZoneChoice = ({ row: { comuna, zona }, onChoose }: ZoneChoiceProps) => (
  <Menu
    trigger={
      <button
        type="button"
        aria-label={`Zona de ${comuna}: ${zona || 'Sin zona'}`}
        className="inline-flex items-center gap-1 rounded-sm max-phone:min-h-11"
      >
        <Badge tone={zona ? zones.term(zona).tone : 'neutral'}>{zona || 'Sin zona'}</Badge>
        <ChevronDown className="size-3.5 text-muted-foreground" aria-hidden />
      </button>
    }
  >
    {zones.options.map(({ value, label }) => (
      <MenuItem key={value} onClick={() => value !== zona && onChoose(value)}>
        <Badge tone={zones.term(value).tone}>{label}</Badge>
      </MenuItem>
    ))}
  </Menu>
)
