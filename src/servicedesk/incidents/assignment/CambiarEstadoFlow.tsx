/*
 * Offers the states an incident can move to in a menu and posts the one chosen. A state that asks
 * for nothing is sent straight away; otherwise a dialog asks for the means of coordination, the
 * reason, or first one and then the other. `target` remembers the choice while `asked` says which
 * dialog is open, and both dialogs write into the same form. The fields are emptied at each
 * accepted choice and on closing, so answers don't pass from one change to the next.
 */
import { ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { MeansField, ReasonField } from '@/servicedesk/incidents/assignment/StateFields'
import { waitsAs } from '@/servicedesk/incidents/page/WaitingChanges'
import { writeTellingAll } from '@/servicedesk/incidents/page/writeTellingAll'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { getEstadoLabel } from '@/servicedesk/model/QPLEstados'
import { asksForMeans, asksForReason, missingFor, targetsOf } from '@/servicedesk/model/stateChange'
import { editHeaders, pageMadeAt } from '@/shell/forms/edits'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'
import { appToast } from '@/ui/toast'

/**
 * The question now on screen. Undefined means that neither dialog is open.
 */
type Question = 'means' | 'reason'

const EMPTY = { medio_coordinacion: '', motivo_baja: '' }

/** Moves an incident to another state. Some states first ask how the visit was coordinated, or why it is given up. */
export function CambiarEstadoFlow({ incidente }: { incidente: IncidentRecord }) {
  const url = route('qpl.incidentes.cambiar-estado', incidente.id)
  const { states, closing } = targetsOf(incidente)
  // Kept apart from the form's fields, so that `form.reset` doesn't lose the chosen state. Closing
  // leaves it as it is; the next choice replaces it.
  const [target, setTarget] = useState('')
  const [asked, setAsked] = useState<Question>()
  const form = useWriteForm(EMPTY)
  // Tracks the write that goes out without a dialog, and disables the menu's button meanwhile. The
  // dialogs go by `form.busy` instead.
  const direct = useBusy<WriteOutcome>()
  const { medio_coordinacion, motivo_baja } = form.fields

  const waits = (estado: string) => waitsAs(incidente, `Estado: ${getEstadoLabel(estado)}`)
  const choose = (estado: string) => {
    // Comes before anything is changed: a state that can't be chosen yet gives a warning and
    // leaves `target` and the fields untouched.
    const missing = missingFor(estado, incidente)
    if (missing) return appToast.warning(missing)
    // What was typed for another state belongs to that one.
    form.reset(EMPTY)
    setTarget(estado)
    // The means are asked first. For a state that also wants a reason, `submit` goes on to that
    // question afterwards.
    if (asksForMeans(estado)) return setAsked('means')
    if (asksForReason(estado)) return setAsked('reason')
    // This write bypasses `form.send` and its `isEdit`, so it brings its own edit headers.
    const headers = editHeaders({}, {}, pageMadeAt())
    void direct.run(() =>
      writeTellingAll('POST', url, { estado }, { preserveScroll: true, headers, ...waits(estado) }),
    )
  }
  const send = async () => {
    // Adds the state, which isn't among the form's fields. A question that wasn't asked goes along
    // as an empty string.
    const data = { estado: target, ...form.fields }
    // A colleague may have closed it since the dialog was opened.
    const outcome = await form.send('POST', url, {
      data,
      preserveScroll: true,
      isEdit: true,
      ...waits(target),
    })
    // After any other outcome the dialog stays open with its answers, beside the errors of the
    // fields.
    if (isDone(outcome)) close()
  }
  const close = () => {
    setAsked(undefined)
    form.reset(EMPTY)
  }
  // For a state that asks for both, the first submit only moves from means to reason and the
  // second one sends. The form isn't reset in between, so the chosen means are still there. From
  // the reason dialog the first block is skipped, and a blank reason is held back by its disabled
  // button.
  const submit = () => {
    if (asked === 'means') {
      if (!medio_coordinacion) {
        return appToast.warning('Debe seleccionar por qué medio se coordinó el caso')
      }
      if (asksForReason(target)) return setAsked('reason')
    }
    void send()
  }

  const title = `Cambiar a ${getEstadoLabel(target)}`
  // Given to both dialogs, so saving in either goes through the same `submit`, which tells them
  // apart by `asked`.
  const shared = {
    title,
    submitText: 'Guardar',
    busy: form.busy,
    onClose: close,
    onSubmit: submit,
  }
  return (
    <>
      <Menu
        trigger={
          <Button variant="outline" disabled={direct.busy} aria-busy={direct.busy}>
            {direct.busy ? 'Cambiando...' : states.length ? 'Cambiar estado' : 'Actualizar resultado'}
            <ChevronDown />
          </Button>
        }
      >
        {states.map(({ id, label, icon }) => (
          <MenuItem key={id} icon={<span aria-hidden>{icon}</span>} onClick={() => choose(id)}>
            {label}
          </MenuItem>
        ))}
        <p className="px-2 pt-2 pb-1 font-medium text-muted-foreground text-xs">Cierre</p>
        {closing.map(({ id, label, icon }) => (
          <MenuItem key={id} icon={<span aria-hidden>{icon}</span>} onClick={() => choose(id)}>
            {label}
          </MenuItem>
        ))}
      </Menu>
      <FormDialog {...shared} open={asked === 'means'} description="Registra cómo se acordó la visita.">
        <MeansField
          value={medio_coordinacion}
          error={form.errors.medio_coordinacion}
          onChange={medio_coordinacion => form.change({ medio_coordinacion })}
        />
      </FormDialog>
      <FormDialog
        {...shared}
        open={asked === 'reason'}
        description="El motivo queda en el incidente."
        disabled={!motivo_baja.trim()}
      >
        <ReasonField
          value={motivo_baja}
          error={form.errors.motivo_baja}
          onChange={motivo_baja => form.change({ motivo_baja })}
        />
      </FormDialog>
    </>
  )
}
