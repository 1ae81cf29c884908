/*
 * Shows the merchants with filters, sorting and paging answered by the server, and opens tickets
 * for one merchant from its row menu or for many from a selection. List changes go through
 * useServerList and come back as new props. The selection can reach beyond the visible page,
 * because findAllIds asks for the ids that match the filters in force; this is offered only while
 * the filters asked for equal those applied. After a bulk run leftOut settles the outcome, and the
 * selection is cleared only if that reports it whole. Offline, filters, sorting and paging are
 * switched off.
 */
import { Head, Link } from '@inertiajs/react'
import { Plus, Store, TicketPlus, Upload } from 'lucide-react'
import { useState } from 'react'
import { counted } from '@/lib/format'
import { call } from '@/lib/http'
import type { PaginatedData } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { CrearTicketComercioModal } from '@/servicedesk/merchants/CrearTicketComercioModal'
import { CrearTicketsMasivosModal } from '@/servicedesk/merchants/CrearTicketsMasivosModal'
import { MerchantFilters, type Place } from '@/servicedesk/merchants/MerchantFilters'
import type { Agent } from '@/servicedesk/merchants/TicketFields'
import type { MerchantRecord } from '@/servicedesk/model/merchant'
import { AppLayout } from '@/shell/AppLayout'
import { ChosenRows } from '@/shell/lists/ChosenRows'
import { EmptyList } from '@/shell/lists/EmptyList'
import { Pagination } from '@/shell/lists/Pagination'
import { useLeftOut } from '@/shell/lists/useLeftOut'
import { useMatchingSelection } from '@/shell/lists/useMatchingSelection'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
import { type Column, DataTable, TwoLines } from '@/ui/DataTable'
import { MenuItem } from '@/ui/Menu'
import { appToast } from '@/ui/toast'

/**
 * The counts come on top of the merchant record; incidentes_abiertos is shown as the open part of
 * incidentes_count.
 */
type MerchantRow = MerchantRecord & {
  incidentes_count: number
  incidentes_abiertos: number
  contactos_count: number
}

/**
 * Used by the row, its menu entry and the chosen rows, so all three lead to the same page.
 */
const pageOf = ({ codigo_comercio }: MerchantRecord) => route('qpl.comercios.show', codigo_comercio)

const COLUMNS: Column<MerchantRow>[] = [
  {
    key: 'nombre_fantasia',
    header: 'Comercio',
    sortable: true,
    width: '25%',
    cell: comercio => <TwoLines first={comercio.nombre_fantasia} second={comercio.razon_social} />,
  },
  {
    key: 'codigo_comercio',
    header: 'Código',
    sortable: true,
    width: '11%',
    cell: comercio => comercio.codigo_comercio,
  },
  {
    key: 'comuna',
    header: 'Ubicación',
    sortable: true,
    width: '17%',
    // Without a comuna the region moves up to the first line and is left out of the second, so it
    // isn't shown twice. 'Ñuñoa' with 'Metropolitana' fills both lines, 'Metropolitana' alone
    // fills the first, and neither gives a dash.
    cell: ({ comuna, region }) => <TwoLines first={comuna || region || '—'} second={comuna && region} />,
  },
  { key: 'categoria', header: 'Categoría', sortable: true, cell: ({ categoria }) => categoria || '—' },
  {
    key: 'contactos_count',
    header: 'Contactos',
    sortable: true,
    width: '10%',
    align: 'end',
    cell: comercio => comercio.contactos_count,
  },
  {
    key: 'incidentes_count',
    header: 'Incidentes',
    sortable: true,
    width: '15%',
    // With 3 open of 12 the badge holds the counted form of 3 followed by 'de 12'. With none open
    // the bare total is shown, so a merchant without incidents shows 0.
    cell: ({ incidentes_count: all, incidentes_abiertos: open }) =>
      open ? <Badge tone="info">{`${counted(open, 'abierto')} de ${all}`}</Badge> : all,
  },
]

/**
 * The filters that decide which merchants match. Both the id request and the comparison of asked
 * with shown are built from this list, so a new narrowing filter must be added here too, or
 * choosing all would ignore it.
 */
const NARROWING = [
  'search',
  'region',
  'comuna',
  'categoria',
  'con_incidentes',
  'sin_incidentes',
  'con_contactos',
  'sin_contactos',
]

/** All merchants that match the filters, on whatever page they stand. */
async function findAllIds(query: Record<string, string>, signal: AbortSignal): Promise<number[]> {
  try {
    return await call<number[]>('GET', route('qpl.comercios.ids'), { query, signal })
  } catch (error) {
    // An aborted request gets no message. The error is rethrown either way, so the caller can't
    // take a failure for an empty list of ids.
    if (!signal.aborted) appToast.error('No se pudieron seleccionar todos los comercios')
    throw error
  }
}

type ComerciosIndexProps = {
  comercios: PaginatedData<MerchantRow>
  filters: Filters
  lugares: Place[]
  categorias: string[]
  agentes: Agent[]
}

