/*
 * Sorts the incidents into columns and draws each as a card, with a line of counts above the
 * board. Opening a card leads to its detail page, and its dots button opens a menu. There is one
 * menu for the whole board, held in state here, and the cards only ask for it. Changes of
 * technician are handed to the caller by the row's id.
 */
import { Link, router } from '@inertiajs/react'
import { MapPin } from 'lucide-react'
import { useState } from 'react'
import { type BoardRow, merchantOf, placeOf, technicianOf } from '@/servicedesk/terreno/boardRow'
import { columnOf, KANBAN_COLUMNS } from '@/servicedesk/terreno/kanbanColumns'
import { IncidentState, TechnicianState, TicketNumbers } from '@/servicedesk/terreno/RowBadges'
import { WaitingTime } from '@/servicedesk/terreno/WaitingTime'
import { Board } from '@/ui/Board'
import { AnchoredMenu, MenuItem, MenuSeparator } from '@/ui/Menu'

type TicketsKanbanProps = {
  /**
   * Has to be all that the filters leave and not one page, because the total and the counts are
   * taken from these rows.
   */
  tickets: { data: BoardRow[] }
  /**
   * When false, cards can't be opened and their dots buttons are disabled, as the detail page has
   * to come from the server.
   */
  isOnline: boolean
  /** Left out for people who may only look. */
  onReasignar?: (id: number) => void
  /**
   * Its menu item is disabled for a row without `tecnico_qpl_id`, which has nobody to take off.
   */
  onDesasignar?: (id: number) => void
}

/**
 * Used both for opening a card and for the menu's link, so the two lead to the same page.
 */
const detailOf = ({ id }: BoardRow) => route('qpl.terreno.tickets.show', id)

/** The incidents by what their technician is at. */
export function TicketsKanban({ tickets, isOnline, onReasignar, onDesasignar }: TicketsKanbanProps) {
  // Null while no menu is open. `anchor` is the button that was pressed, and `row` stays as it was
  // at that moment, even if a refresh brings a newer one; the handlers get only its id.
  const [menu, setMenu] = useState<{ row: BoardRow; anchor: HTMLElement } | null>(null)
  const rows = tickets.data
  const counts = new Map<string, number>()
  // `columnOf` also places the cards on the board, so counts and columns agree. A column without
  // rows never gets into the map and is read as 0 below: three rows in columns a, a and b give a
  // 2, b 1 and the others 0.
  for (const row of rows) counts.set(columnOf(row), (counts.get(columnOf(row)) ?? 0) + 1)

  return (
    <div className="flex min-w-0 flex-col gap-3">
      <p className="flex flex-wrap items-center gap-x-3 gap-y-1 text-muted-foreground tabular-nums">
        <strong className="text-foreground">Total: {rows.length}</strong>
        {KANBAN_COLUMNS.map(({ id, icon, label }) => (
          <span key={id}>
            {icon} {label}: {counts.get(id) ?? 0}
          </span>
        ))}
      </p>
      <Board
        label="Tickets por estado del técnico"
        className="h-[calc(100dvh-16rem)]"
        columns={KANBAN_COLUMNS.map(({ id, icon, label, tone }) => ({ id, title: `${icon} ${label}`, tone }))}
        cards={rows}
        columnOf={columnOf}
        nameOf={({ incidente }) => `Ver ${incidente}`}
        onOpen={isOnline ? row => router.visit(detailOf(row)) : undefined}
        empty={<p className="px-3 pb-4 text-muted-foreground">Sin tickets</p>}
      >
        {row => <KanbanCard row={row} isOnline={isOnline} openMenu={anchor => setMenu({ row, anchor })} />}
      </Board>
      {menu && (
        <AnchoredMenu anchor={menu.anchor} onClose={() => setMenu(null)}>
          <MenuItem render={<Link href={detailOf(menu.row)} />}>Ver detalle</MenuItem>
          {(onReasignar || onDesasignar) && <MenuSeparator />}
          {onReasignar && <MenuItem onClick={() => onReasignar(menu.row.id)}>Reasignar</MenuItem>}
          {onDesasignar && (
            <MenuItem
              destructive
              disabled={!menu.row.tecnico_qpl_id}
              onClick={() => onDesasignar(menu.row.id)}
            >
              Desasignar
            </MenuItem>
          )}
        </AnchoredMenu>
      )}
    </div>
  )
}

type KanbanCardProps = { row: BoardRow; isOnline: boolean; openMenu: (anchor: HTMLElement) => void }

/**
 * The card keeps no state; it passes its dots button to `openMenu`, so that the board can hang the
 * menu from it. The incident's state gets a line of its own only where `estado` differs from
 * `estado_tecnico`, since equal states would be told twice.
 */
function KanbanCard({ row, isOnline, openMenu }: KanbanCardProps) {
  const place = placeOf(row)
  // Place and technician are left out when empty. If there is no waiting time either, the last
  // line has no children at all, and its `empty:hidden` takes it away together with the gap above
  // it.
  const technician = technicianOf(row)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-start gap-2">
        <div className="min-w-0 flex-1">
          <TicketNumbers row={row} />
        </div>
        <button
          type="button"
          aria-label={`Acciones de ${row.incidente}`}
          aria-haspopup="menu"
          disabled={!isOnline}
          onClick={event => openMenu(event.currentTarget)}
          className="dots -mt-1.5 -mr-1.5 size-8 shrink-0 rounded-sm hover:bg-muted disabled:opacity-40 max-phone:size-11"
        />
      </div>
      <div className="min-w-0">
        <p className="truncate font-medium" title={merchantOf(row)}>
          {merchantOf(row)}
        </p>
        <p className="truncate text-muted-foreground text-xs">{row.codigo_comercio}</p>
      </div>
      <dl className="grid grid-cols-[auto_minmax(0,1fr)] items-center gap-x-2 gap-y-1 text-xs">
        <dt className="text-muted-foreground">Técnico</dt>
        <dd>
          <TechnicianState row={row} />
        </dd>
        {row.estado !== row.estado_tecnico && (
          <>
            <dt className="text-muted-foreground">Ticket</dt>
            <dd>
              <IncidentState row={row} />
            </dd>
          </>
        )}
      </dl>
      {place && (
        <p className="flex items-center gap-1 text-muted-foreground text-xs">
          <MapPin className="size-3.5 shrink-0" aria-hidden />
          <span className="truncate">{place}</span>
        </p>
      )}
      <div className="flex items-center justify-between gap-2 text-xs empty:hidden">
        {technician && <span className="truncate text-success-ink">{technician}</span>}
        <WaitingTime row={row} />
      </div>
    </div>
  )
}
