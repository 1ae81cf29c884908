/*
 * Collects a provider's refusal of the offered times: a reason and one to four alternatives. The
 * rows live in the form as an array, and each edit, addition or removal puts a new array in place
 * of the old one. On submit the reason is checked first, then rows that lack a part are dropped,
 * and at least one must remain. The form is cleared and closed once the outcome counts as done;
 * until then the entries stay.
 */
import { Plus, X } from 'lucide-react'
import { today } from '@/lib/format'
import { useLineKeys } from '@/lib/useLineKeys'
import type { ProviderSlot } from '@/servicedesk/model/providerTicket'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Button } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'

/**
 * Serves as the first row and as every added one, so several rows can be the very same object.
 * That works as long as no row is changed in place; setRow copies a row before altering it.
 */
const EMPTY: ProviderSlot = { fecha: '', hora_inicio: '', hora_fin: '' }
/**
 * At four rows the add button disappears. The dialog's description states the same limit in words,
 * so the two have to change together.
 */
const MOST = 4

type RejectDialogProps = { ticketId: number; open: boolean; onClose: () => void }

/** None of the offered times suits: why, and which ones would. */
export function RejectDialog({ ticketId, open, onClose }: RejectDialogProps) {
  const form = useDialogForm(open, () => ({ motivo_rechazo: '', horarios_alternativos: [EMPTY] }), {
    of: ticketId,
  })
  const { fields, errors, change } = form
  const rows = fields.horarios_alternativos
  // Position alone would be a poor React key: after removing the first of three rows, the second
  // would take over its key and its input elements. The keys are matched to the rows by index.
  const keys = useLineKeys(rows)
  // Merges the changes into the row at `place` and passes the others on untouched. Setting only
  // hora_fin, for example, keeps the fecha and hora_inicio already typed in that row. It starts
  // from the latest state, not from the rows of this render.
  const setRow = (place: number, changes: Partial<ProviderSlot>) =>
    change(now => ({
      horarios_alternativos: now.horarios_alternativos.map((row, index) =>
        index === place ? { ...row, ...changes } : row,
      ),
    }))

  const submit = async () => {
    // A reason of spaces alone counts as missing, and the return ends the attempt before anything
    // is sent.
    if (!fields.motivo_rechazo.trim()) return form.complain('Debe indicar el motivo del rechazo')
    // A row counts when all three parts are filled in: of three rows, one without hora_fin, two
    // are sent. The untouched first row therefore never reaches the server.
    const complete = rows.filter(({ fecha, hora_inicio, hora_fin }) => fecha && hora_inicio && hora_fin)
    if (complete.length === 0) return form.complain('Debe proponer al menos 1 horario alternativo')
    const outcome = await form.send('POST', route('qpl.proveedor.tickets.rechazar', ticketId), {
      data: { motivo_rechazo: fields.motivo_rechazo, horarios_alternativos: complete },
      preserveScroll: true,
      success: 'Rechazo registrado y horarios alternativos propuestos',
      failed: 'Error al procesar el rechazo. Intente nuevamente.',
      queuedAs: { title: 'Rechazar los horarios del ticket' },
    })
    if (!isDone(outcome)) return
    form.reset()
    onClose()
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Rechazar horarios"
      description="Propone hasta cuatro horarios en que sí puedes ir."
      submitText="Rechazar y proponer"
      look={{ variant: 'destructive' }}
      busy={form.busy}
      checksItself
      onSubmit={submit}
    >
      <Field label="Motivo del rechazo" required error={errors.motivo_rechazo}>
        <Textarea
          value={fields.motivo_rechazo}
          onChange={event => change({ motivo_rechazo: event.target.value })}
        />
      </Field>
      {rows.map((row, place) => (
        <div
          key={keys[place]}
          className="grid grid-cols-[1fr_1fr_auto] items-end gap-2 phone:grid-cols-[1fr_7rem_7rem_auto]"
        >
          <Field label={`Fecha ${place + 1}`} className="max-phone:-order-2 max-phone:col-span-2">
            <Input
              type="date"
              min={today()}
              value={row.fecha}
              onChange={event => setRow(place, { fecha: event.target.value })}
            />
          </Field>
          <Field label="Desde">
            <Input
              type="time"
              value={row.hora_inicio}
              onChange={event => setRow(place, { hora_inicio: event.target.value })}
            />
          </Field>
          <Field label="Hasta">
            <Input
              type="time"
              value={row.hora_fin}
              onChange={event => setRow(place, { hora_fin: event.target.value })}
            />
          </Field>
          {rows.length > 1 && (
            <Button
              variant="ghost"
              size="icon"
              aria-label={`Quitar el horario ${place + 1}`}
              className="max-phone:-order-1"
              onClick={() => change({ horarios_alternativos: rows.filter((_, index) => index !== place) })}
            >
              <X />
            </Button>
          )}
        </div>
      ))}
      {errors.horarios_alternativos && (
        <p role="alert" className="text-error-ink text-xs">
          {errors.horarios_alternativos}
        </p>
      )}
      {rows.length < MOST && (
        <Button
          variant="outline"
          className="self-start"
          onClick={() => change({ horarios_alternativos: [...rows, EMPTY] })}
        >
          <Plus /> Agregar horario
        </Button>
      )}
    </FormDialog>
  )
}
