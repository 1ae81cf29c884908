/*
 * Shows the expense reports of one visit and passes requests to add or delete one to its parent.
 * The time window is worked out anew on each render by puedeRendir and drives the banner's text
 * and its button. The reports come in as a prop and are drawn in the order given. Whether a report
 * may be changed is decided in the list, so the card for one report only receives the answer. No
 * state is kept here: after a deletion, the list changes once the parent passes other reports.
 */
import { Pencil, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatDate, formatPesos } from '@/lib/format'
import { useUser } from '@/lib/useUser'
import { Evidence } from '@/shell/visits/expenses/Evidence'
import {
  type ExpenseReportRecord,
  reportStates,
  transportLabel,
  tripKinds,
} from '@/shell/visits/expenses/expenseReport'
import { puedeRendir, type VisitTimes } from '@/shell/visits/expenses/puedeRendir'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { StatusBadge } from '@/ui/StatusBadge'

type RendicionesVisitaProps = {
  visita: VisitTimes
  /** Those of this visit. */
  rendiciones: ExpenseReportRecord[]
  /** Offers to change reports that were judged already. */
  canChangeAll?: boolean
  /**
   * Called without arguments by the banner's button and by the one above the list, so the parent
   * can't tell which was pressed.
   */
  onRegister: () => void
  /**
   * Called straight from the button press with the whole report; asking for confirmation and
   * deleting are left to the parent.
   */
  onDelete: (report: ExpenseReportRecord) => void
}

/** The trips to one visit: a new report while there is time, and what became of the others. */
export function RendicionesVisita({
  visita,
  rendiciones,
  canChangeAll = false,
  onRegister,
  onDelete,
}: RendicionesVisitaProps) {
  // The clock is read at render and no timer runs, so the hours shown move on only when something
  // renders this again. A visit closed 70.4 hours ago has 1.6 left and reads "Disponible por 2
  // horas más".
  const { isOpen, message } = puedeRendir(visita, Date.now())
  // Undefined as long as there is no user; then only reports that carry no user id count as own.
  const user = useUser()?.id
  /** A visit may have been made by two: each answers for the own trips. */
  const isOwn = ({ usuario }: ExpenseReportRecord) => !usuario?.id || usuario.id === user
  // canChangeAll overrides both the state and the owner. Without it a report must be pending and
  // own: an approved one shows no buttons even to the person who filed it.
  return (
    <section aria-label="Rendiciones de la visita" className="flex flex-col gap-3">
      <div className="flex items-center justify-between gap-3 rounded-md bg-muted p-3 max-phone:flex-col max-phone:items-stretch">
        <div className="min-w-0">
          <h4 className="font-medium">Rendición de Viaje</h4>
          {isOpen ? (
            <p className="text-muted-foreground">
              Registra los kilómetros y evidencias de esta visita ({message})
            </p>
          ) : (
            <p className="text-error-ink">{message}</p>
          )}
        </div>
        <Button disabled={!isOpen} onClick={onRegister}>
          {isOpen ? 'Registrar Rendición' : 'Tiempo expirado'}
        </Button>
      </div>
      {rendiciones.length > 0 && (
        <>
          <header className="flex items-center justify-between gap-2">
            <h4 className="font-medium">Rendiciones ({rendiciones.length})</h4>
            <Button variant="ghost" className="text-primary-ink" onClick={onRegister}>
              + Agregar otra
            </Button>
          </header>
          <ul className="flex flex-col gap-3">
            {rendiciones.map(report => (
              <li key={report.id} className="rounded-md border border-border p-3">
                <Report
                  report={report}
                  canChange={canChangeAll || (report.estado === 'pendiente' && isOwn(report))}
                  onDelete={() => onDelete(report)}
                />
              </li>
            ))}
          </ul>
        </>
      )}
    </section>
  )
}

/**
 * The parent binds onDelete to this report, hence no argument. canChange hides or shows the edit
 * and delete buttons together.
 */
