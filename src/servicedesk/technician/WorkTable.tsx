/*
 * Lays the technician's rows out as a table, with the same props and row texts as the cards. The
 * columns are built anew on each render because the cells for selecting and opening close over the
 * current selection and canOpen. DataTable does the drawing and also gets the empty content, so
 * there is no separate branch for an empty list.
 */
import { Link } from '@inertiajs/react'
import { Eye } from 'lucide-react'
import {
  KindBadge,
  PlannedDate,
  SelectionMark,
  type WorkRowsProps,
} from '@/servicedesk/technician/WorkRowParts'
import { rowKey, type WorkRow } from '@/servicedesk/technician/workListRow'
import { addressOf, addressOfPage, nameOfRow, stateOfRow } from '@/servicedesk/technician/workRowTexts'
import { Badge } from '@/ui/Badge'
import { buttonClass } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'

/** The technician's work at a desk. */
export function WorkTable({ rows, empty, canOpen, ...selection }: WorkRowsProps) {
  const columns: Column<WorkRow>[] = [
    {
      key: 'sel',
      header: '',
      // The rest of the props, selection and inDay, goes on untouched; SelectionMark decides
      // between a box and a check mark.
      cell: row => <SelectionMark row={row} {...selection} />,
      className: 'w-10 pr-0',
    },
    {
      key: 'incidente',
      header: 'Número',
      // The QPL number has a line of its own and does not stand in for a missing incidente: such a
      // row shows "-" above and the QPL number below.
      cell: row => (
        <>
          <div className="flex items-center gap-2 whitespace-nowrap font-medium">
            {row.incidente || '-'}
            <KindBadge row={row} />
          </div>
          {row.ticket_qpl_interno && (
            <div className="font-mono text-muted-foreground text-xs">QPL: {row.ticket_qpl_interno}</div>
          )}
        </>
      ),
    },
    {
      key: 'comercio',
      header: 'Comercio',
      // The tooltip prefers the trade name to the company name. With neither, undefined keeps
      // React from writing a title attribute at all.
      cell: row => (
        <div
          className="min-w-40 max-xl:min-w-32"
          title={row.nombre_fantasia || row.razon_social || undefined}
        >
          <div className="font-medium">{nameOfRow(row)}</div>
          <div className="text-muted-foreground text-xs">{row.codigo_comercio}</div>
        </div>
      ),
    },
    {
      key: 'direccion',
      header: 'Dirección',
      className: 'max-w-64 max-xl:max-w-50',
      // Both lines are cut to the column's width, so the title keeps the full main address within
      // reach.
      cell: row => {
        const { main, area } = addressOf(row)
        return (
          <>
            <div className="truncate" title={main}>
              {main || '-'}
            </div>
            {area && <div className="truncate text-muted-foreground text-xs">{area}</div>}
          </>
        )
      },
    },
    {
      key: 'estado',
      header: 'Estado',
      cell: row => {
        const { label, look } = stateOfRow(row)
        return <Badge look={look}>{label}</Badge>
      },
    },
    { key: 'fecha', header: 'Visita', cell: row => <PlannedDate row={row} /> },
    {
      key: 'ver',
      header: '',
      hasButtons: true,
      align: 'end',
      // canOpen is asked here, row by row, so that OpenIcon needs only the answer.
      cell: row => <OpenIcon row={row} canOpen={canOpen(row)} />,
    },
  ]
  return <DataTable label="Mis incidentes" rows={rows} rowKey={rowKey} columns={columns} empty={empty} />
}

function OpenIcon({ row, canOpen }: { row: WorkRow; canOpen: boolean }) {
  // Shared by the link and the disabled button, so that both look alike and carry the same name
  // for screen readers, which an icon alone would not give them.
  const look = {
    'aria-label': `Ver ${row.incidente ?? ''}`,
    className: buttonClass({ variant: 'ghost', size: 'icon' }),
  }
  if (canOpen) {
    return (
      <Link href={addressOfPage(row)} title="Ver" {...look}>
        <Eye aria-hidden />
      </Link>
    )
  }
  return (
    <button type="button" disabled {...look}>
      <Eye aria-hidden />
    </button>
  )
}
