/*
 * Lets a user set a text message to go out to one customer later, and shows what has been
 * scheduled for that conversation. The rows come from a lookup. The form posts a new message and
 * the rows delete pending ones, and both then reload that lookup instead of editing the rows here.
 * A half-written message lives in a kept-input store outside the components, under the chat's key,
 * and decides whether the dialog starts with the form or with the button. The form works with the
 * dialog's busy flag, while the rows have one of their own.
 */
import { Plus } from 'lucide-react'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { type Lookup, useLookup } from '@/lib/useLookup'
import { fieldMoment } from '@/messaging/inbox/snoozeTimes'
import { channelOf, chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { SCHEDULED_MESSAGE_STATES, type ScheduledMessage } from '@/messaging/model/scheduledMessages'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { ask } from '@/ui/ask'
import { Button, SubmitButton } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, Textarea } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { StatusBadge } from '@/ui/StatusBadge'
import { toast } from '@/ui/toast'

type Reply = { mensajes: ScheduledMessage[] }
type Props = { conversation: InboxConversation; onClose: () => void }

/**
 * The check for a draft compares with this very object by identity, so clearing has to store it
 * and not an equal copy.
 */
const NOTHING = { text: '', moment: '' }
const drafts = keptInput('programado', NOTHING)

/** What the server will send to this customer, and what became of it. */
export function ScheduledMessages({ conversation, onClose }: Props) {
  const key = chatKey(conversation)
  const list = useLookup<Reply>(
    route('whatsapp.chat-oficial.conversacion.mensajes-programados', { conversacion: conversation.id }),
  )
  // Only the first render's value counts: a draft left from earlier opens the form at once. After
  // that only the buttons and a successful save switch it.
  const [isWriting, setWriting] = useState(drafts.read(key) !== NOTHING)
  // Held here and not in the form because it also keeps the dialog open: a close request reaches
  // `onClose` only when nothing is being sent.
  const { busy, run } = useBusy<void>()
  // One of them may have gone out just now.
  const refresh = useEffectEvent(() => list.data && list.reload())
  // Runs on opening and whenever the conversation's last message time changes. `refresh` skips the
  // reload while no list has come yet, and being an effect event it sees the current `list`
  // without making it a dependency.
  useEffect(() => void refresh(), [conversation.ultimo_mensaje_at])

  return (
    <Dialog open onOpenChange={open => open || busy || onClose()} title="Mensajes programados">
      {isWriting ? (
        <ScheduleForm
          conversation={conversation}
          busy={busy}
          run={run}
          onCancel={() => setWriting(false)}
          onScheduled={() => {
            setWriting(false)
            // The new row isn't built here; it comes with the reloaded list.
            list.reload()
          }}
        />
      ) : (
        <Button onClick={() => setWriting(true)}>
          <Plus /> Programar mensaje
        </Button>
      )}
      <div className="mt-4">
        <Looked of={list}>{({ mensajes }) => <MessageRows messages={mensajes} list={list} />}</Looked>
      </div>
    </Dialog>
  )
}

type ScheduleFormProps = {
  conversation: InboxConversation
  busy: boolean
  run: (work: () => Promise<void>) => Promise<void>
  /**
   * Hides the form and leaves the draft in the store.
   */
  onCancel: () => void
  onScheduled: () => void
}

/**
 * Keeps no text of its own: both fields are read from the draft store, and each edit writes the
 * pair back, because a change to one must carry the other along.
 */
