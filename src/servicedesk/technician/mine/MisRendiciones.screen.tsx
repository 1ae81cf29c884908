/*
 * Shows a technician's expense reports on a MineBoard, one column for each standing of the money,
 * with a total for each. The reports pass through the offline hook, and its data feeds the count,
 * the export, the phone's list and the groups behind the columns. Pressing a card in either view
 * puts its report into shown, which opens the dialog with the details; closing it sets shown back
 * to null.
 */
import { Link } from '@inertiajs/react'
import { Banknote, CircleCheck, CircleX, Clock, type LucideIcon, Receipt } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { saveCsv } from '@/lib/csv'
import { formatDateTime, formatPesos } from '@/lib/format'
import { grouped } from '@/lib/grouped'
import { useQplRendicionesOffline } from '@/offline/hooks/collections'
import { MineBoard } from '@/servicedesk/technician/mine/MineBoard'
import {
  RendicionColumn,
  RendicionListCard,
  RendicionStatusBadge,
} from '@/servicedesk/technician/mine/reportCards'
import {
  placeOf,
  REPORT_HEADING,
  referenceOf,
  reportCells,
  type Standing,
  standingOf,
} from '@/servicedesk/technician/mine/reportTexts'
import type { ColumnColor } from '@/servicedesk/technician/mine/SearchableColumn'
import { Evidence } from '@/shell/visits/expenses/Evidence'
import { type ExpenseReportRecord, transportLabel, tripKinds } from '@/shell/visits/expenses/expenseReport'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Facts } from '@/ui/Facts'

type Report = ExpenseReportRecord

/**
 * The order here is the order on screen. The standing serves as key three times: for the group of
 * reports, for the column's folding and for React. A report whose standing had no entry would
 * appear in no column, though still in the count, the list and the export.
 */
const COLUMNS: [standing: Standing, title: string, icon: LucideIcon, color: ColumnColor][] = [
  ['pendiente', 'Pendientes', Clock, 'amber'],
  ['aprobado', 'Aprobadas', CircleCheck, 'blue'],
  ['pagado', 'Pagadas', Banknote, 'green'],
  ['rechazado', 'Rechazadas', CircleX, 'red'],
]

/** What the technician spent on trips, by where the money stands. */
export default function MisRendiciones({ rendiciones = [] }: { rendiciones?: Report[] }) {
  const { data, isOnline } = useQplRendicionesOffline<Report>(rendiciones, { isWhole: true })
  // Holds the report itself rather than its id, so the dialog shows it as it was when its card was
  // pressed.
  const [shown, setShown] = useState<Report | null>(null)
  // A standing without reports has no group, so the columns fall back to NONE and totalOf to its
  // default.
  const groups = grouped(data, standingOf)
  return (
    <MineBoard
      title="Mis Rendiciones"
      items={data}
      isOnline={isOnline}
      onExport={() => saveCsv('mis_rendiciones', REPORT_HEADING, data.map(reportCells))}
      firstColumn="pendiente"
      columns={stateOf =>
        COLUMNS.map(([standing, title, icon, color]) => (
          <RendicionColumn
            key={standing}
            {...{ title, icon, color }}
            {...stateOf(standing)}
            items={groups.get(standing) ?? NONE}
            total={totalOf(groups.get(standing))}
            onCardClick={setShown}
          />
        ))
      }
      listCard={report => <RendicionListCard rendicion={report} onClick={setShown} />}
      empty={
        <EmptyState
          icon={Receipt}
          title="Sin rendiciones"
          description="Se registran en la página de cada visita cerrada."
        />
      }
    >
      <Dialog
        open={shown !== null}
        onOpenChange={() => setShown(null)}
        title={shown ? `Rendición #${shown.id}` : ''}
      >
        {shown && <ReportFacts report={shown} isOnline={isOnline} />}
      </Dialog>
    </MineBoard>
  )
}

/**
 * One shared array, so an empty column gets the same reference on every render. Nothing may add to
 * it, as the columns have it in common.
 */
const NONE: Report[] = []

/**
 * Amounts go through Number, and what can't be read counts as 0: '1500', null and 'x' add up to
 * 1500. Without that fallback a single unreadable amount would turn the whole total into NaN.
 */
const totalOf = (reports: Report[] = []) =>
  reports.reduce((total, { valor_total }) => total + (Number(valor_total) || 0), 0)

/**
 * The details of one report, as pairs of name and value, with its evidence below.
 */
function ReportFacts({ report, isOnline }: { report: Report; isOnline: boolean }) {
  const { incidente, evidencias, kilometros, tipo_transporte, tipo_otro_descripcion } = report
  // Empty texts become false instead of a blank string. Distance needs a number above 0, so null,
  // '' and 0 all give false, and the toll's amount counts only if tiene_peaje is set. A
  // description of another kind of expense goes before the kind's general label. The ticket is a
  // link only with a connection and an incident, and shows the incident's id if there is no
  // reference; otherwise it is plain text.
  const facts: [name: string, value: ReactNode][] = [
    ['Estado', <RendicionStatusBadge key="estado" estado={report.estado} pagado={report.pagado} />],
    ['Motivo del rechazo', report.motivo_rechazo || false],
    ['Monto', <b key="monto">{formatPesos(report.valor_total, '-')}</b>],
    ['Tipo', tipo_otro_descripcion || tripKinds.label(report.tipo_rendicion)],
    [
      'Ticket',
      incidente && isOnline ? (
        <Link
          key="ticket"
          href={route('qpl.mi-panel.ver-incidente', incidente.id)}
          className="font-medium text-primary-ink hover:underline"
        >
          {referenceOf(report) || `#${incidente.id}`}
        </Link>
      ) : (
        referenceOf(report)
      ),
    ],
    ['Comercio', placeOf(report)],
    ['Visita', report.numero_visita],
    ['Fecha', formatDateTime(report.created_at)],
    ['Transporte', tipo_transporte && transportLabel(tipo_transporte)],
    ['Inicio', report.direccion_inicio || false],
    ['Fin', report.direccion_fin || false],
    ['Distancia', Number(kilometros) > 0 && `${kilometros} km`],
    ['Peaje', (report.tiene_peaje && formatPesos(report.monto_peaje)) || false],
    ['Observaciones', report.observaciones || false],
  ]
  // The evidence is drawn only if there is at least one path. The comparison with 0 matters,
  // because a bare length of 0 would be printed as text.
  return (
    <div className="flex flex-col gap-4">
      <Facts facts={facts} />
      {evidencias && evidencias.length > 0 && <Evidence paths={evidencias} />}
    </div>
  )
}
