/*
 * Draws finished incidents and tasks as a list of cards, from the same props as the table in
 * HistoryTable. The result, closing date, link and remaining hours come from historyTexts, so both
 * layouts follow the same rules for a row. No state is kept here: pressing the report button hands
 * the row to onReport, and both that button and the link are disabled while isOnline is false.
 */
import { Eye, Receipt } from 'lucide-react'
import { TONES } from '@/servicedesk/model/tones'
import type { HistoryRowsProps } from '@/servicedesk/technician/history/HistoryTable'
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

export function HistoryCards({ rows, isOnline, onReport }: HistoryRowsProps) {
  return (
    <ul aria-label="Historial" className="flex flex-col gap-3">
      {rows.map(row => {
        const { label, tone } = resultOf(row)
        // Undefined means there is nothing to report and hides the button, but 0 is a real value:
        // a task in its last hour still shows "Rendir (0h)". A plain truthiness test in the footer
        // would lose it.
        const hours = hoursToReport(row)
        // The link's after layer is stretched over the whole card, which is relative for that
        // purpose, so a tap anywhere opens the record. The report button is lifted with z-1, or
        // that layer would lie over it and take its taps.
        return (
          <li key={rowKey(row)} className="card relative flex flex-col gap-1.5 p-4">
            <header className="flex items-center gap-2">
              {row._tipo === 'tarea' ? (
                <Badge tone="info">Tarea #{row.numero_tarea}</Badge>
              ) : (
                <Badge look={TONES.purple.badge}>Incidente</Badge>
              )}
              <span className="text-muted-foreground tabular-nums">{row.incidente}</span>
              <OpenRecord
                href={addressOfRecord(row)}
                disabled={!isOnline}
                name={`Ver ${row.incidente ?? merchantOf(row)}`}
                look={{ variant: 'outline', className: 'ml-auto after:absolute after:inset-0' }}
              >
                <Eye aria-hidden />
                Ver
              </OpenRecord>
            </header>
            <h3 className="wrap-anywhere line-clamp-2 font-semibold text-base">{merchantOf(row)}</h3>
            <p className="text-muted-foreground text-xs">{row.codigo_comercio}</p>
            <p className="flex flex-wrap gap-1.5">
              <Badge tone={tone} icon={false}>
                {label}
              </Badge>
              <Badge tone={row.tiene_rendicion ? 'success' : 'warning'}>
                {row.tiene_rendicion ? 'Rendición OK' : 'Sin rendición'}
              </Badge>
            </p>
            <footer className="flex min-h-11 items-center justify-between gap-2">
              <span className="text-muted-foreground tabular-nums">{closingDate(row)}</span>
              {hours !== undefined && (
                <Button className="relative z-1" disabled={!isOnline} onClick={() => onReport(row)}>
                  <Receipt aria-hidden />
                  Rendir ({hours}h)
                </Button>
              )}
            </footer>
          </li>
        )
      })}
    </ul>
  )
}