function ScheduleForm({ conversation, busy, run, onCancel, onScheduled }: ScheduleFormProps) {
  const key = chatKey(conversation)
  const { text, moment } = useKeptInput(drafts, key)
  // Taken once when the form appears, so the picker's lower limit doesn't move while the user
  // types. `submit` therefore compares with the clock again.
  const [earliest] = useState(() => fieldMoment(new Date()))
  // Written as "not before the expiry" so that a missing or unreadable expiry warns too: its time
  // is NaN, and every comparison with NaN is false. A moment equal to the expiry also counts as
  // past. This only shows a hint and doesn't stop the submit.
  const isPastWindow =
    channelOf(conversation) === 'whatsapp' &&
    moment !== '' &&
    !(new Date(moment).getTime() < Date.parse(conversation.ventana_expira ?? ''))

  const submit = (event: FormEvent) => {
    event.preventDefault()
    // The field's value has no time zone and is read as the browser's local time; `toISOString`
    // below turns it into UTC. At UTC-5, `2027-01-03T09:00` is sent as `2027-01-03T14:00:00.000Z`.
    const at = new Date(moment)
    // An invalid date has to stop here, since `toISOString` would throw on it. Text of nothing but
    // spaces is refused, but other text is sent untrimmed.
    if (!text.trim() || Number.isNaN(at.getTime())) return
    if (at.getTime() <= Date.now()) return void toast.error('La fecha debe ser posterior a la actual')
    void run(async () => {
      const outcome = await writeJson(
        'POST',
        route('whatsapp.chat-oficial.conversacion.programar-mensaje', { conversacion: conversation.id }),
        {
          canal: channelOf(conversation),
          tipo_mensaje: 'text',
          contenido: { body: text },
          programado_para: at.toISOString(),
        },
        { success: 'Mensaje programado', failed: 'Error al programar mensaje' },
      )
      // Any other outcome leaves the form open with its draft, so the user can try again without
      // retyping.
      if (outcome.kind !== 'recorded') return
      // Without this the sent text would still be a draft, and the next opening would start with
      // the form filled in.
      drafts.change(key, NOTHING)
      onScheduled()
    })
  }
  return (
    <form onSubmit={submit} className="flex flex-col gap-3 rounded-md border border-border p-3">
      <Field label="Mensaje">
        <Textarea
          maxLength={4096}
          disabled={busy}
          value={text}
          onChange={event => drafts.change(key, { text: event.target.value, moment })}
        />
      </Field>
      <Field
        label="Fecha y hora"
        hint={
          isPastWindow &&
          'A esa hora la ventana de 24 horas estará cerrada: solo se enviará si el cliente escribe antes.'
        }
      >
        <Input
          type="datetime-local"
          min={earliest}
          disabled={busy}
          value={moment}
          onChange={event => drafts.change(key, { text, moment: event.target.value })}
        />
      </Field>
      <div className="flex justify-end gap-2">
        <Button variant="outline" disabled={busy} onClick={onCancel}>
          Cancelar
        </Button>
        <SubmitButton busy={busy} busyText="Programando..." disabled={!text.trim() || !moment}>
          Programar
        </SubmitButton>
      </div>
    </form>
  )
}

/**
 * One busy flag serves all rows, so while one cancellation is under way the other cancel buttons
 * are disabled as well.
 */
function MessageRows({ messages, list }: { messages: ScheduledMessage[]; list: Lookup<Reply> }) {
  const { busy, run } = useBusy<void>()
  const cancel = ({ id }: ScheduledMessage) =>
    run(async () => {
      // Asked inside `run`, so the rows already count as busy while the question is open.
      const isMeant = await ask({
        title: '¿Cancelar este mensaje?',
        description: 'No se enviará al cliente.',
        confirmText: 'Cancelar mensaje',
        cancelText: 'Volver',
        variant: 'destructive',
      })
      if (!isMeant) return
      await writeJson('DELETE', `/whatsapp/mensaje-programado/${id}`, undefined, {
        success: 'Mensaje cancelado',
        failed: 'Error al cancelar el mensaje',
      })
      // Also after a refusal: it may have gone out meanwhile.
      list.reload()
    })
  // Has to stay below `useBusy`: hooks must run on every render, also when the list is empty.
  if (messages.length === 0) return <EmptyState title="No hay mensajes programados" />
  return (
    <ul className="divide-y divide-border">
      {messages.map(message => (
        <li key={message.id} className="py-3">
          <div className="flex flex-wrap items-center gap-2">
            <span className="font-medium tabular-nums">{formatDateTime(message.programado_para)}</span>
            <StatusBadge of={SCHEDULED_MESSAGE_STATES} value={message.estado} />
            {message.estado === 'pendiente' && (
              <Button
                variant="ghost"
                size="small"
                className="ml-auto"
                disabled={busy}
                onClick={() => void cancel(message)}
              >
                Cancelar
              </Button>
            )}
          </div>
          <p className="wrap-anywhere mt-1 whitespace-pre-line">{message.contenido.body}</p>
          {message.error && <p className="mt-1 text-error-ink text-xs">{message.error}</p>}
        </li>
      ))}
    </ul>
  )
}
