/*
 * Shows the stored notifications as a page of a server-side list, with filters, sorting, row
 * selection and a dialog for one of them. Rows arrive as page props, and filters and sorting go
 * through `useServerList`. Marking as read and deleting share two functions, `markRead` and
 * `remove`, which the row menu, the dialog and the selection bar all use. Those functions send the
 * ids to the server and change nothing locally: rows look different only once new props arrive.
 */
import { Head, router } from '@inertiajs/react'
import clsx from 'clsx'
import { Bell, Check, CheckCheck, Eye, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { formatDateTime } from '@/lib/format'
import type { PaginatedData } from '@/lib/page'
import { formatRelative } from '@/lib/relativeTime'
import { type Selection, useSelection } from '@/lib/useSelection'
import { AppLayout } from '@/shell/AppLayout'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { ListFilters, SearchFilter, SelectFilter } from '@/shell/lists/ListFilters'
import { Pagination } from '@/shell/lists/Pagination'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { historyEmoji, kindLabel } from '@/shell/notifications/historyVocabulary'
import { NotificationDetail } from '@/shell/notifications/NotificationDetail'
import type { StoredNotification } from '@/shell/notifications/storedNotification'
import { PageHeader } from '@/shell/PageHeader'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem } from '@/ui/Menu'

type HistoricoProps = {
  notificaciones: PaginatedData<StoredNotification>
  /** The kinds that this user has been told of. */
  tipos: string[]
  /**
   * Used for the subtitle and to disable the button that marks everything; it isn't counted from
   * the rows, which are only one page.
   */
  sinLeer: number
  filters: Filters
}

type Ids = (number | string)[]

/**
 * Keeps the component's state and the scroll position through a write. Without it, Inertia would
 * mount the page afresh, losing the selection and the open dialog.
 */
const IN_PLACE = { preserveScroll: true, preserveState: true }

/**
 * Strings, since they serve as option values of the `leida` filter: '0' stands for unread.
 */
const READ_STATES = [
  { value: '0', label: 'Sin leer' },
  { value: '1', label: 'Leídas' },
]

export default function Historico({ notificaciones, tipos, sinLeer, filters }: HistoricoProps) {
  // The list names only the props that depend on the filters; `tipos` and `sinLeer` aren't among
  // them.
  const list = useServerList(route('notificaciones.index'), filters, {
    only: ['notificaciones', 'filters'],
  })
  const selection = useSelection()
  // `open` is kept apart from the notification, so that the dialog still has its content while it
  // closes. It is null until the first one is shown.
  const [detail, setDetail] = useState<{ notification: StoredNotification; open: boolean } | null>(null)

  // Takes a list even for a single row, so one route serves both the row menu and the selection
  // bar. The promise tells how the write went.
  const markRead = (ids: Ids) => write('POST', route('notificaciones.leer'), { ids }, IN_PLACE)
  const remove = (ids: Ids) => write('DELETE', route('notificaciones.eliminar'), { ids }, IN_PLACE)
  // Leaves null as it is, so closing before anything was shown does no harm.
  const close = () => setDetail(current => current && { ...current, open: false })
  // Opening counts as reading. The dialog keeps the notification as it was when clicked, so a
  // reload of the rows doesn't change or empty it, and one that was already read sends no request.
  const show = (notification: StoredNotification) => {
    setDetail({ notification, open: true })
    if (!notification.leida) void markRead([notification.id])
  }

  const columns: Column<StoredNotification>[] = [
    {
      key: 'titulo',
      header: 'Notificación',
      phone: 'title',
      // The whole summary is a button that does the same as "Ver" in the row menu, marking as read
      // included.
      cell: notification => <Summary notification={notification} onOpen={() => show(notification)} />,
    },
    {
      key: 'tipo',
      header: 'Tipo',
      phone: 'none',
      className: 'whitespace-nowrap text-muted-foreground',
      cell: ({ tipo }) => kindLabel(tipo),
    },
    {
      key: 'leida',
      header: 'Estado',
      phone: 'none',
      cell: ({ leida }) => (leida ? null : <Badge tone="info">Sin leer</Badge>),
    },
    {
      key: 'created_at',
      header: 'Fecha',
      sortable: true,
      className: 'whitespace-nowrap tabular-nums',
      // Shows the relative time, with the exact date and time on hover.
      cell: ({ created_at }) => <span title={formatDateTime(created_at)}>{formatRelative(created_at)}</span>,
    },
  ]

  return (
    <AppLayout
      header={
        <PageHeader
          icon={<Bell />}
          title="Notificaciones"
          subtitle={sinLeer > 0 ? `${sinLeer} sin leer` : undefined}
          actions={[
            {
              label: 'Marcar todas como leídas',
              icon: <CheckCheck />,
              variant: 'outline',
              disabled: sinLeer === 0,
              // Sends no ids: this concerns every unread notification, not just those on this page
              // or under these filters.
              onClick: () => router.post(route('notificaciones.leer-todas'), {}, IN_PLACE),
            },
          ]}
        />
      }
    >
      <Head title="Historial de notificaciones" />
      <ListFilters list={list}>
        <SearchFilter list={list} placeholder="Buscar notificación..." />
        <SelectFilter
          list={list}
          name="tipo"
          all="Todos los tipos"
          options={tipos.map(tipo => ({ value: tipo, label: kindLabel(tipo) }))}
        />
        <SelectFilter list={list} name="leida" all="Leídas y sin leer" options={READ_STATES} />
      </ListFilters>
      <DataTable
        label="Notificaciones"
        rows={notificaciones.data}
        rowKey={({ id }) => id}
        columns={columns}
        sort={list.sort}
        selection={selection}
        loading={list.loading}
        actions={notification => (
          <>
            <MenuItem icon={<Eye />} onClick={() => show(notification)}>
              Ver
            </MenuItem>
            {!notification.leida && (
              <MenuItem icon={<Check />} onClick={() => void markRead([notification.id])}>
                Marcar como leída
              </MenuItem>
            )}
            <MenuItem icon={<Trash2 />} destructive onClick={() => void remove([notification.id])}>
              Eliminar
            </MenuItem>
          </>
        )}
        empty={
          <EmptyState
            icon={Bell}
            title={list.isFiltered ? 'Ninguna notificación coincide' : 'No hay notificaciones'}
          />
        }
      />
      <Pagination data={notificaciones} />
      <SelectionBar selection={selection} onMarkRead={markRead} onDelete={remove} />
      {detail && (
        <NotificationDetail
          notification={detail.notification}
          open={detail.open}
          onClose={close}
          onDelete={() => {
            // The id is read before closing, and the dialog doesn't wait for the server's answer.
            void remove([detail.notification.id])
            close()
          }}
        />
      )}
    </AppLayout>
  )
}

