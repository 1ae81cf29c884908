/*
 * Shows the replies to a ticket and, for those who may answer, the form that writes a new one.
 * Replies come in as props, and the form keeps only the draft: text, internal flag and files. A
 * draft outlives changes from outside: if the ticket is closed or deleted, or somebody else
 * replies, the form stays and says so instead of vanishing. Sending goes through the `inOrder`
 * queue handed in by the parent, so an answer waits its turn among the other writes given to that
 * queue.
 */
import clsx from 'clsx'
import { Paperclip, X } from 'lucide-react'
import { useState } from 'react'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import type { useInOrder } from '@/shell/forms/useInOrder'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import {
  isClosed,
  type SupportTicket,
  type SupportTicketFile,
  type SupportTicketReply,
} from '@/support/model/ticket'
import { TicketFiles } from '@/support/TicketFiles'
import { Badge } from '@/ui/Badge'
import { SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Textarea } from '@/ui/Field'

type TicketConversacionProps = {
  /**
   * The id addresses the request, the number names the queued answer, and the state tells whether
   * the ticket still takes answers.
   */
  ticket: Pick<SupportTicket, 'id' | 'estado' | 'numero_ticket'>
  respuestas: SupportTicketReply[]
  /**
   * Must be the queue the parent uses for its own writes. A separate one here would let an answer
   * overtake a change of state or agent that was made before it.
   */
  inOrder: ReturnType<typeof useInOrder>
  /**
   * Stays true when the ticket is deleted. Turning it off would unmount the form and lose the
   * draft, which is why `isGone` is passed separately.
   */
  mayAnswer: boolean
  /** A colleague deleted the ticket. */
  isGone: boolean
  /**
   * Left out when the user may not remove files. It is handed on unchanged to the file list of
   * each reply.
   */
  onRemoveFile?: (file: SupportTicketFile) => void
}

export function TicketConversacion({
  ticket,
  respuestas,
  inOrder,
  mayAnswer,
  isGone,
  onRemoveFile,
}: TicketConversacionProps) {
  return (
    <>
      <Card title="Conversación" scrolls className="max-h-96 p-0!">
        {respuestas.length === 0 ? (
          <p className="py-8 text-center text-muted-foreground">No hay respuestas aún</p>
        ) : (
          <ol className="divide-y divide-border">
            {respuestas.map(reply => (
              <Reply key={reply.id} reply={reply} onRemoveFile={onRemoveFile} />
            ))}
          </ol>
        )}
      </Card>
      {mayAnswer && <ReplyForm ticket={ticket} respuestas={respuestas} inOrder={inOrder} isGone={isGone} />}
    </>
  )
}

type ReplyProps = { reply: SupportTicketReply; onRemoveFile?: (file: SupportTicketFile) => void }

/**
 * One message in the conversation. An internal note takes the warning colours whoever wrote it,
 * because that check comes before the customer's colour.
 */
function Reply({ reply, onRemoveFile }: ReplyProps) {
  const { es_interno, autor_tipo, autor_nombre, created_at, mensaje, archivos } = reply
  // Every author type other than `cliente` is shown as an agent, with the green initial and the
  // agent badge. A missing or blank name gives `?` as the initial.
  const isCustomer = autor_tipo === 'cliente'
  return (
    <li
      className={clsx(
        // Hundreds of them: what is out of sight costs nothing while somebody types.
        'p-4 [contain-intrinsic-size:auto_7rem] [content-visibility:auto]',
        es_interno ? 'border-warning border-l-4 bg-warning-soft' : isCustomer && 'bg-info-soft',
      )}
    >
      <div className="flex flex-wrap items-center gap-x-2.5 gap-y-1">
        <span
          aria-hidden
          className={clsx(
            'flex size-8 shrink-0 items-center justify-center rounded-full font-semibold text-white',
            isCustomer ? 'bg-info-fill' : 'bg-success-fill',
          )}
        >
          {autor_nombre?.trim()[0]?.toUpperCase() ?? '?'}
        </span>
        <div className="min-w-44 flex-1">
          <p className="truncate font-medium">{autor_nombre}</p>
          <p className="text-muted-foreground text-xs">{created_at}</p>
        </div>
        {es_interno && <Badge tone="warning">Nota Interna</Badge>}
        {!isCustomer && <Badge tone="success">Agente</Badge>}
      </div>
      <div className="mt-2 flex flex-col gap-2 pl-10.5">
        <p className="wrap-anywhere whitespace-pre-line">{mensaje}</p>
        <TicketFiles files={archivos} onRemove={onRemoveFile} />
      </div>
    </li>
  )
}

/**
 * Derived from the parent's props, so that a type changed there changes here as well.
 */
type ReplyFormProps = Pick<TicketConversacionProps, 'ticket' | 'respuestas' | 'inOrder' | 'isGone'>

