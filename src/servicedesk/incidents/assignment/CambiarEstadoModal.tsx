/*
 * Changes the state of one incident or of a whole selection from a single dialog. Choosing a state
 * empties the other fields and brings up those that it asks for; saving stays disabled until they
 * are filled. One incident and a selection go to different routes but share the form, the checks
 * on its fields and the steps after success. The extra fields stand in a block keyed by the state,
 * so React mounts it anew for each state chosen and its ref scrolls it into view again.
 */
import { counted } from '@/lib/format'
import { MeansField, ReasonField } from '@/servicedesk/incidents/assignment/StateFields'
import { StateOptions } from '@/servicedesk/incidents/assignment/StateOptions'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { EstadoEntry } from '@/servicedesk/model/QPLEstados'
import { asksForMeans, asksForReason, isClosed, missingFor, targetsOf } from '@/servicedesk/model/stateChange'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Alert } from '@/ui/Alert'
import { appToast } from '@/ui/toast'

type CambiarEstadoModalProps = {
  isOpen: boolean
  onClose: () => void
  /** One incident, or a selection of them by their ids. */
  incidente?: IncidentRecord | null
  /**
   * Used only when `incidente` is null or absent; with both given, the single incident wins.
   */
  incidenteIds?: readonly number[]
  /** The server has it, or it waits on this device. */
  onSuccess?: (outcome: WriteOutcome) => void
}

/**
 * Serves as the starting values, as the base for each new choice, and as what the form returns to
 * after success.
 */
const EMPTY = { estado: '', medio_coordinacion: '', motivo_baja: '' }

/** The state change of an incident in one dialog, for lists: of a row, or of all that are chosen. */
export function CambiarEstadoModal({
  isOpen,
  onClose,
  incidente,
  incidenteIds = [],
  onSuccess,
}: CambiarEstadoModalProps) {
  // The form belongs to the incident's id or, for a selection, to its ids joined: 3, 5 and 8 give
  // "3,5,8". Another selection therefore counts as another subject.
  const form = useDialogForm(isOpen, () => EMPTY, { of: incidente?.id ?? incidenteIds.join() })
  const { estado, medio_coordinacion, motivo_baja } = form.fields
  // A selection has no single present state to start from, so `targetsOf` gets undefined and its
  // answer for that case is offered.
  const { states, closing } = targetsOf(incidente ?? undefined)
  // A state that asks for nothing is ready at once. One that asks for both needs the means and a
  // reason, and a reason of spaces alone doesn't count.
  const isReady =
    estado && (!asksForMeans(estado) || medio_coordinacion) && (!asksForReason(estado) || motivo_baja.trim())

  // What was typed for another state belongs to that one.
  const choose = (estado: string) => form.change({ ...EMPTY, estado })
  const submit = async () => {
    // What the incident itself lacks is checked on saving, not on choosing. For a selection this
    // check is skipped, as there is no record here to look at.
    const missing = incidente && missingFor(estado, incidente)
    if (missing) return appToast.warning(missing)
    // A colleague may have closed it since the dialog was opened.
    const isEdit = true
    // The bulk route needs the ids beside the fields, so `data` is put together here, with a copy
    // of the read-only list. The single route has the id in its address.
    const outcome = incidente
      ? await form.send('POST', route('qpl.incidentes.cambiar-estado', incidente.id), { isEdit })
      : await form.send('POST', route('qpl.incidentes.bulk.cambiar-estado'), {
          isEdit,
          data: { incidente_ids: [...incidenteIds], ...form.fields },
        })
    // Anything not done keeps the dialog open with what was typed. Otherwise the form is emptied
    // and the dialog closed before `onSuccess` hears of the outcome, so the caller may start
    // something else from there.
    if (!isDone(outcome)) return
    form.reset(EMPTY)
    onClose()
    onSuccess?.(outcome)
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={onClose}
      title={incidente && isClosed(incidente) ? 'Actualizar resultado' : 'Cambiar estado'}
      description={incidente ? `Incidente ${incidente.incidente}` : countOf(incidenteIds.length)}
      className="max-w-2xl"
      submitText="Guardar"
      disabled={!isReady}
      busy={form.busy}
      onSubmit={submit}
    >
      {form.errors.estado && <Alert tone="error">{form.errors.estado}</Alert>}
      {states.length > 0 && (
        <StateOptions
          label="Nuevo estado"
          color="info"
          estados={states.map(asOption)}
          value={estado}
          onSelect={choose}
        />
      )}
      <StateOptions
        label={states.length ? 'Cierre' : 'Resultado'}
        color="success"
        estados={closing.map(asOption)}
        value={estado}
        onSelect={choose}
      />
      {(asksForMeans(estado) || asksForReason(estado)) && (
        <div key={estado} ref={bringIntoView} className="flex flex-col gap-4">
          {asksForMeans(estado) && (
            <MeansField
              value={medio_coordinacion}
              error={form.errors.medio_coordinacion}
              onChange={medio_coordinacion => form.change({ medio_coordinacion })}
            />
          )}
          {asksForReason(estado) && (
            <ReasonField
              value={motivo_baja}
              error={form.errors.motivo_baja}
              onChange={motivo_baja => form.change({ motivo_baja })}
            />
          )}
        </div>
      )}
    </FormDialog>
  )
}

/** What a state asks for stands below all of them: on a phone, out of sight. */
const bringIntoView = (fields: HTMLElement | null) => fields?.scrollIntoView?.({ block: 'nearest' })

/**
 * `StateOptions` reports the picked option's `value`, so the state's id goes there and comes back
 * through `choose` as `estado`.
 */
const asOption = ({ id, label, icon }: EstadoEntry) => ({ value: id, label, icon })

const countOf = (count: number) => counted(count, 'incidente')
