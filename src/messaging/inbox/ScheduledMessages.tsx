/*
 * Lists the messages a server is to send in a conversation, with a form to add one and a button to
 * cancel one. The caller makes the lookup and passes it in; a recorded message, a cancellation and
 * a timer all call its reload rather than change the data here. What is typed lives in a store of
 * drafts under the conversation's line, not in the form, and is reset when the message is recorded
 * or given up.
 */
import { Plus, X } from 'lucide-react'
import { type FormEvent, useEffect, useEffectEvent, useState } from 'react'
import { formatDateTime } from '@/lib/format'
import { type Lookup, useLookup } from '@/lib/useLookup'
import { fieldMoment } from '@/messaging/inbox/snoozeTimes'
import { SCHEDULED_MESSAGE_STATES, type ScheduledMessage } from '@/messaging/model/scheduledMessages'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Button, SubmitButton } from '@/ui/Button'
import { Field, Input, Textarea } from '@/ui/Field'
import { Looked } from '@/ui/Looked'
import { StatusBadge } from '@/ui/StatusBadge'
import { toast } from '@/ui/toast'

/**
 * The list may come under either name. mensajes wins where both are there, and neither gives an
 * empty list.
 */
type Reply = { mensajes?: ScheduledMessage[]; mensajes_programados?: ScheduledMessage[] }
export const scheduledIn = ({ mensajes, mensajes_programados }: Reply) =>
  mensajes ?? mensajes_programados ?? []

export type Schedule = Lookup<Reply>
/** What the server will send in a conversation, by the address that lists it. */
export const useSchedule = (address: string | null): Schedule => useLookup<Reply>(address)

/**
 * Compared by identity further down to tell whether a draft exists, so resets must use this very
 * object: a new one with the same empty fields isn't equal to it.
 */
const NOTHING = { text: '', moment: '' }
/** What is half written waits with its conversation. */
const drafts = keptInput('programado', NOTHING)

const MINUTE = 60_000
const inMinutes = (minutes: number) => fieldMoment(new Date(Date.now() + minutes * MINUTE))

/** The server needs a moment for what is due. */
const SOON = 5000
const HOUR = 60 * MINUTE

/** Looks again once the next one was due, until the server says what became of it. */
function useOutcomes({ data, loading, reload }: Schedule) {
  // Before the first answer data is missing, which counts as nothing waiting.
  const waiting = scheduledIn(data ?? {}).filter(({ estado }) => estado === 'pendiente')
  // With nothing waiting this is Infinity, and a date that can't be parsed makes it NaN. Neither
  // is finite, so the effect sets no timer.
  const next = Math.min(...waiting.map(({ programado_para }) => Date.parse(programado_para)))
  // Reaches the newest reload without being a dependency, so a new function on some render doesn't
  // restart the timer.
  const look = useEffectEvent(reload)
  // loading is a dependency because a reload may bring back the same next moment: the change of
  // loading then sets the timer anew, and an overdue message is asked about again until it is no
  // longer pending.
  useEffect(() => {
    if (loading || !Number.isFinite(next)) return
    // Due in 10 minutes waits 605 seconds, already overdue waits 5, and due in 3 hours waits one
    // hour, looks, and counts again. The cap also stays below the longest delay setTimeout can
    // hold, about 24 days, past which it would fire at once.
    const timer = setTimeout(() => look(), Math.min(Math.max(next - Date.now(), 0) + SOON, HOUR))
    return () => clearTimeout(timer)
  }, [loading, next])
}

type ScheduledMessagesProps = {
  schedule: Schedule
  /** Where nothing above it says what stands here. */
  title?: string
  /** The conversation, by the name under which its drafts wait. */
  line: string
  /** Takes a new one, with what it needs besides text and time. */
  address: string
  /**
   * Spread first into what is sent, so the form's own fields win over equal names.
   */
  body?: Record<string, unknown>
  /** What somebody should know about a moment before he chooses it. */
  hintFor?: (moment: Date) => string | undefined
}

/** What the server will send in a conversation, what became of it, and the form for another one. */
export function ScheduledMessages({ schedule, title, ...form }: ScheduledMessagesProps) {
  // A waiting draft opens the form at once. Only the first render uses this value, so a later
  // change of line neither opens nor closes the form.
  const [isWriting, setWriting] = useState(drafts.read(form.line) !== NOTHING)
  const begin = () => setWriting(true)
  useOutcomes(schedule)
  return (
    <>
      <header className="flex min-h-control items-center gap-2 empty:hidden">
        {title && <h4 className="flex-1 font-semibold">{title}</h4>}
        {!isWriting && (
          <Button variant="outline" size="small" onClick={begin}>
            <Plus /> Nuevo
          </Button>
        )}
      </header>
      {isWriting && (
        <ScheduleForm
          {...form}
          onEnd={isScheduled => {
            setWriting(false)
            // Giving up leaves the server's list as it was, so only a recorded message needs a new
            // look.
            if (isScheduled) schedule.reload()
          }}
        />
      )}
      <Looked of={schedule}>
        {reply => {
          const messages = scheduledIn(reply)
          if (messages.length > 0) return <Entries messages={messages} schedule={schedule} />
          return (
            <div className="flex flex-col items-center py-6 text-muted-foreground">
              Sin mensajes programados
              {!isWriting && (
                <button
                  type="button"
                  className="font-medium text-primary-ink hover:underline"
                  onClick={begin}
                >
                  Programar uno ahora
                </button>
              )}
            </div>
          )
        }}
      </Looked>
    </>
  )
}