/** Many titles bring a sign of their own. It tells more than that of their kind: how a ticket was closed, for one. */
function signed({ tipo, titulo }: StoredNotification): { sign: string; title: string } {
  const [, sign, title] = titulo.match(/^(\p{Extended_Pictographic}\uFE0F?)\s+(.+)/u) ?? []
  return sign && title ? { sign, title } : { sign: historyEmoji(tipo), title: titulo }
}

type SummaryProps = { notification: StoredNotification; onOpen: () => void }

/**
 * Draws sign, title and message as one button. The sign is hidden from screen readers, and the
 * unread dot carries a label, since colour and weight alone would tell them nothing.
 */
function Summary({ notification, onOpen }: SummaryProps) {
  const { mensaje, leida } = notification
  const { sign, title } = signed(notification)
  return (
    <button type="button" onClick={onOpen} className="flex max-w-full items-center gap-3 text-left">
      <span className="w-5 shrink-0 text-center text-base" aria-hidden>
        {sign}
      </span>
      <span className="min-w-0">
        <span className={clsx('block truncate', leida ? 'font-normal' : 'font-medium')}>
          {title}
          {!leida && (
            <span
              className="mb-0.5 ml-2 inline-block size-2 rounded-full bg-info phone:hidden"
              role="img"
              aria-label="Sin leer"
            />
          )}
        </span>
        <span className="line-clamp-2 font-normal text-muted-foreground text-xs phone:line-clamp-1">
          {mensaje}
        </span>
      </span>
    </button>
  )
}

/**
 * Both actions must return their outcome: the bar needs it to decide whether to drop the
 * selection.
 */
type SelectionBarProps = {
  selection: Selection
  onMarkRead: (ids: Ids) => Promise<WriteOutcome>
  onDelete: (ids: Ids) => Promise<WriteOutcome>
}

/** Floats over the list's end, so that choosing rows moves nothing. */
function SelectionBar({ selection, onMarkRead, onDelete }: SelectionBarProps) {
  const { ids, setAll } = selection
  const { busy, run } = useBusy<void>()
  // Stands after `useBusy`, because hooks must run on every render, with or without a selection.
  if (ids.length === 0) return null
  // Turns an action into a click handler. `run` wraps both the write and the clearing, and `busy`
  // disables both buttons.
  const apply = (action: (ids: Ids) => Promise<WriteOutcome>) => () =>
    void run(async () => {
      // Clears just the ids that were sent, and only after success. After a failure they stay
      // selected, so the user can try again without choosing them anew.
      if (isDone(await action(ids))) setAll(ids, false)
    })
  return (
    <div className="foot-tools floating sticky bottom-[calc(var(--foot)+var(--band)+0.75rem)] flex items-center gap-2 self-center py-2 pr-2 pl-4">
      <span className="mr-2 whitespace-nowrap tabular-nums">
        {ids.length === 1 ? '1 seleccionada' : `${ids.length} seleccionadas`}
      </span>
      <Button variant="outline" disabled={busy} onClick={apply(onMarkRead)}>
        <Check /> <span className="max-phone:sr-only">Marcar leídas</span>
      </Button>
      <Button variant="outline" disabled={busy} onClick={apply(onDelete)}>
        <Trash2 /> <span className="max-phone:sr-only">Eliminar</span>
      </Button>
    </div>
  )
}
