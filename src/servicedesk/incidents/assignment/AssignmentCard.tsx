/*
 * Shows the facts of an incident's assignment in a card, with buttons that open the dialogs for
 * changing it. One state value names the open dialog, so two of these can't be open together; the
 * state menu keeps its own state apart from it. What is displayed and which buttons appear is
 * worked out on each render from the incident and the user's role. The dialogs do their own
 * writing, except for removing the technician, which is written from here.
 */
import { type ReactNode, useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import { routeIfKnown } from '@/lib/routes'
import { hasRole } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AsignarTecnicoShowModal } from '@/servicedesk/incidents/assignment/AsignarTecnicoShowModal'
import { CambiarEstadoFlow } from '@/servicedesk/incidents/assignment/CambiarEstadoFlow'
import { ReabrirIncidenteModal } from '@/servicedesk/incidents/assignment/ReabrirIncidenteModal'
import { ReabrirTecnicoModal } from '@/servicedesk/incidents/assignment/ReabrirTecnicoModal'
import { ReasignarIncidenteModal } from '@/servicedesk/incidents/assignment/ReasignarIncidenteModal'
import { type StaffChoice, staffFor, technicianName } from '@/servicedesk/incidents/page/people'
import { waitsAs } from '@/servicedesk/incidents/page/WaitingChanges'
import { joined } from '@/servicedesk/model/address'
import { taskResults } from '@/servicedesk/model/fieldTask'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { formatEstadoIncidente, parseEstadoConDetalle } from '@/servicedesk/model/incidenteFormatters'
import { getEstadoTecnicoBadge, getEstadoTecnicoLabel } from '@/servicedesk/model/QPLEstados'
import { coordinationMeans, isClosed } from '@/servicedesk/model/stateChange'
import { bareState, getEtapaVisita } from '@/servicedesk/model/visitStage'
import { SlaBadge } from '@/servicedesk/sla/SlaBadge'
import { write } from '@/shell/forms/write'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Facts } from '@/ui/Facts'
import { StatusBadge } from '@/ui/StatusBadge'

/** "Sin Éxito · Cliente Ausente": the next step hangs on why the last visit didn't end the work. */
function lastVisit({ historial_visitas }: IncidentRecord): string | undefined {
  // Takes the last entry of the list as the latest visit. A missing history or an empty list falls
  // back to an empty object, so `resultado` is undefined and nothing is returned.
  const { resultado, observaciones } = historial_visitas?.visitas.at(-1) ?? {}
  // Only a visit that fell short is worth a line: after a failed visit followed by an "exitoso"
  // one, the earlier failure is no longer mentioned.
  if (!resultado || resultado === 'exitoso') return undefined
  return joined([taskResults.label(resultado), observaciones], ' · ')
}

/**
 * Each name belongs to one dialog below and to the button that opens it; null means that none is
 * open.
 */
type Dialog = 'technician' | 'agent' | 'reopening' | 'newVisit' | null

/**
 * Without `canEdit` the buttons aren't rendered. The dialogs still are, but they stay closed,
 * since nothing else sets a dialog's name.
 */
type AssignmentCardProps = { incidente: IncidentRecord; agentes: StaffChoice[]; canEdit: boolean }

