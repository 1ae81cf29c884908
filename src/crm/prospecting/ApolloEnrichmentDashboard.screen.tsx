/*
 * Lists companies or contacts with missing data and enriches the chosen ones in a batch that uses
 * credits. The `tipo` filter decides which kind is on show, and with it the columns, the selection
 * and the rows left out. `enrich` sends the chosen ids, keeps the answer for display and, on
 * success, settles those rows and reloads the page's data. Selections and answers are tied to
 * their kind, so switching tabs never shows one kind's outcome over the other's rows.
 */
import { Head, router } from '@inertiajs/react'
import { Building2, CircleCheck, Coins, History, Sparkles, Users } from 'lucide-react'
import { useState } from 'react'
import { RecordLink } from '@/crm/model/RecordLink'
import {
  type BatchResult,
  type EnrichmentKind,
  EnrichmentStatusBadge,
  runBatchEnrichment,
  STATUS_OPTIONS,
} from '@/crm/prospecting/enrichment'
import { formatNumber } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { useSelection } from '@/lib/useSelection'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MetricCard } from '@/ui/MetricCard'
import { TabList } from '@/ui/Tabs'

/**
 * One row of either kind; the same shape serves companies and contacts, and only the tab tells
 * them apart.
 */
type EnrichableRecord = {
  id: number
  nombre: string
  /**
   * Drawn in small print under the name; null leaves that line empty.
   */
  detalle: string | null
  /** Labels of the fields that are empty. */
  faltan: string[]
  /** How the last attempt ended; nothing before the first. */
  estado_enriquecimiento: string | null
}

/**
 * `registros` holds one page of the current kind, while `cifras` has figures for both kinds, which
 * are drawn whichever tab is open.
 */
type ApolloEnrichmentDashboardProps = {
  registros: PaginatedData<EnrichableRecord>
  filters: Filters
  cifras: { empresas: number; contactos: number; enriquecidos: number }
  creditos: number
}

/**
 * The kind changes only the heading of the first column and the type of record that its link
 * opens; the other columns are shared.
 */
const columnsFor = (kind: EnrichmentKind): Column<EnrichableRecord>[] => [
  {
    key: 'nombre',
    header: kind === 'empresas' ? 'Empresa' : 'Contacto',
    cell: record => (
      <>
        <RecordLink
          to={kind === 'empresas' ? 'empresa' : 'contacto'}
          id={record.id}
          className="font-medium hover:text-primary-ink"
        >
          {record.nombre}
        </RecordLink>
        <div className="text-muted-foreground text-xs">{record.detalle}</div>
      </>
    ),
  },
  { key: 'faltan', header: 'Falta', cell: ({ faltan }) => faltan.join(', ') || 'Nada' },
  {
    key: 'estado',
    header: 'Último intento',
    width: '10rem',
    phone: 'corner',
    // Null and an empty string both get the dash, so the badge is drawn only for a real status.
    cell: ({ estado_enriquecimiento: status }) =>
      status ? <EnrichmentStatusBadge status={status} /> : <span className="text-muted-foreground">—</span>,
  },
]

