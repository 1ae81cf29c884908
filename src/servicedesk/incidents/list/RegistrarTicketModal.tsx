/*
 * Lists the numbers an incident already has and adds or removes them one at a time. Adding goes
 * through the dialog's form, removing through a request of its own with its own busy state, so
 * neither marks the other as busy. The list isn't kept here: it is read from `incidente`, so a
 * change shows when the parent passes newer data. After a successful addition the dialog stays
 * open with an empty field, ready for another number.
 */
import { Ticket, Trash2 } from 'lucide-react'
import { formatDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import type { AcquirerNumber, IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Field, Input } from '@/ui/Field'

type RegistrarTicketModalProps = {
  isOpen: boolean
  onClose: () => void
  incidente: Pick<IncidentRecord, 'id' | 'numeros_qpl'>
}

/** The acquirer's own numbers of an incident: it may open several tickets for one. */
export function RegistrarTicketModal({ isOpen, onClose, incidente }: RegistrarTicketModalProps) {
  const { id, numeros_qpl: numbers } = incidente
  // The form is told which incident it is for and whether it is shown, since the same dialog may
  // serve one row after another.
  const form = useWriteForm({ ticket_qpl_interno: '' }, { of: id, isShown: isOpen })
  const number = form.fields.ticket_qpl_interno

  // Resetting first keeps a half-typed number from being there at the next opening.
  const close = () => {
    form.reset()
    onClose()
  }
  const submit = async () => {
    const address = route('qpl.incidentes.registrar-ticket-qpl', id)
    // A write that isn't done leaves the text in place, so the agent can correct it beside the
    // error instead of typing it again.
    if (isDone(await form.send('POST', address, { preserveScroll: true }))) form.reset()
  }

  return (
    <FormDialog
      open={isOpen}
      onClose={close}
      title={
        <span className="flex items-center gap-2">
          <Ticket className="size-5 text-warning-ink" aria-hidden />
          Números QPL
        </span>
      }
      submitText="Agregar N° QPL"
      cancelText="Cerrar"
      busyText="Registrando..."
      busy={form.busy}
      disabled={!number.trim()}
      onSubmit={submit}
    >
      {numbers && numbers.length > 0 && <KnownNumbers incidente={id} numbers={numbers} />}
      <Field label="Agregar nuevo N° QPL" error={form.errors.ticket_qpl_interno}>
        <Input
          data-first-focus
          placeholder="Ej: QPL-2024-12345"
          value={number}
          onChange={event => form.change({ ticket_qpl_interno: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}

/**
 * Any origin that isn't listed here is shown as "Auto".
 */
const ORIGINS = new Map([
  ['manual', 'Manual'],
  ['importacion', 'Importación'],
])

/**
 * The line under a number leaves out what is missing: a manual number without a named user reads
 * "Manual · " and its date, with no empty place between dots.
 */
function KnownNumbers({ incidente, numbers }: { incidente: number; numbers: AcquirerNumber[] }) {
  // One busy state for the whole list: while a removal runs, the buttons of all numbers are
  // disabled.
  const { busy, run } = useBusy<WriteOutcome>()
  const remove = (qplNumero: number) => {
    // Asked before anything is sent; declining ends here with no request.
    if (!confirm('¿Eliminar este número QPL?')) return
    const address = route('qpl.incidentes.eliminar-numero-qpl', { incidente, qplNumero })
    void run(() => write('DELETE', address, {}, { preserveScroll: true }))
  }
  return (
    <section>
      <h3 className="mb-1.5 font-medium text-muted-foreground text-sm">
        N° QPL registrados ({numbers.length})
      </h3>
      <ul className="max-h-48 overflow-y-auto rounded-md border border-border">
        {numbers.map(({ id, numero_qpl, origen, usuario, created_at }) => (
          <li
            key={id}
            className="flex items-center gap-2 border-border border-b py-1.5 pr-1.5 pl-3 last:border-0"
          >
            <div className="min-w-0 flex-1">
              <div className="truncate font-bold" title={numero_qpl}>
                {numero_qpl}
              </div>
              <div className="text-muted-foreground text-xs">
                {[
                  ORIGINS.get(origen) ?? 'Auto',
                  usuario?.nombre && fullName(usuario),
                  created_at && formatDate(created_at),
                ]
                  .filter(Boolean)
                  .join(' · ')}
              </div>
            </div>
            <Button
              variant="ghost"
              size="icon"
              title="Eliminar N° QPL"
              aria-label={`Eliminar N° QPL ${numero_qpl}`}
              disabled={busy}
              onClick={() => remove(id)}
            >
              <Trash2 />
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
