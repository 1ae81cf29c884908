/*
 * Lets someone choose the technician of an incident and the state in which the visit begins, then
 * posts the choice. The form starts from the incident's own values each time they are presented,
 * and `firstState` settles which state that is. For a closed ticket the dialog drops the state
 * field and says that the assignment is only a record. Removing the technician isn't done here but
 * handed to the caller through `onDesasignar`.
 */
import { peopleOptions } from '@/lib/people'
import { type StaffChoice, technicianName } from '@/servicedesk/incidents/page/people'
import { waitsAs } from '@/servicedesk/incidents/page/WaitingChanges'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { bareState } from '@/servicedesk/model/visitStage'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'
import { Field, NativeSelect } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type AsignarTecnicoShowModalProps = {
  isOpen: boolean
  onClose: () => void
  incidente: IncidentRecord
  agentes?: StaffChoice[]
  /** The technician is only written down: no visit comes of it. */
  ticketCerrado?: boolean
  onDesasignar?: () => void
}

/**
 * The states a visit may begin in. `firstState` also uses this list to judge whether the present
 * state can be kept, so an entry added here becomes both a choice and a possible default.
 */
const FIRST_STATES = [
  { value: 'asignado', label: 'Asignado' },
  { value: 'en_ruta', label: 'En Ruta' },
  { value: 'en_sitio', label: 'En Sitio' },
  { value: 'diagnostico', label: 'Diagnóstico' },
  { value: 'reparacion', label: 'Reparación' },
]

/** A visit that is over starts anew: its last state would never reach the technician's list. */
function firstState({ estado_tecnico }: IncidentRecord, isClosed: boolean): string {
  // A closed incident keeps its full state, "finalizado" included, because no select is shown in
  // which it could be missing from the options.
  if (isClosed) return estado_tecnico || 'asignado'
  const state = bareState(estado_tecnico)
  // "en_sitio [reparacion]" is first cut to "en_sitio", which is in the list and stays.
  // "en_espera" isn't, so it becomes "asignado".
  return FIRST_STATES.some(({ value }) => value === state) ? state : 'asignado'
}

/** Gives an incident to a technician, or to another one. */
export function AsignarTecnicoShowModal({
  isOpen,
  onClose,
  incidente,
  agentes = [],
  ticketCerrado = false,
  onDesasignar,
}: AsignarTecnicoShowModalProps) {
  // The id becomes text because a select's value is text. A missing technician gives an empty
  // string, which also keeps the submit button disabled.
  const present = () => ({
    tecnico_qpl_id: String(incidente.tecnico_qpl_id ?? ''),
    estado_tecnico: firstState(incidente, ticketCerrado),
  })
  // `of` ties the fields to this incident, so that values chosen for one aren't taken for
  // another's.
  const form = useDialogForm(isOpen, present, { of: incidente.id, isEdit: true })
  const { tecnico_qpl_id, estado_tecnico } = form.fields
  // Empty without a technician id, and so also the switch for the "Técnico actual" line, the
  // field's label and the button that removes the assignment.
  const current = incidente.tecnico_qpl_id ? technicianName(incidente) : ''

  const submit = async () => {
    const url = route('qpl.incidentes.asignar-tecnico', incidente.id)
    // The options may hold ids as numbers while the field holds text, hence the `String`. The name
    // is only used to describe the change through `waitsAs`; the lookup falls back to an empty
    // name.
    const name = peopleOptions(agentes).find(({ value }) => String(value) === tecnico_qpl_id)?.label ?? ''
    const outcome = await form.send('POST', url, {
      preserveScroll: true,
      ...waitsAs(incidente, `Técnico: ${name}`),
    })
    // The general message is for a refusal that nobody has been told of yet; with `isTold` set, a
    // second toast would repeat it.
    if (outcome.kind === 'refused' && !outcome.isTold) appToast.error('Error al asignar técnico')
    // An outcome that isn't done leaves the dialog open, with the choice still in it for another
    // try.
    if (isDone(outcome)) onClose()
  }
  // Closes the dialog before the caller's handler runs, so the outcome of the removal has to be
  // told outside this dialog.
  const remove = () => {
    onClose()
    onDesasignar?.()
  }

  const { incidente: number, ticket_qpl_interno } = incidente
  return (
    <FormDialog
      form={form}
      open={isOpen}
      onClose={onClose}
      title={ticketCerrado ? 'Asignar Técnico (Solo Registro)' : 'Asignación Técnico Terreno'}
      description={
        ticketCerrado ? (
          <>
            Este ticket está <strong className="text-warning-ink">cerrado</strong>. La asignación será solo
            para registro histórico, sin generar atención ni visita.
          </>
        ) : (
          `Asigne un técnico para atender el incidente ${number}${
            ticket_qpl_interno ? ` (Ticket QPL: ${ticket_qpl_interno})` : ''
          }`
        )
      }
      submitText="Asignar Técnico"
      busyText="Asignando..."
      busy={form.busy}
      disabled={!tecnico_qpl_id}
      onSubmit={submit}
      actions={
        current && (
          <Button variant="destructive" className="phone:mr-auto" disabled={form.busy} onClick={remove}>
            Quitar Asignación
          </Button>
        )
      }
    >
      {current && (
        <p>
          Técnico actual: <strong>{current}</strong>
        </p>
      )}
      <Field
        label={current ? 'Nuevo técnico' : 'Seleccionar técnico'}
        required
        error={form.errors.tecnico_qpl_id}
      >
        <NativeSelect
          required
          placeholder="Seleccione un técnico"
          options={peopleOptions(agentes)}
          value={tecnico_qpl_id}
          onChange={event => form.change({ tecnico_qpl_id: event.target.value })}
        />
      </Field>
      {ticketCerrado ? (
        <Alert tone="warning">
          <strong>Nota:</strong> El ticket está cerrado. El técnico será asignado solo para registro
          histórico, sin modificar el estado del incidente ni generar una nueva visita.
        </Alert>
      ) : (
        <Field label="Estado inicial del técnico" required error={form.errors.estado_tecnico}>
          <NativeSelect
            required
            options={FIRST_STATES}
            value={estado_tecnico}
            onChange={event => form.change({ estado_tecnico: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
