/*
 * Draws the board as a table, with one set of columns for a desk and another for a phone. Sorting
 * and loading belong to `list`; here they are only handed on to DataTable, and the rows are shown
 * in the order in which they came.
 */
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { BoardRow } from '@/servicedesk/terreno/boardRow'
import { deskColumns, phoneColumns } from '@/servicedesk/terreno/boardTableColumns'
import type { TechnicianChange } from '@/servicedesk/terreno/useTechnicianChange'
import type { ServerList } from '@/shell/lists/useServerList'
import { DataTable } from '@/ui/DataTable'
import { EmptyState } from '@/ui/EmptyState'
import { MenuItem, MenuSeparator } from '@/ui/Menu'

type TicketsTableProps = {
  rows: BoardRow[]
  list: ServerList
  /**
   * When false, the desk's rows lose their link and the items of their menu are disabled.
   */
  isOnline: boolean
  /**
   * Where it is left out, neither the desk's menu nor the phone's button for reassigning is drawn.
   */
  change?: TechnicianChange
}

export function TicketsTable({ rows, list, isOnline, change }: TicketsTableProps) {
  // The phone's columns bring their own buttons, so the row link and the menu are left out there.
  // Unassigning is offered only in the desk's menu.
  const isPhone = useMediaQuery('(width < 48rem)')
  return (
    <DataTable
      label="Tickets en terreno"
      rows={rows}
      rowKey={row => row.id}
      columns={isPhone ? phoneColumns(change) : deskColumns(isOnline)}
      sort={list.sort}
      loading={list.loading}
      hrefOf={isOnline && !isPhone ? row => route('qpl.terreno.tickets.show', row.id) : undefined}
      actions={
        change && !isPhone
          ? row => (
              <>
                <MenuItem disabled={!isOnline} onClick={() => change.reassign(row)}>
                  Reasignar tecnico
                </MenuItem>
                <MenuSeparator />
                <MenuItem
                  destructive
                  disabled={!isOnline || !row.tecnico_qpl_id}
                  onClick={() => change.unassign(row)}
                >
                  Desasignar tecnico
                </MenuItem>
              </>
            )
          : undefined
      }
      empty={
        <EmptyState
          title={list.isFiltered ? 'Ningún ticket con estos filtros' : 'No hay tickets en terreno'}
          description={list.isFiltered ? undefined : 'Aparecen aquí cuando se les asigna un técnico.'}
        />
      }
    />
  )
}