type ScheduleFormProps = Omit<ScheduledMessagesProps, 'schedule'> & { onEnd: (isScheduled: boolean) => void }

function ScheduleForm({ line, address, body, hintFor, onEnd }: ScheduleFormProps) {
  const { text, moment } = useKeptInput(drafts, line)
  // Fixed when the form appears, so the field's minimum doesn't move while somebody types. The
  // form is noValidate, so the browser doesn't enforce it on submit, where the moment must merely
  // lie after now.
  const [earliest] = useState(() => inMinutes(5))
  const { busy, run } = useBusy<void>()
  // Writes both fields with the changes last, so that changing one keeps the other.
  const change = (changes: Partial<typeof NOTHING>) => drafts.change(line, { text, moment, ...changes })
  const submit = (event: FormEvent) => {
    event.preventDefault()
    // The field's text names no time zone, so it is read as local time and later sent as UTC: at
    // UTC-5, 09:00 goes out as 14:00Z. An empty field gives an invalid date, which the next line
    // stops.
    const at = new Date(moment)
    if (!text.trim() || Number.isNaN(at.getTime())) return
    // Checked at the moment of sending, because a kept draft may hold a time that has passed since
    // it was chosen.
    if (at.getTime() <= Date.now()) return void toast.error('La fecha debe ser posterior a la actual')
    void run(async () => {
      const outcome = await writeJson(
        'POST',
        address,
        { ...body, tipo_mensaje: 'text', contenido: { body: text }, programado_para: at.toISOString() },
        {
          success: 'Mensaje programado',
          failed: 'Error al programar mensaje',
          timeout: 30_000,
          filling: drafts.filling(line),
        },
      )
      // After any other outcome the draft and the form stay, so nothing has to be typed again.
      if (outcome.kind !== 'recorded') return
      // Without this the sent text would wait as a draft and open the form again on the next
      // mount.
      drafts.change(line, NOTHING)
      onEnd(true)
    })
  }
  return (
    <form noValidate onSubmit={submit} className="flex flex-col gap-2 rounded-md border border-border p-3">
      <Field label="Mensaje">
        <Textarea
          rows={2}
          maxLength={4096}
          placeholder="Escribe el mensaje..."
          disabled={busy}
          value={text}
          onChange={event => change({ text: event.target.value })}
        />
      </Field>
      <Field label="Fecha y hora" hint={moment && hintFor?.(new Date(moment))}>
        <Input
          type="datetime-local"
          min={earliest}
          disabled={busy}
          value={moment}
          onChange={event => change({ moment: event.target.value })}
        />
      </Field>
      <div className="flex gap-1.5">
        {[1, 3, 24].map(hours => (
          <Button
            key={hours}
            variant="outline"
            size="small"
            disabled={busy}
            onClick={() => change({ moment: inMinutes(hours * 60) })}
          >
            +{hours}h
          </Button>
        ))}
      </div>
      <div className="flex justify-end gap-2">
        <Button
          variant="outline"
          disabled={busy}
          onClick={() => {
            // Cancelling discards the draft, whereas merely leaving the conversation keeps it.
            drafts.change(line, NOTHING)
            onEnd(false)
          }}
        >
          Cancelar
        </Button>
        <SubmitButton busy={busy} busyText="Programando..." disabled={!text.trim() || !moment}>
          Programar
        </SubmitButton>
      </div>
    </form>
  )
}

function Entries({ messages, schedule }: { messages: ScheduledMessage[]; schedule: Schedule }) {
  // One flag serves the whole list, so while one message is being cancelled the buttons of the
  // others are disabled too.
  const { busy, run } = useBusy<void>()
  const cancel = (id: number) =>
    run(async () => {
      await writeJson('DELETE', `/whatsapp/mensaje-programado/${id}`, undefined, {
        success: 'Mensaje cancelado',
        failed: 'Error al cancelar mensaje',
      })
      // Also after a refusal: it may have gone out meanwhile.
      schedule.reload()
    })
  return (
    <ul className="divide-y divide-border">
      {messages.map(message => {
        const { id, tipo_mensaje, contenido, estado, user } = message
        // error goes before error_detalle, and the reason is shown only where the state is
        // 'fallido'.
        const reason = message.error ?? message.error_detalle
        return (
          <li key={id} className="flex gap-2 py-2.5">
            <div className="min-w-0 flex-1">
              <p id={`programado${id}`} className="wrap-anywhere whitespace-pre-line">
                {tipo_mensaje === 'text'
                  ? contenido?.body
                  : `📋 Template: ${contenido?.template_name || 'N/A'}`}
              </p>
              <p className="mt-1 flex flex-wrap items-center gap-1.5 text-muted-foreground text-xs">
                <StatusBadge of={SCHEDULED_MESSAGE_STATES} value={estado} />
                <span className="tabular-nums">{formatDateTime(message.programado_para)}</span>
                {user?.nombre && <span>por {user.nombre}</span>}
              </p>
              {estado === 'fallido' && reason && <p className="text-error-ink text-xs">{reason}</p>}
            </div>
            {estado === 'pendiente' && (
              <Button
                variant="ghost"
                size="icon"
                aria-label="Cancelar mensaje"
                aria-describedby={`programado${id}`}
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