type ReportProps = { report: ExpenseReportRecord; canChange: boolean; onDelete: () => void }

function Report({ report, canChange, onDelete }: ReportProps) {
  // The default covers only a missing list; a null one passes through, which is why evidencias is
  // tested again before its length is read.
  const { tipo_rendicion, tipo_otro_descripcion, estado, tipo_transporte, evidencias = [] } = report
  // A kind outside the vocabulary is treated like "otro" and shown with its free description,
  // since there is no entry to take a label and tone from.
  const isOther = tripKinds.label(tipo_rendicion) === 'Otro' || !tripKinds.has(tipo_rendicion)
  // The flag alone isn't enough: a null amount becomes 0 and a missing one NaN, neither is above
  // 0, and the toll figure is left out.
  const toll = report.tiene_peaje && Number(report.monto_peaje) > 0
  // Any state other than pending or approved is drawn as rejected, unknown ones included. Missing
  // kilometres read "0.0 km", and 12.34 reads "12.3 km". Editing opens the report in another tab,
  // so this page and whatever is being entered on it stay as they are.
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-1.5">
        {isOther ? (
          <Badge>Otro: {tipo_otro_descripcion}</Badge>
        ) : (
          <StatusBadge of={tripKinds} value={tipo_rendicion} />
        )}
        {estado === 'pendiente' || estado === 'aprobado' ? (
          <StatusBadge of={reportStates} value={estado} />
        ) : (
          <StatusBadge of={reportStates} value="rechazado" />
        )}
        {tipo_transporte && <Badge>{transportLabel(tipo_transporte)}</Badge>}
      </div>
      <dl className="grid grid-cols-3 gap-2">
        <Figure name="Kilómetros">
          {Number(report.kilometros ?? 0).toFixed(1)} km
          <span className="block font-normal text-muted-foreground text-xs">
            {report.uso_autopista ? 'Autopista' : 'Calles'}
          </span>
        </Figure>
        {toll && <Figure name="Peaje">{formatPesos(report.monto_peaje)}</Figure>}
        <Figure name="Valor Total">{formatPesos(report.valor_total)}</Figure>
      </dl>
      {report.direccion_inicio && (
        <p>
          <span className="text-muted-foreground">Inicio:</span> {report.direccion_inicio}
        </p>
      )}
      {report.direccion_fin && (
        <p>
          <span className="text-muted-foreground">Fin:</span> {report.direccion_fin}
        </p>
      )}
      {evidencias && evidencias.length > 0 && <Evidence paths={evidencias} />}
      {report.observaciones && <p>"{report.observaciones}"</p>}
      <footer className="flex items-center justify-between gap-2 text-muted-foreground text-xs">
        <p>
          Registrado por: {report.usuario?.nombre || 'Usuario'} - {formatDate(report.created_at)}
        </p>
        {canChange && (
          <div className="flex">
            <Button
              variant="ghost"
              size="icon"
              aria-label="Editar rendición"
              title="Editar rendición"
              onClick={() => window.open(`/qpl/rendiciones?highlight=${report.id}`, '_blank', 'noopener')}
            >
              <Pencil aria-hidden />
            </Button>
            <Button
              variant="ghost"
              size="icon"
              aria-label="Eliminar rendición"
              title="Eliminar rendición"
              className="text-error-ink"
              onClick={onDelete}
            >
              <Trash2 aria-hidden />
            </Button>
          </div>
        )}
      </footer>
    </div>
  )
}

/**
 * A term and its value, to be placed inside a dl. The children may be several nodes, as with the
 * kilometres, which carry the kind of road beneath them.
 */
function Figure({ name, children }: { name: string; children: ReactNode }) {
  return (
    <div>
      <dt className="text-muted-foreground text-xs">{name}</dt>
      <dd className="font-medium tabular-nums">{children}</dd>
    </div>
  )
}
