/*
 * Shows one ticket to its customer: what was asked, the resolution, the conversation, and the
 * means to reply, reopen or rate. The ticket comes from the server as a prop and is asked for anew
 * every half minute, so replies and changes of state appear without a reload. ReplyForm, Reopen
 * and Rating each send their own request and keep their own state, which a poll leaves alone.
 * Whether the ticket is closed decides which of them can be seen.
 */
import type { ReloadOptions } from '@inertiajs/core'
import { Head, Link, usePoll } from '@inertiajs/react'
import clsx from 'clsx'
import { ChevronLeft, Star } from 'lucide-react'
import { useState } from 'react'
import { FilesField } from '@/shell/files/FilesField'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { write } from '@/shell/forms/write'
import { useWayBack } from '@/shell/lists/listAsLeft'
import { SoporteClienteLayout } from '@/shell/portal/SoporteClienteLayout'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'
import { type CustomerTicket, isClosed } from '@/support/model/ticket'
import { useVoiceNote, VoiceNoteRecorder } from '@/support/portal/tickets/VoiceNoteRecorder'
import { TicketFiles } from '@/support/TicketFiles'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Textarea } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

/** An agent may answer while the customer waits here. What fails is asked for again by itself. */
const NEWS: ReloadOptions = {
  only: ['ticket'],
  preserveErrors: true,
  // Returning false calls the visit off, so a turn that falls while the browser is offline sends
  // nothing.
  onBefore: () => navigator.onLine,
  // Returning false keeps Inertia from laying its own error view over the page. The ticket stays
  // as it was until a later turn succeeds.
  onHttpException: () => false,
}
const NEWS_EVERY_MS = 30_000

/**
 * Only the ticket prop is renewed by the poll, so everything drawn here has to be derived from it
 * and not copied into state, or it would go stale.
 */
export default function TicketView({ ticket }: { ticket: CustomerTicket }) {
  // This id is the ticket's. In the list of replies the same name stands for the reply's own id,
  // so the two must not be mixed up when code is moved.
  const { id, numero_ticket, asunto, respuestas } = ticket
  const wayBack = useWayBack()
  usePoll(NEWS_EVERY_MS, NEWS)
  // Rating and ReplyForm are keyed by the ticket's id: another ticket starts them afresh, while a
  // poll that brings the same ticket keeps the typed text and the aimed stars. A closed ticket can
  // show Reopen and ReplyForm together, when an unsent reply is waiting for the ticket to be open
  // again.
  return (
    <div className="mx-auto flex w-full max-w-3xl flex-col gap-4">
      <Head title={`Ticket #${numero_ticket} - Portal de Clientes`} />
      <Link
        href={wayBack(route('soporte.cliente.tickets.index'))}
        className="flex items-center gap-1 self-start text-muted-foreground hover:text-foreground max-phone:min-h-11"
      >
        <ChevronLeft className="size-4" aria-hidden />
        Volver a Mis Tickets
      </Link>
      <section className="card flex flex-col gap-3 p-4">
        <p className="flex flex-wrap items-center gap-2">
          <span className="font-semibold text-primary-ink">#{numero_ticket}</span>
          <TintedStatusBadge {...ticket.estado_badge} />
        </p>
        <h1 className="wrap-anywhere font-semibold text-lg">{asunto}</h1>
        <p className="wrap-anywhere whitespace-pre-line">{ticket.descripcion}</p>
        <TicketFiles files={ticket.archivos} />
        <p className="text-muted-foreground text-xs">
          Creado: {ticket.created_at} · Actualizado: {ticket.updated_at}
        </p>
      </section>
      {isClosed(ticket) && ticket.resolucion && (
        <Card title="Resolución">
          <p className="wrap-anywhere whitespace-pre-line">{ticket.resolucion}</p>
        </Card>
      )}
      {['resuelto', 'cerrado'].includes(ticket.estado) && <Rating key={id} ticket={ticket} />}
      <Card title="Conversación" className="overflow-hidden rounded-b-[inherit] p-0!">
        {respuestas.length === 0 ? (
          <p className="py-8 text-center text-muted-foreground">Todavía no hay respuestas.</p>
        ) : (
          <ol className="divide-y divide-border">
            {respuestas.map(({ id, mensaje, autor_tipo, autor_nombre, created_at, archivos }) => (
              <li
                key={id}
                className={clsx('flex flex-col gap-2 p-4', autor_tipo === 'cliente' && 'bg-primary-soft')}
              >
                <p className="flex flex-wrap items-baseline gap-x-2">
                  <span className="font-medium">{autor_nombre}</span>
                  <span className="text-muted-foreground text-xs">{created_at}</span>
                </p>
                <p className="wrap-anywhere whitespace-pre-line">{mensaje}</p>
                <TicketFiles files={archivos} />
              </li>
            ))}
          </ol>
        )}
      </Card>
      {isClosed(ticket) && <Reopen ticketId={id} />}
      <ReplyForm key={id} ticket={ticket} />
    </div>
  )
}
TicketView.layout = SoporteClienteLayout

/**
 * Text and files live in the form, the voice note in its own hook, and the two meet only in send.
 * All hooks run before the early return, as React needs the same hooks in the same order on each
 * render.
 */
