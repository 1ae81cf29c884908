import clsx from 'clsx'
import { Pin } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { type ChatMessage, DELETED_TEXT, isDeletedMessage } from '@/messaging/model/chat'
import { formatMessageTime } from '@/messaging/thread/chatHelpers'
import { PersonCircle } from '@/messaging/thread/PersonCircle'

type BubbleProps = {
  mensaje: ChatMessage
  esMio: boolean
  /** Who wrote it, above the first of a run. */
  author?: ReactNode
  /** Of staff among themselves. */
  isNote?: boolean
  /** What stands above its words: a quote, a label. */
  top?: ReactNode
  /** How far it has come. */
  mark?: ReactNode
  /** For whoever points at it. Until somebody did, only what keyboards and fingers need has to be there. */
  tools?: (wasPointedAt: boolean) => ReactNode
  /** Under it: reactions, answers. */
  below?: ReactNode
  children: ReactNode
}

/** One message of a chat: own ones on the right, the others' on the left, what the system says in the middle. */
export function Bubble({ mensaje, esMio, author, isNote, top, mark, tools, below, children }: BubbleProps) {
  const [wasPointedAt, setPointedAt] = useState(false)
  if (mensaje.es_sistema) {
    return (
      <p className="px-8 py-1.5 text-center text-muted-foreground text-xs">
        <span className="wrap-anywhere">⚙ {mensaje.contenido}</span>
      </p>
    )
  }
  const isDeleted = isDeletedMessage(mensaje)
  return (
    <article
      aria-label={esMio ? 'Enviado' : 'Recibido'}
      onPointerEnter={() => setPointedAt(true)}
      className={clsx(
        'group/message flex flex-col px-4 py-[3px] max-phone:px-3',
        esMio ? 'items-end' : 'items-start',
        author && 'pt-2',
      )}
    >
      {author}
      <div
        className={clsx(
          'relative min-w-0 max-w-[min(70%,36rem)] rounded-lg border px-3 py-1.5 max-phone:max-w-4/5',
          esMio ? 'rounded-tr-xs border-primary/15 bg-primary-soft' : 'rounded-tl-xs',
          !esMio && (isNote ? 'border-warning/40 bg-warning-soft' : 'border-border bg-card'),
        )}
      >
        {isDeleted ? (
          <p className="text-muted-foreground italic">{DELETED_TEXT}</p>
        ) : (
          <>
            {mensaje.fijado_at && (
              <p className="flex items-center gap-1 text-2xs text-muted-foreground">
                <Pin className="size-3" aria-hidden /> Fijado
              </p>
            )}
            {top}
            {children}
          </>
        )}
        <p className="-mb-0.5 flex items-center justify-end gap-1 text-2xs text-muted-foreground tabular-nums">
          {mensaje.editado && !isDeleted && <span>editado</span>}
          <time dateTime={mensaje.created_at}>
            {mensaje.hora_formateada || formatMessageTime(mensaje.created_at)}
          </time>
          {!isDeleted && mark}
        </p>
        {!isDeleted && tools?.(wasPointedAt)}
      </div>
      {!isDeleted && below}
    </article>
  )
}

type QuoteProps = { author?: ReactNode; children: ReactNode }

/** The message that this one answers. */
export const Quote = ({ author, children }: QuoteProps) => (
  <blockquote className="wrap-anywhere my-1 rounded-sm border-primary/60 border-l-3 bg-foreground/5 px-2 py-1 text-xs">
    {author && <p className="font-medium text-primary-ink">{author}</p>}
    <p className="line-clamp-3 whitespace-pre-line text-muted-foreground">{children}</p>
  </blockquote>
)

type AuthorLineProps = { iniciales: string; nombre: string; isCustomer: boolean; fotoUrl?: string | null }

export const AuthorLine = ({ iniciales, nombre, isCustomer, fotoUrl }: AuthorLineProps) => (
  <span className="mb-1 flex max-w-full items-center gap-1.5 text-xs">
    <PersonCircle tone={isCustomer ? 'success' : 'info'} src={fotoUrl} className="size-6 text-2xs">
      {iniciales}
    </PersonCircle>
    <span className="truncate font-medium text-muted-foreground">{nombre}</span>
  </span>
)
