/*
 * Lists a conversation's scheduled messages in a popover and lets the user add or cancel them. The
 * outer component owns the popover, the list, the draft and the busy state of sending; the form
 * edits that draft through callbacks, and the entries cancel through the list's own routes.
 * Neither adding nor cancelling changes the list locally: both reload it, so what is shown comes
 * from the server. The list is first asked for when the popover opens.
 */
import { CalendarClock, Check, CircleAlert, Clock, Plus, X } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { type Lookup, useLookup } from '@/lib/useLookup'
import { fieldMoment } from '@/messaging/inbox/snoozeTimes'
import type { GatewayConversation, GatewayScheduledMessage } from '@/messaging/model/gateway'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { CountBadge } from '@/ui/Badge'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { Popover } from '@/ui/Popover'
import { StatusBadge } from '@/ui/StatusBadge'
import { toast } from '@/ui/toast'
import { defineVocabulary, type Term } from '@/ui/vocabulary'

type Reply = { mensajes_programados: GatewayScheduledMessage[] }
/**
 * Both are raw input values; moment is local time without a zone and becomes a Date only on
 * submit.
 */
type Written = { text: string; moment: string }

const NOTHING: Written = { text: '', moment: '' }
const MINUTE = 60_000
/**
 * Gives a time counted from now in the form a date field takes: 180 minutes add 10,800,000 ms to
 * the clock.
 */
const inMinutes = (minutes: number) => fieldMoment(new Date(Date.now() + minutes * MINUTE))

/** What the server will send to this merchant, and what became of it. Mount anew for another conversation. */
export function ScheduledMessages({ conversacion }: { conversacion: GatewayConversation }) {
  const address = `/textmebot/conversaciones/${conversacion.id}`
  const [isOpen, setOpen] = useState(false)
  const [wasOpened, setWasOpened] = useState(false)
  const [isWriting, setWriting] = useState(false)
  // Lives here and not in the form, so closing the popover hides the form but keeps the draft. The
  // link in the empty list reopens it with that draft, while "Nuevo" starts blank.
  const [written, setWritten] = useState(NOTHING)
  // Held above the form because the popover must know of a running write too: turn refuses to open
  // or close during it.
  const sending = useBusy<void>()
  const list = useLookup<Reply>(wasOpened ? `${address}/mensajes-programados` : null)
  // Undefined before the first answer, and 0 once a list without pending messages has arrived.
  const pending = list.data?.mensajes_programados.filter(({ estado }) => estado === 'pendiente').length

  const turn = (open: boolean) => {
    // What is on its way may come back.
    if (sending.busy) return
    // The popover is controlled, so returning before this line keeps it as it was.
    setOpen(open)
    if (!open) return setWriting(false)
    // One of them may have gone out since.
    if (wasOpened) list.reload()
    // On the first opening this alone starts the lookup, by giving it an address; wasOpened is
    // still false above, so no reload is asked for as well.
    setWasOpened(true)
  }
  const write = (start: Written) => {
    setWritten(start)
    setWriting(true)
  }
  return (
    <Popover
      open={isOpen}
      onOpenChange={turn}
      className="flex max-h-[min(500px,80dvh)] w-80 flex-col"
      trigger={
        <Button
          variant="ghost"
          size="icon"
          aria-label="Programar"
          title="Mensajes programados"
          className="relative @3xl:w-auto! @3xl:px-3!"
        >
          <CalendarClock />
          <span className="hidden @3xl:inline">Programar</span>
          <CountBadge count={pending} className="absolute top-0 right-0" />
        </Button>
      }
    >
      <header className="flex items-center justify-between gap-2 border-border border-b py-1.5 pr-2 pl-3">
        <h4 className="font-semibold">Mensajes programados</h4>
        <Button variant="ghost" size="small" onClick={() => write(NOTHING)}>
          <Plus /> Nuevo
        </Button>
      </header>
      <div className="min-h-0 overflow-y-auto overscroll-contain">
        {isWriting && (
          <ScheduleForm
            address={`${address}/programar-mensaje`}
            written={written}
            sending={sending}
            onChange={setWritten}
            onEnd={isScheduled => {
              // Runs for both endings, scheduled and cancelled, and discards the draft in each.
              // Only a scheduled message changes what the server holds, so cancelling the form
              // asks for nothing.
              setWritten(NOTHING)
              setWriting(false)
              if (isScheduled) list.reload()
            }}
          />
        )}
        <Looked of={list}>
          {({ mensajes_programados: messages }) =>
            messages.length > 0 ? (
              <Entries messages={messages} list={list} />
            ) : (
              !isWriting && (
                <p className="px-3 py-6 text-center text-muted-foreground">
                  Sin mensajes programados
                  <button
                    type="button"
                    onClick={() => write(written)}
                    className="mx-auto mt-1 block text-primary-ink hover:underline"
                  >
                    Programar uno ahora
                  </button>
                </p>
              )
            )
          }
        </Looked>
      </div>
    </Popover>
  )
}

type ScheduleFormProps = {
  address: string
  written: Written
  sending: ReturnType<typeof useBusy<void>>
  onChange: (written: Written) => void
  onEnd: (isScheduled: boolean) => void
}

/**
 * Keeps no copy of the text or moment: each edit hands the parent a whole new draft, with the
 * other half carried over unchanged.
 */
