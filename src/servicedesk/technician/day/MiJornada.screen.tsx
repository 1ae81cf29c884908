/*
 * Shows the day's visits as a list that can be sorted by dragging. The items are arranged in the
 * order held by useDayOrder, stripped of entries without a record and of removed ones, and then
 * turned into rows by useWorkRows. A drag hands the new sequence of ids to reorder. Removing one
 * visit or clearing the closed ones goes through write, and the ids enter gone only when the
 * outcome counts as done. Without a connection both are disabled, and a card opens only if its
 * page is among the kept ones.
 */
import { Head } from '@inertiajs/react'
import { ClipboardList, Route, Wifi, WifiOff } from 'lucide-react'
import { useState } from 'react'
import { routeIfKnown } from '@/lib/routes'
import { DayCard } from '@/servicedesk/technician/day/DayCard'
import type { WorkQueueItem } from '@/servicedesk/technician/day/workQueueItem'
import { useWorkRows } from '@/servicedesk/technician/useWorkRows'
import { addressOfPage, nameOfRow, pagesOfVisit } from '@/servicedesk/technician/workRowTexts'
import { AppLayout } from '@/shell/AppLayout'
import { isDone } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { useFreshProps } from '@/shell/useFreshProps'
import { arranged, useDayOrder } from '@/shell/visits/useDayOrder'
import { useKeptPages } from '@/shell/visits/useKeptPages'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button, ButtonLink } from '@/ui/Button'
// With the screen, not after it: in a basement it would never come.
import { SortableList } from '@/ui/board/SortableList'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The id is the jornada_id, the place in the day, and not the id of the incident or task behind
 * it. Sorting and removing both work with this id.
 */
type Entry = { id: number; data: NonNullable<WorkQueueItem['data']> }

/**
 * Drops the entries whose record is gone and narrows the type in the same pass, so that later code
 * can read data without a test.
 */
const entriesOf = (items: WorkQueueItem[]): Entry[] =>
  items.flatMap(({ jornada_id, data }) => (data ? [{ id: jornada_id, data }] : []))