export default function ApolloEnrichmentDashboard(props: ApolloEnrichmentDashboardProps) {
  useNeverWaits()
  const { registros, filters, cifras, creditos } = props
  const list = useServerList(route('crm.apollo.enrichment.index'), filters, {
    only: ['registros', 'filters'],
    looks: ['tipo'],
  })
  // Anything but `contactos`, a missing filter included, falls back to companies, so there is
  // always a valid kind to index with.
  const kind: EnrichmentKind = filters.tipo === 'contactos' ? 'contactos' : 'empresas'
  // One selection for each kind: with a shared one, ids ticked among companies could be sent as
  // contacts.
  const chosen = { empresas: useSelection(), contactos: useSelection() }
  // Both hooks run on every render and the kind picks a result afterwards. Calling just the one
  // for the open tab would break React's rule that hooks keep their order and would mix up their
  // state.
  const leftOut = {
    empresas: useLeftOut('enriquecer empresas', chosen.empresas),
    contactos: useLeftOut('enriquecer contactos', chosen.contactos),
  }[kind]
  const { busy, run } = useBusy()
  // The kind is stored with the answer because the user may change tabs before or after it comes.
  const [result, setResult] = useState<BatchResult & { kind: EnrichmentKind }>()
  const selection = chosen[kind]

  // Works with the `kind`, `ids` and `leftOut` of the render in which the button was pressed. If
  // the tab changes during the wait, the answer is still filed under the kind that was sent.
  const enrich = () =>
    run(async () => {
      // Nothing chosen, nothing sent: the former message stays as well, because this comes before
      // it is cleared.
      if (selection.ids.length === 0) return
      // Takes away the last outcome, so that it can't be mistaken for that of the batch now
      // running.
      setResult(undefined)
      // The selection's ids are turned into numbers here, and the same list goes to the request
      // and to `settle`.
      const ids = selection.ids.map(Number)
      const answer = await runBatchEnrichment(kind, ids)
      setResult({ ...answer, kind })
      // A refused batch ends here with its message shown. No row is settled and nothing is
      // reloaded.
      if (!answer.success) return
      leftOut.settle(ids, { kind: 'recorded', data: answer })
      // Without an `only` list, Inertia fetches all the page's props again, so the credits and the
      // figures are renewed along with the rows.
      router.reload()
    })

  // False until there is an answer for the open tab. It is drawn in one of two places: above the
  // filters when nothing is chosen, else inside `ChosenRows` beside the button. The server's own
  // message wins; the fixed words only fill in when it is null or undefined.
  const told = result?.kind === kind && (
    <Alert tone={result.success ? 'success' : 'error'} className="order-first basis-full">
      {result.message ?? (result.success ? 'Listo.' : 'No se pudo enriquecer.')}
    </Alert>
  )
  return (
    <AppLayout
      header={
        <PageHeader
          title="Enriquecimiento"
          subtitle="Completa los datos que faltan de empresas y contactos"
          icon={<Sparkles />}
          actions={[
            {
              label: 'Historial',
              icon: <History />,
              href: route('crm.apollo.enrichment.logs'),
              variant: 'outline',
            },
          ]}
        />
      }
    >
      <Head title="Enriquecimiento - CRM" />
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <MetricCard
          icon={<Building2 />}
          color="#9333ea"
          title="Empresas con datos faltantes"
          value={formatNumber(cifras.empresas)}
        />
        <MetricCard
          icon={<Users />}
          tone="info"
          title="Contactos con datos faltantes"
          value={formatNumber(cifras.contactos)}
        />
        <MetricCard
          icon={<CircleCheck />}
          tone="success"
          title="Registros enriquecidos"
          value={formatNumber(cifras.enriquecidos)}
        />
        <MetricCard
          icon={<Coins />}
          color="#ca8a04"
          title="Créditos disponibles"
          value={formatNumber(creditos)}
        />
      </div>
      <TabList
        className="border-border border-b"
        value={kind}
        onChange={tipo => list.choose({ tipo })}
        items={[
          { value: 'empresas', label: 'Empresas', icon: <Building2 /> },
          { value: 'contactos', label: 'Contactos', icon: <Users /> },
        ]}
      />
      {selection.ids.length === 0 && told}
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar por nombre..." />
        <SelectFilter
          list={list}
          name="estado_enriquecimiento"
          all="Todos los estados"
          options={STATUS_OPTIONS}
        />
      </ListFilters>
      <DataTable
        label={kind === 'empresas' ? 'Empresas' : 'Contactos'}
        rows={registros.data}
        rowKey={({ id }) => id}
        columns={columnsFor(kind)}
        selection={selection}
        loading={list.loading}
        empty={
          <EmptyState
            title={list.isFiltered ? 'Nada coincide con los filtros' : 'No hay registros por completar'}
          />
        }
      />
      <Pagination data={registros} />
      <ChosenRows count={selection.ids.length} onClear={selection.clear} leftOut={leftOut}>
        {told}
        <Button disabled={busy} aria-busy={busy} onClick={enrich}>
          <Sparkles /> {busy ? 'Enriqueciendo...' : 'Enriquecer (usa créditos)'}
        </Button>
      </ChosenRows>
    </AppLayout>
  )
}