/** What somebody else wrote since this answer was begun: in a long conversation it comes out of sight. */
export function useNews(respuestas: SupportTicketReply[], isWriting: boolean): SupportTicketReply[] {
  // The list as it stood when writing began. It follows the incoming list while nothing is being
  // written and stands still from the first change on.
  const [known, setKnown] = useState(respuestas)
  // Setting state during render makes React render again at once, before anything is painted. The
  // comparison ends this: on the next pass both are the same array.
  if (!isWriting && known !== respuestas) setKnown(respuestas)
  const last = known.at(-1)?.id ?? 0
  // Relies on ids that grow and on a list with the newest last. If the known list ends with id 7
  // and the current one holds 7, 8 and 9, the result is 8 and 9. With an empty known list the
  // limit is 0, so every positive id counts as new.
  return isWriting ? respuestas.filter(({ id }) => id > last) : []
}

/**
 * Keeps the draft and sends it. While a send is running the text is read-only and a further submit
 * is ignored, but the draft is emptied only after success.
 */
function ReplyForm({ ticket, respuestas, inOrder, isGone }: ReplyFormProps) {
  const form = useWriteForm<{ mensaje: string; es_interno: boolean; archivos: File[] }>({
    mensaje: '',
    es_interno: false,
    archivos: [],
  })
  const { fields, errors, change } = form
  // From the press on, not only from the answer's turn: a second press sends nothing more.
  const { busy, run } = useBusy<WriteOutcome>()
  // Only the newest one is named in the notice. The notice is hidden while busy, since the answer
  // being sent could itself arrive in the list with a higher id.
  const news = useNews(respuestas, form.changed).at(-1)
  // An ended ticket disables the submit button, but the text stays readable so it can be copied.
  const isOver = isGone || isClosed(ticket)
  // What a colleague closed or deleted meanwhile takes no half-written answer along.
  if (isOver && !form.changed) return null
  const send = async () => {
    // The calls nest from the outside in: `run` marks the form as busy, `inOrder` waits for
    // earlier writes, and then `form.send` posts. Calling `form.send` outside the inner callback
    // would start it before its turn.
    const outcome = await run(() =>
      inOrder(() =>
        form.send('POST', route('soporte.admin.tickets.responder', ticket.id), {
          preserveScroll: false,
          queuedAs: {
            title: `Respuesta al ticket #${ticket.numero_ticket}`,
            href: route('soporte.admin.tickets.show', ticket.id),
          },
        }),
      ),
    )
    // After any other outcome the text and files stay, so the agent can correct them and send
    // again.
    if (isDone(outcome)) form.reset()
  }
  return (
    <Card title="Responder">
      <form
        className="flex flex-col gap-3"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          if (!busy) void send()
        }}
      >
        {isOver && (
          <p className="text-warning-ink">
            El ticket se {isGone ? 'eliminó' : 'cerró'} mientras escribías: tu texto no se ha enviado.
          </p>
        )}
        {news && !busy && (
          <p role="status" className="text-warning-ink">
            {news.autor_nombre || 'Alguien'} escribió mientras preparabas tu respuesta: léelo en la
            conversación antes de enviar.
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
        <label className="flex items-center gap-2 self-start text-warning-ink max-phone:min-h-11">
          <input
            type="checkbox"
            className="checkbox"
            checked={fields.es_interno}
            onChange={event => change({ es_interno: event.target.checked })}
          />
          Nota interna (no visible para el cliente)
        </label>
        {fields.archivos.length > 0 && (
          <ul className="flex flex-col gap-1">
            {fields.archivos.map((file, index) => (
              <li key={`${file.name}${index}`} className="flex items-center gap-2">
                <span className="min-w-0 truncate">
                  {file.name}{' '}
                  <span className="text-muted-foreground">({Math.round(file.size / 1024)} KB)</span>
                </span>
                <button
                  type="button"
                  aria-label={`Quitar ${file.name}`}
                  onClick={() => change({ archivos: fields.archivos.toSpliced(index, 1) })}
                  className="rounded-sm p-1 text-muted-foreground hover:text-foreground max-phone:p-3"
                >
                  <X className="size-3.5" aria-hidden />
                </button>
              </li>
            ))}
          </ul>
        )}
        {errors.archivos && (
          <p role="alert" className="text-error-ink text-xs">
            {errors.archivos}
          </p>
        )}
        <div className="flex items-center justify-between gap-3">
          <label className="button button-outline cursor-pointer focus-within:outline-2 focus-within:outline-primary">
            <Paperclip aria-hidden />
            Adjuntar
            <input
              type="file"
              multiple
              className="sr-only"
              onChange={event => {
                // A new choice replaces the files picked before. They are copied into an array
                // first, because clearing the input on the next line empties its own list.
                change({ archivos: [...(event.target.files ?? [])] })
                // Browsers fire no change event when the same file is picked again, so a file that
                // was removed from the draft could not be added back without this.
                event.target.value = ''
              }}
            />
          </label>
          <SubmitButton busy={busy} busyText="Enviando..." disabled={isOver}>
            Enviar Respuesta
          </SubmitButton>
        </div>
      </form>
    </Card>
  )
}