function ReplyForm({ ticket }: { ticket: CustomerTicket }) {
  const { id, numero_ticket } = ticket
  const form = useWriteForm<{ mensaje: string; archivos: File[] }>({ mensaje: '', archivos: [] })
  // The ticket's id names the place where the note is kept, so a recording made for one ticket
  // doesn't turn up in the reply to another.
  const voice = useVoiceNote(String(id))
  const { fields, errors, change } = form
  // From the press on: a second one while the recording ends would leave without it.
  const { busy, run } = useBusy<WriteOutcome>()
  // Closed while somebody wrote or spoke: what isn't sent stays until the ticket is open again.
  if (isClosed(ticket) && !form.changed && voice.state === 'idle' && !voice.note) return null
  // The recording is ended first, since its file doesn't exist before that, and then the reply
  // goes out with text, files and note together. Both steps run inside run, so busy covers the
  // wait for the recording as well. Without a note the audio field is left out altogether rather
  // than sent as null.
  const send = async () => {
    const outcome = await run(async () => {
      const audio = await voice.take()
      return form.send('POST', route('soporte.cliente.tickets.responder', id), {
        data: { mensaje: fields.mensaje, archivos: fields.archivos, ...(audio && { audio }) },
        queuedAs: {
          title: `Respuesta al ticket #${numero_ticket}`,
          href: route('soporte.cliente.tickets.show', id),
        },
      })
    })
    // Any outcome that doesn't count as done leaves text, files and note in place for another try.
    if (!isDone(outcome)) return
    form.reset()
    // The form's reset doesn't reach the note, which is kept under its place. Left there, it would
    // go out again with the next reply.
    voice.discard()
  }
  return (
    <Card title="Responder">
      <form
        className="flex flex-col gap-3"
        onSubmit={event => {
          event.preventDefault()
          // Holds for a submit however it is set off, not just for a press of the button.
          if (!busy) void send()
        }}
      >
        {isClosed(ticket) && (
          <p className="text-warning-ink">
            El ticket se cerró antes de recibir tu respuesta. Reábrelo para enviarla.
          </p>
        )}
        <Field label={<span className="sr-only">Respuesta</span>} error={errors.mensaje}>
          <Textarea
            rows={4}
            placeholder="Escribe tu respuesta..."
            readOnly={busy}
            value={fields.mensaje}
            onChange={event => change({ mensaje: event.target.value })}
          />
        </Field>
        <VoiceNoteRecorder voice={voice} disabled={busy} />
        <FilesField
          label="Archivos"
          maxMB={20}
          most={10}
          disabled={busy}
          files={fields.archivos}
          error={errors.archivos}
          onChange={archivos => change({ archivos })}
        />
        <SubmitButton
          busy={busy}
          busyText="Enviando..."
          disabled={isClosed(ticket)}
          className="self-end max-phone:w-full"
        >
          Enviar Respuesta
        </SubmitButton>
      </form>
    </Card>
  )
}

/**
 * Asks the server to reopen the ticket and changes nothing here by itself. The section goes away
 * once a ticket arrives that isClosed no longer takes for closed, be it with a poll or otherwise.
 */
function Reopen({ ticketId }: { ticketId: number }) {
  const { busy, run } = useBusy()
  return (
    <section className="card flex flex-wrap items-center justify-between gap-3 p-4">
      <p>Este ticket está cerrado. ¿El problema sigue?</p>
      <Button
        variant="outline"
        disabled={busy}
        onClick={() =>
          void run(() =>
            write(
              'POST',
              route('soporte.cliente.tickets.reabrir', ticketId),
              {},
              {
                queuedAs: { title: 'Reabrir ticket', href: route('soporte.cliente.tickets.show', ticketId) },
              },
            ),
          )
        }
      >
        {busy ? 'Reabriendo...' : 'Reabrir'}
      </Button>
    </section>
  )
}

/**
 * Lets the customer rate the service once: as soon as a rating is known, all five stars are
 * disabled.
 */
function Rating({ ticket: { id, calificacion } }: { ticket: CustomerTicket }) {
  const { busy, run } = useBusy()
  // The star under the mouse, from 1 to 5, or 0 when there is none. Leaving the row sets it back
  // to 0.
  const [aimed, setAimed] = useState(0)
  // Without a connection the ticket doesn't know of it yet.
  const [sent, setSent] = useState<number | null>(null)
  // What the server has on record comes first, and the rating sent from here fills in until the
  // ticket brings it. With calificacion null and sent 4, given is 4; with neither it is null,
  // which means not rated yet.
  const given = calificacion ?? sent
  // Each star up to this number is filled. Before a rating, aiming at the third fills 1 to 3;
  // after a rating of 2, it stays at 2 wherever the mouse goes.
  const filled = given ?? aimed
  const rate = (stars: number) =>
    void run(async () => {
      const outcome = await write(
        'POST',
        route('soporte.cliente.tickets.calificar', id),
        { calificacion: stars },
        {
          queuedAs: { title: 'Calificación', href: route('soporte.cliente.tickets.show', id) },
        },
      )
      // Set only once the write counts as done, so after a failed one the stars can be pressed
      // again.
      if (isDone(outcome)) setSent(stars)
    })
  // Filled stars run up to the rating, but aria-pressed is true for the given star alone, so a
  // screen reader hears one choice and not several.
  return (
    <section className="card flex flex-wrap items-center justify-between gap-3 p-4">
      <p className="font-medium">{given ? 'Tu calificación' : '¿Cómo fue nuestra atención?'}</p>
      <fieldset className="flex" onMouseLeave={() => setAimed(0)}>
        <legend className="sr-only">Calificación</legend>
        <Settling>
          {[1, 2, 3, 4, 5].map(star => (
            <button
              key={star}
              type="button"
              aria-label={`${star} de 5 estrellas`}
              aria-pressed={given === star}
              disabled={busy || given !== null}
              onMouseEnter={() => setAimed(star)}
              onClick={() => rate(star)}
              className="rounded-sm p-1.5"
            >
              <Star
                aria-hidden
                className={clsx('size-7', star <= filled ? 'fill-warning text-warning' : 'text-input')}
              />
            </button>
          ))}
        </Settling>
      </fieldset>
    </section>
  )
}