/** The technician's visits of the day, in the order in which they will be made. */
export default function MiJornada({ items = [] }: { items?: WorkQueueItem[] }) {
  useFreshProps('items')
  const { order, reorder } = useDayOrder(route('qpl.mi-panel.mi-jornada.reordenar'))
  /** Removed, although the page's list still has them: their removal waits for a connection. */
  const [gone, setGone] = useState<ReadonlySet<number>>(new Set())
  // Arranging comes first because it works on the raw items. Everything below, from the subtitle's
  // count to the kept pages, is derived from this filtered list, so a removed visit disappears
  // from all of them at once.
  const entries = entriesOf(arranged(items, order)).filter(({ id }) => !gone.has(id))
  const { rows, isOnline } = useWorkRows(entries.map(({ data }) => data))
  // Pairs ids and rows by position: with the entries 7 and 9, rows[0] belongs to 7 and rows[1] to
  // 9. This relies on useWorkRows returning one row for each record in the order given; filtering
  // or sorting between the two lines would put the wrong row on a card.
  const rowOf = new Map(entries.map(({ id }, index) => [id, rows[index]!]))
  const kept = useKeptPages(
    entries.flatMap(({ data }) => pagesOfVisit(data)),
    isOnline,
  )
  // Judged by the cerrado of the page's own data, as is the card's isClosed, so the number on the
  // button agrees with the badges in the list.
  const closed = entries.filter(({ data }) => data.cerrado)
  const clearing = useBusy()
  // The entry whose removal is under way; its remove button stays disabled until the answer is
  // there.
  const [removing, setRemoving] = useState<number | null>(null)

  // Makes a new set, since React would not notice a change inside the old one. The updater form
  // starts from the latest set, so two removals that end close together both count.
  const forget = (ids: number[]) => setGone(now => new Set([...now, ...ids]))
  const remove = async (entry: Entry) => {
    setRemoving(entry.id)
    const address = route('qpl.mi-panel.mi-jornada.quitar', entry.id)
    const outcome = await write('DELETE', address, {}, { preserveScroll: true, async: true })
    // Hides the visit only after success. After a failure it stays in the list, and the reset
    // below makes its button usable again.
    if (isDone(outcome)) forget([entry.id])
    setRemoving(null)
  }
  const clear = async () => {
    const outcome = await write(
      'POST',
      route('qpl.mi-panel.mi-jornada.limpiar'),
      {},
      { preserveScroll: true },
    )
    // closed is the list from the render in which the button was pressed. A visit that turns out
    // closed during the request is therefore not hidden by this call.
    if (isDone(outcome)) forget(closed.map(({ id }) => id))
    return outcome
  }

  const workList = route('qpl.mi-panel.mis-incidentes')
  // Without a known address for the planner, its link is left out altogether instead of being
  // disabled.
  const planner = routeIfKnown('qpl.mi-panel.optimizar-rutas')
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mi Jornada"
          subtitle={`${entries.length} ticket${entries.length === 1 ? '' : 's'} en tu cola de trabajo`}
          icon={<ClipboardList />}
          badge={
            <Badge tone={isOnline ? 'success' : 'neutral'} icon={isOnline ? <Wifi /> : <WifiOff />}>
              {isOnline ? 'Online' : 'Offline'}
            </Badge>
          }
          actions={[backAction(workList)]}
        />
      }
    >
      <Head title="Mi Jornada - Técnico" />
      {!isOnline && (
        <Alert tone="warning">Modo offline. Los cambios se aplicarán cuando vuelvas a estar conectado.</Alert>
      )}
      <div className="flex max-w-3xl flex-wrap items-center gap-2">
        <p className="mr-auto text-muted-foreground max-phone:w-full">
          Arrastra los tickets para ordenar tu ruta de trabajo
        </p>
        {closed.length > 0 && (
          <Button variant="outline" disabled={!isOnline || clearing.busy} onClick={() => clearing.run(clear)}>
            {clearing.busy
              ? 'Limpiando...'
              : `Limpiar ${closed.length} cerrado${closed.length === 1 ? '' : 's'}`}
          </Button>
        )}
        {planner && (
          <LinkWhen can={isOnline && entries.length > 0} href={planner}>
            <Route aria-hidden />
            Optimizar Rutas
          </LinkWhen>
        )}
      </div>
      {entries.length === 0 ? (
        <div className="card max-w-3xl">
          <EmptyState
            icon={ClipboardList}
            title="Tu jornada está vacía"
            description="Ve a tus incidentes y selecciona los tickets que atenderás. Luego podrás ordenarlos aquí."
            action={
              <LinkWhen can={isOnline} href={workList}>
                Ir a Mis Incidentes
              </LinkWhen>
            }
          />
        </div>
      ) : (
        <SortableList
          label="Mi Jornada"
          className="max-w-3xl"
          numbered
          items={entries}
          nameOf={({ data }) => nameOfRow(data)}
          onMove={(_entry, { order }) => reorder(order.map(Number))}
        >
          {entry => {
            // Falls back to the record as the page delivered it when the map has no row for the
            // id.
            const row = rowOf.get(entry.id) ?? entry.data
            return (
              <DayCard
                row={row}
                isClosed={entry.data.cerrado}
                canOpen={isOnline || kept.has(addressOfPage(row))}
                canRemove={isOnline && removing !== entry.id}
                onRemove={() => void remove(entry)}
              />
            )
          }}
        </SortableList>
      )}
    </AppLayout>
  )
}

type LinkWhenProps = { can: boolean; href: string; children: React.ReactNode }

/**
 * Keeps the place and look of the link while it cannot be used. A link cannot be disabled, so a
 * disabled button stands there instead.
 */
function LinkWhen({ can, href, children }: LinkWhenProps) {
  if (can) {
    return (
      <ButtonLink variant="outline" href={href}>
        {children}
      </ButtonLink>
    )
  }
  return (
    <Button variant="outline" disabled>
      {children}
    </Button>
  )
}