/** How far the incident is, who has it, and the ways to pass it on. */
export function AssignmentCard({ incidente, agentes, canEdit }: AssignmentCardProps) {
  const user = useUser()
  const [open, setOpen] = useState<Dialog>(null)
  // Decides several things at once: whether the result and closing date are passed on, whether
  // reopening can be offered, and whether the technician dialog only writes a record.
  const closed = isClosed(incidente)
  const { sla } = incidente
  const state = parseEstadoConDetalle(incidente.estado)
  // The bare state, without its detail, is what the badge, its label and the stage of the visit
  // are looked up by.
  const technicianState = bareState(incidente.estado_tecnico)
  const means = coordinationMeans.find(({ value }) => value === incidente.medio_coordinacion)
  // Needs a technician as well as a finished stage: a state left behind on an incident without a
  // technician offers no new visit.
  const visitIsOver = incidente.tecnico_qpl_id && getEtapaVisita(technicianState, []) === 'cerrado'
  // Reopening takes both a closed incident and one of these two roles. This only governs the
  // button.
  const mayReopen = closed && hasRole(user, 'Admin', 'Velora SuperAdmin')

  // Builds the props that the four dialogs have in common, so spreading them with another name is
  // all that a further dialog needs. Closing sets the shared state to null.
  const dialog = (name: Dialog) => ({ isOpen: open === name, onClose: () => setOpen(null), incidente })
  // Writes without a form or a confirmation step. It is handed to the technician dialog only where
  // the route is known, and that dialog has already closed itself when this runs.
  const unassign = () =>
    void write(
      'POST',
      route('qpl.incidentes.desasignar-tecnico', incidente.id),
      {},
      { preserveScroll: true, ...waitsAs(incidente, 'Sin técnico') },
    )
  // The button only records which dialog to open; conditions such as `visitIsOver` are applied
  // where it is called.
  const action = (name: Dialog, text: ReactNode) => (
    <Button variant="outline" onClick={() => setOpen(name)}>
      {text}
    </Button>
  )

  return (
    <Card title="Asignación" className="flex flex-col gap-4">
      <Facts
        facts={[
          [
            'Estado',
            <Badge key="state" look={state.class}>
              {state.label}
            </Badge>,
          ],
          [
            'Resultado',
            closed &&
              Boolean(incidente.resultado_cierre) &&
              formatEstadoIncidente('cerrado', incidente.resultado_cierre),
          ],
          ['Motivo de baja', incidente.motivo_baja || false],
          ['Agente', fullName(incidente.agente) || 'Sin asignar'],
          ['Técnico', technicianName(incidente) || 'Sin asignar'],
          [
            'Visita',
            Boolean(incidente.tecnico_qpl_id) && (
              <Badge look={getEstadoTecnicoBadge(technicianState)}>
                {getEstadoTecnicoLabel(technicianState)}
              </Badge>
            ),
          ],
          ['Última visita', lastVisit(incidente) ?? false],
          ['Prioridad', <StatusBadge key="priority" of={priorities} value={incidente.prioridad} />],
          ['Respuesta', sla ? <SlaBadge key="answer" time={sla.respuesta} /> : false],
          ['Resolución', sla?.resolucion ? <SlaBadge key="solution" time={sla.resolucion} /> : false],
          ['Ticket QPL', incidente.ticket_qpl_interno],
          ['Coordinado por', means?.label ?? false],
          ['Creado', formatDateTime(incidente.created_at)],
          ['Cerrado', closed && formatDateTime(incidente.fecha_cierre)],
        ]}
      />
      {canEdit && (
        <div className="flex flex-col gap-2">
          <CambiarEstadoFlow incidente={incidente} />
          {action('technician', incidente.tecnico_qpl_id ? 'Cambiar técnico' : 'Asignar técnico')}
          {action('agent', 'Reasignar agente')}
          {visitIsOver && action('newVisit', 'Reabrir (Técnico)')}
          {mayReopen && action('reopening', 'Reabrir Incidente')}
        </div>
      )}
      <AsignarTecnicoShowModal
        {...dialog('technician')}
        agentes={staffFor('es_tecnico', agentes)}
        ticketCerrado={closed}
        onDesasignar={
          routeIfKnown('qpl.incidentes.desasignar-tecnico', [incidente.id]) ? unassign : undefined
        }
      />
      <ReasignarIncidenteModal {...dialog('agent')} agentes={staffFor('es_agente', agentes)} />
      <ReabrirIncidenteModal {...dialog('reopening')} />
      <ReabrirTecnicoModal {...dialog('newVisit')} />
    </Card>
  )
}