/** The merchants, and tickets for one or many of them. */
export default function ComerciosIndex({
  comercios,
  filters,
  lugares,
  categorias,
  agentes,
}: ComerciosIndexProps) {
  const user = useUser()
  const mayCreate = can(user, 'crear incidentes')
  const { isOnline } = useOnlineStatus()
  // List reloads ask just for the rows and the filters; places, categories and agents keep the
  // values they already have.
  const list = useServerList(route('qpl.comercios.index'), filters, { only: ['comercios', 'filters'] })
  // The filters as the server last applied them, with '' for a missing one, so that each name has
  // a string to send and compare.
  const inForce = Object.fromEntries(NARROWING.map(name => [name, String(filters[name] ?? '')]))
  // What the filter controls hold now, against what the visible rows were fetched with. Both
  // follow the order of NARROWING, so equal filters give equal strings. If 'pan' is typed and the
  // answer is still on its way, asked has 'pan' in first place where shown has '', and the two
  // differ.
  const asked = JSON.stringify(NARROWING.map(name => list.value(name)))
  const shown = JSON.stringify(Object.values(inForce))
  // The key holds both strings, so it changes when a filter is touched and again when the answer
  // arrives. The ids are fetched with inForce, the filters behind the visible rows, not with
  // values still being entered.
  const { selection, chooseAll, choosing } = useMatchingSelection(`${asked} ${shown}`, signal =>
    findAllIds(inForce, signal),
  )
  const leftOut = useLeftOut('comercios', selection)
  // Needs a connection, settled filters, no run under way and something left to choose: 25 chosen
  // of 40 keeps the offer, 40 of 40 withdraws it.
  const mayChooseAll = isOnline && asked === shown && !choosing && selection.ids.length < comercios.meta.total
  // Stays set when the dialog closes, so the modal remains mounted and only isOpen turns false.
  // Its key is the merchant id, which gives another merchant a fresh modal.
  const [ticketFor, setTicketFor] = useState<MerchantRow>()
  const [dialog, setDialog] = useState<'one' | 'many'>()
  const importHref = can(user, 'importar comercios') && routeIfKnown('qpl.import.create')
  const createHref = mayCreate && routeIfKnown('qpl.incidentes.create')

  return (
    <AppLayout
      header={
        <PageHeader
          title="Comercios"
          icon={<Store />}
          badge={comercios.meta.total}
          actions={[
            ...(importHref
              ? [{ label: 'Importar', icon: <Upload />, href: importHref, variant: 'outline' as const }]
              : []),
            ...(createHref ? [{ label: 'Nuevo Incidente', icon: <Plus />, href: createHref }] : []),
          ]}
        />
      }
    >
      <Head title="Comercios" />
      {/* Without a connection nobody answers another question than the last one. */}
      <div inert={!isOnline} className="inert:opacity-60">
        <MerchantFilters list={list} places={lugares} categories={categorias} />
      </div>
      <DataTable
        label="Comercios"
        rows={comercios.data}
        rowKey={comercio => comercio.id}
        columns={COLUMNS}
        sort={isOnline ? list.sort : undefined}
        selection={mayCreate ? selection : undefined}
        loading={list.loading}
        hrefOf={pageOf}
        actions={comercio => (
          <>
            <MenuItem icon={<Store />} render={<Link href={pageOf(comercio)} />}>
              Ver comercio
            </MenuItem>
            {mayCreate && (
              <MenuItem
                icon={<TicketPlus />}
                onClick={() => {
                  setTicketFor(comercio)
                  setDialog('one')
                }}
              >
                Crear ticket
              </MenuItem>
            )}
          </>
        )}
        empty={
          <EmptyList
            isFiltered={list.isFiltered}
            notFound="No se encontraron comercios"
            none="No hay comercios"
            purpose="Importa tu lista de comercios: a ellos pertenecen los incidentes y las visitas."
            action={
              importHref && (
                <ButtonLink href={importHref}>
                  <Upload /> Importar
                </ButtonLink>
              )
            }
          />
        }
      />
      <div inert={!isOnline} className="inert:opacity-60">
        <Pagination data={comercios} />
      </div>
      <ChosenRows
        count={selection.ids.length}
        words={['comercio seleccionado', 'comercios seleccionados']}
        onChooseAll={mayChooseAll ? () => void chooseAll() : undefined}
        onClear={selection.clear}
        leftOut={leftOut}
        hrefOf={id => {
          // Only the records of the current page are at hand, so a merchant chosen on another page
          // gets undefined and no link.
          const merchant = comercios.data.find(one => one.id === id)
          return merchant && pageOf(merchant)
        }}
      >
        <Button onClick={() => setDialog('many')}>
          <TicketPlus aria-hidden />
          Crear tickets
        </Button>
      </ChosenRows>
      {ticketFor && (
        <CrearTicketComercioModal
          key={ticketFor.id}
          isOpen={dialog === 'one'}
          onClose={() => setDialog(undefined)}
          comercio={ticketFor}
          agentes={agentes}
        />
      )}
      <CrearTicketsMasivosModal
        isOpen={dialog === 'many'}
        onClose={() => setDialog(undefined)}
        comerciosSeleccionados={selection.ids.map(Number)}
        agentes={agentes}
        onDone={outcome => {
          // Settling reads the chosen ids, so it must come before the selection is cleared. The
          // result also goes back to the modal.
          const isWhole = leftOut.settle(selection.ids.map(Number), outcome)
          if (isWhole) selection.clear()
          return isWhole
        }}
      />
    </AppLayout>
  )
}
