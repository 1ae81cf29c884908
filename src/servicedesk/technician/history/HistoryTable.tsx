/*
 * Defines the columns of the history table and leaves the drawing to DataTable. Each cell works
 * out its content from one row, mostly through historyTexts, which the cards use too. Rows come in
 * and reports go out through HistoryRowsProps; the table itself keeps no state.
 */
import { Calendar, Eye, Receipt, Ticket, Wrench } from 'lucide-react'
import { TONES } from '@/servicedesk/model/tones'
import type { HistoryRow } from '@/servicedesk/technician/history/historyRow'
import {
  addressOfRecord,
  closingDate,
  hoursToReport,
  merchantOf,
  resultOf,
  rowKey,
} from '@/servicedesk/technician/history/historyTexts'
import { OpenRecord } from '@/shell/visits/OpenRecord'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { type Column, DataTable } from '@/ui/DataTable'

/**
 * Shared with HistoryCards, so a page can swap one layout for the other without changing what it
 * passes.
 */
export type HistoryRowsProps = {
  rows: HistoryRow[]
  /**
   * While false, reporting and opening a record are disabled, but the rows stay readable.
   */
  isOnline: boolean
  /**
   * Gets the whole row, and is offered only where hoursToReport gives a number: a task with a
   * closing date, not cancelled and not yet reported.
   */
  onReport: (task: HistoryRow) => void
}

export function HistoryTable({ rows, isOnline, onReport }: HistoryRowsProps) {
  // Built on each render because the cells of the last column close over isOnline and onReport.
  const columns: Column<HistoryRow>[] = [
    {
      key: 'tipo',
      header: 'Tipo',
      cell: ({ _tipo }) =>
        _tipo === 'tarea' ? (
          <Badge tone="info" icon={<Wrench />}>
            Tarea
          </Badge>
        ) : (
          <Badge look={TONES.purple.badge} icon={<Ticket />}>
            Incidente
          </Badge>
        ),
    },
    {
      key: 'numero',
      header: 'Ticket / Tarea',
      cell: ({ _tipo, numero_tarea, incidente, ticket_qpl_interno }) => {
        const isTask = _tipo === 'tarea'
        // The second line is the incident's number for a task and the internal ticket for an
        // incident. A null or empty value stays falsy through the && and the line is left out.
        // Task 12 of incident "A7" reads "Tarea #12" above "A7".
        const below = isTask ? incidente : ticket_qpl_interno && `QPL: ${ticket_qpl_interno}`
        return (
          <>
            <div className="tabular-nums">{isTask ? `Tarea #${numero_tarea}` : incidente}</div>
            {below && <div className="text-muted-foreground text-xs tabular-nums">{below}</div>}
          </>
        )
      },
    },
    {
      key: 'comercio',
      header: 'Comercio',
      className: 'max-w-72',
      // The name is cut off at the column's width, so the title keeps the full text within reach.
      cell: row => (
        <div title={merchantOf(row)}>
          <div className="truncate font-medium">{merchantOf(row)}</div>
          <div className="text-muted-foreground text-xs">{row.codigo_comercio}</div>
        </div>
      ),
    },
    {
      key: 'resultado',
      header: 'Resultado',
      // Several labels already begin with an emoji, so the badge's own icon is turned off to avoid
      // two signs side by side.
      cell: row => {
        const { label, tone } = resultOf(row)
        return (
          <Badge tone={tone} icon={false}>
            {label}
          </Badge>
        )
      },
    },
    {
      key: 'rendicion',
      header: 'Rendición',
      // A row without tiene_rendicion counts as not reported.
      cell: ({ tiene_rendicion }) => (
        <Badge tone={tiene_rendicion ? 'success' : 'warning'}>{tiene_rendicion ? 'Sí' : 'No'}</Badge>
      ),
    },
    {
      key: 'fecha',
      header: 'Fecha Cierre',
      cell: row => (
        <span className="inline-flex items-center gap-2 tabular-nums">
          <Calendar className="size-4 text-muted-foreground" aria-hidden />
          {closingDate(row)}
        </span>
      ),
    },
    {
      key: 'acciones',
      header: 'Acciones',
      hasButtons: true,
      align: 'end',
      // Compared with undefined because 0 hours left still allows a report. The link shows only an
      // icon, so its name carries the words: the incident's number, or the merchant where that is
      // null.
      cell: row => (
        <span className="inline-flex items-center gap-1">
          {hoursToReport(row) !== undefined && (
            <Button variant="outline" size="small" disabled={!isOnline} onClick={() => onReport(row)}>
              <Receipt aria-hidden />
              Rendir
            </Button>
          )}
          <OpenRecord
            href={addressOfRecord(row)}
            disabled={!isOnline}
            name={`Ver ${row.incidente ?? merchantOf(row)}`}
            look={{ variant: 'ghost', size: 'icon' }}
          >
            <Eye aria-hidden />
          </OpenRecord>
        </span>
      ),
    },
  ]
  return <DataTable label="Historial" rows={rows} rowKey={rowKey} columns={columns} empty={null} />
}
