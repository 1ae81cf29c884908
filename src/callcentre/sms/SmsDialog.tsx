/*
 * Sends one SMS: the user picks an account and types a number and a message, and send posts them
 * to that account's route. The fields live in useWriteForm, and useBusy wraps each submit and
 * gives the dialog its busy flag. A message counts as sent only when the outcome is recorded and
 * the reply says success is true. Then the dialog closes, the fields are reset and onSent runs.
 * Other outcomes end in an error toast and leave the dialog and what was typed alone.
 */
import type { CentralSmsAccount } from '@/callcentre/model/channels'
import { fieldErrors } from '@/lib/fieldErrors'
import { FormDialog } from '@/shell/forms/FormDialog'
import { type CallOutcome, judgedCall } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { complaintOf, firstComplaint, whyNot } from '@/shell/forms/write'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

type SmsDialogProps = {
  open: boolean
  accounts: CentralSmsAccount[]
  onClose: () => void
  onSent: () => void
}

const FAILED = 'Error al enviar'
type Reply = { success?: boolean; error?: string; message?: string; errors?: unknown }

/** The refusal in the server's own words, where it gave any. */
function whatWasSaid(outcome: Exclude<CallOutcome<Reply>, { kind: 'recorded' }>): string {
  if (outcome.kind === 'signedOut') return whyNot(outcome)
  // Only a refused outcome is read for its data below; whatever else remains here gets the general
  // text.
  if (outcome.kind !== 'refused') return FAILED
  const { error, message, errors } = outcome.data
  // An empty string falls through too: error '' with message 'Sin saldo' gives 'Sin saldo'. Field
  // errors come last, and FAILED makes sure the toast has a text.
  return error || message || firstComplaint(fieldErrors(errors)) || FAILED
}

/** What was typed stays when it is closed. A message whose answer got lost is the same one when it is sent again. */
export function SmsDialog({ open, accounts, onClose, onSent }: SmsDialogProps) {
  const { fields, filling, change, reset } = useWriteForm(
    { accountId: '', to: '', body: '' },
    { isShown: open },
  )
  const { busy, run } = useBusy<void>()
  const send = async () => {
    const { accountId, to, body } = fields
    // One toast covers all three fields, and no request goes out. The account is needed before the
    // next line, since its id is part of the route.
    if (!accountId || !to || !body) return void appToast.error('Selecciona cuenta, número y mensaje')
    const url = route('admin.central.api.sms.send', { accountId })
    const outcome = await judgedCall<Reply>('POST', url, {
      body: { to, body },
      filling,
    })
    // Recorded is not enough by itself: a reply with success false, or without data, goes on to
    // the toasts below.
    if (outcome.kind === 'recorded' && outcome.data?.success === true) {
      appToast.success('SMS enviado correctamente')
      onClose()
      reset()
      onSent()
      return
    }
    // The order matters: an unanswered call has its own complaint to show, and an offline browser
    // explains a failure better than the reply does. A recorded outcome gets FAILED here because
    // whatWasSaid does not take that kind.
    if (outcome.kind === 'unanswered') appToast.error('Error de conexión', complaintOf(outcome))
    else if (!navigator.onLine) appToast.error('Error de conexión')
    else appToast.error(outcome.kind === 'recorded' ? FAILED : whatWasSaid(outcome))
  }
  return (
    <FormDialog
      open={open}
      onClose={onClose}
      title="Enviar SMS"
      description="Envía un mensaje SMS a un número de teléfono"
      submitText="Enviar"
      busyText="Enviando..."
      busy={busy}
      checksItself
      onSubmit={() => void run(send)}
    >
      <Field label="Cuenta SMS">
        <NativeSelect
          placeholder="Seleccionar cuenta..."
          options={accounts.map(({ id, name, phone }) => ({
            value: id,
            label: name || phone || `Cuenta #${id}`,
          }))}
          value={fields.accountId}
          onChange={event => change({ accountId: event.target.value })}
        />
      </Field>
      <Field label="Número destino">
        <Input
          inputMode="tel"
          placeholder="+56912345678"
          value={fields.to}
          onChange={event => change({ to: event.target.value })}
        />
      </Field>
      <Field label="Mensaje">
        <Textarea
          rows={4}
          placeholder="Escribe tu mensaje..."
          value={fields.body}
          onChange={event => change({ body: event.target.value })}
        />
      </Field>
    </FormDialog>
  )
}