function ScheduleForm({ address, written, sending: { busy, run }, onChange, onEnd }: ScheduleFormProps) {
  const { text, moment } = written
  // Fixed when the form mounts, so the minimum doesn't shift with each keystroke. It only guides
  // the picker; a time two minutes ahead still passes the check in submit.
  const [earliest] = useState(() => inMinutes(5))
  const submit = (event: FormEvent) => {
    event.preventDefault()
    const at = new Date(moment)
    // An empty or unreadable moment gives an invalid Date, whose time is NaN. It must stop here,
    // since toISOString would throw on it.
    if (!text.trim() || Number.isNaN(at.getTime())) return
    // The form is noValidate, so the browser doesn't enforce min and the past has to be ruled out
    // here. The clock is read at submit, because a moment chosen earlier may have passed by now.
    if (at.getTime() <= Date.now()) return void toast.error('La fecha debe ser posterior a la actual')
    void run(async () => {
      // The local time is sent as UTC: 14:00 in a browser at UTC-3 goes out as 17:00Z. The text is
      // sent as typed; trimming serves only the emptiness check.
      const outcome = await writeJson(
        'POST',
        address,
        { tipo_mensaje: 'text', contenido: { body: text }, programado_para: at.toISOString() },
        { failed: 'Error al programar mensaje', timeout: 30_000 },
      )
      // Otherwise the form stays open with its draft, ready for another try.
      if (outcome.kind === 'recorded') onEnd(true)
    })
  }
  // Inputs and buttons are disabled while sending, so the draft on screen stays the one that was
  // posted. The shortcuts replace only the moment: "+3h" keeps the text and sets the time to 180
  // minutes from the click.
  return (
    <form noValidate onSubmit={submit} className="flex flex-col gap-2 border-border border-b p-3">
      <Textarea
        rows={2}
        maxLength={4096}
        required
        aria-label="Mensaje programado"
        placeholder="Escribe el mensaje..."
        disabled={busy}
        value={text}
        onChange={event => onChange({ text: event.target.value, moment })}
      />
      <Field label="Fecha y hora">
        <Input
          type="datetime-local"
          required
          min={earliest}
          disabled={busy}
          value={moment}
          onChange={event => onChange({ text, moment: event.target.value })}
        />
      </Field>
      <div className="flex gap-1.5">
        {[1, 3, 24].map(hours => (
          <Button
            key={hours}
            variant="outline"
            size="small"
            disabled={busy}
            onClick={() => onChange({ text, moment: inMinutes(hours * 60) })}
          >
            +{hours}h
          </Button>
        ))}
      </div>
      <div className="flex justify-end gap-2">
        <Button variant="outline" disabled={busy} onClick={() => onEnd(false)}>
          Cancelar
        </Button>
        <SubmitButton busy={busy} busyText="Programando..." disabled={!text.trim() || !moment}>
          Programar
        </SubmitButton>
      </div>
    </form>
  )
}

const PENDING: Term = { label: 'Pendiente', tone: 'warning', icon: <Clock /> }
const STATES = defineVocabulary(
  {
    pendiente: PENDING,
    enviado: { label: 'Enviado', tone: 'success', icon: <Check /> },
    fallido: { label: 'Fallido', tone: 'error', icon: <CircleAlert /> },
    cancelado: { label: 'Cancelado', tone: 'neutral', icon: <X /> },
  },
  PENDING,
)

type EntriesProps = { messages: GatewayScheduledMessage[]; list: Lookup<Reply> }

/**
 * One busy state serves the whole list, so cancelling one message disables the cancel buttons of
 * the others until it ends.
 */
function Entries({ messages, list }: EntriesProps) {
  const { busy, run } = useBusy<void>()
  const cancel = (id: number) =>
    run(async () => {
      // The outcome isn't read: the entry keeps its state until the reload brings the server's
      // answer.
      await writeJson('DELETE', `/whatsapp/mensaje-programado/${id}`, undefined, {
        failed: 'Error al cancelar mensaje',
      })
      // Also after a refusal: it may have gone out meanwhile.
      list.reload()
    })
  return (
    <ul className="divide-y divide-border">
      {messages.map(message => {
        // Anything but a text message is shown by its template name, or "N/A" when that is missing
        // or empty.
        const { id, tipo_mensaje, contenido, estado, error_detalle, user } = message
        const text =
          tipo_mensaje === 'text' ? contenido?.body : `📋 Template: ${contenido?.template_name || 'N/A'}`
        // Only a pending message can be cancelled, and an error detail appears only on a failed
        // one. The detail is cut to one line, with its full text in the title.
        return (
          <li key={id} className="flex gap-2 px-3 py-2.5">
            <div className="min-w-0 flex-1">
              <p className="wrap-anywhere line-clamp-2">{text}</p>
              <p className="mt-1 flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
                <StatusBadge of={STATES} value={estado} />
                <span className="tabular-nums">{message.programado_para_formatted}</span>
                {user?.nombre && <span>por {user.nombre}</span>}
              </p>
              {estado === 'fallido' && error_detalle && (
                <p className="truncate text-error-ink text-xs" title={error_detalle}>
                  {error_detalle}
                </p>
              )}
            </div>
            {estado === 'pendiente' && (
              <Button
                variant="ghost"
                size="icon"
                aria-label="Cancelar mensaje"
                title="Cancelar mensaje"
                disabled={busy}
                onClick={() => void cancel(id)}
              >
                <X />
              </Button>
            )}
          </li>
        )
      })}
    </ul>
  )
}
