import clsx from 'clsx'
import { type ReactNode, useState } from 'react'
import { dayOf } from '@/lib/format'
import { useMinute } from '@/lib/useMinute'
import { lineOf } from '@/messaging/engine/chatSending'
import { takeBack } from '@/messaging/engine/composer/drafts'
import { type Letter, useNotYetIn } from '@/messaging/engine/outbox'
import type { ChatMessage } from '@/messaging/model/chat'
import type { ChatTyping } from '@/messaging/model/chatEvents'
import { personOf, receiptKey } from '@/messaging/model/chatPeople'
import { groupMessagesByDay, typingText } from '@/messaging/thread/chatHelpers'
import { DropZone } from '@/messaging/thread/DropZone'
import { LetterBubble } from '@/messaging/thread/LetterBubble'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { EndlessList } from '@/ui/EndlessList'
import { Loading } from '@/ui/Loading'

export type ThreadProps = {
  conversacionId: number
  /** Oldest first. */
  mensajes: ChatMessage[]
  /** What was written here and the server doesn't have yet. */
  porEnviar: readonly Letter[]
  cargando: boolean
  /** The server has older ones. */
  hayMas: boolean
  onCargarMas: () => unknown
  tipeandoUsuarios: ChatTyping[]
  /** Takes dropped files, five at most. Leave it out where nobody may write. */
  onDrop?: (files: File[]) => void
}

type ThreadFrameProps = ThreadProps & {
  /** One message. `opensRun`: somebody else wrote the one before it, or it stands on another day. */
  children: (mensaje: ChatMessage, place: { index: number; opensRun: boolean }) => ReactNode
}

/**
 * The messages of an open conversation under their days, with who is typing, and a place to drop files. It opens at its
 * end and goes there with every new message; older ones come as people scroll up.
 */
export function ThreadFrame({ children, onDrop, tipeandoUsuarios, ...thread }: ThreadFrameProps) {
  return (
    <DropZone onDrop={onDrop}>
      <div className="min-h-0 flex-1">
        {/* Another conversation opens at its own end. */}
        <Messages key={thread.conversacionId} {...thread}>
          {children}
        </Messages>
      </div>
      <TypingLine typing={tipeandoUsuarios} />
    </DropZone>
  )
}

type MessagesProps = Omit<ThreadFrameProps, 'onDrop' | 'tipeandoUsuarios'>

const isSame = ({ contenido, adjuntos }: ChatMessage, { text, files }: Letter) =>
  (contenido ?? '') === text && (adjuntos?.length ?? 0) === files.length

function Messages(props: MessagesProps) {
  const { conversacionId, mensajes, porEnviar, cargando, hayMas, onCargarMas, children } = props
  // Chats stay open overnight.
  const today = dayOf(new Date(useMinute()))
  const days = new Map(groupMessagesByDay(mensajes, today).map(({ fecha, mensajes }) => [mensajes[0], fecha]))
  const waiting = useNotYetIn(lineOf(conversacionId), mensajes, porEnviar, isSame)
  return (
    <EndlessList<ChatMessage | Letter>
      label="Mensajes"
      className="h-full"
      items={waiting.length > 0 ? [...mensajes, ...waiting] : mensajes}
      onOlder={hayMas && !cargando ? onCargarMas : undefined}
      followsAll
      head={hayMas && <Older cargando={cargando} onCargarMas={onCargarMas} />}
      empty={<Empty cargando={cargando} hayMas={hayMas} onCargarMas={onCargarMas} />}
    >
      {(mensaje, index) => {
        if ('writtenAt' in mensaje) {
          const edit = (letter: Letter) => takeBack(conversacionId, letter)
          return <LetterBubble line={lineOf(conversacionId)} letter={mensaje} onEdit={edit} />
        }
        const day = days.get(mensaje)
        const opensRun = day !== undefined || !isSameRun(mensajes[index - 1], mensaje)
        return (
          <>
            <DayLine day={day} />
            {children(mensaje, { index, opensRun })}
          </>
        )
      }}
    </EndlessList>
  )
}

type OlderProps = Pick<ThreadProps, 'cargando' | 'onCargarMas'>

function Empty({ cargando, hayMas, onCargarMas }: OlderProps & { hayMas: boolean }) {
  if (cargando) {
    return (
      <div className="flex h-full flex-col items-center justify-center text-muted-foreground">
        <Loading />
        Cargando mensajes...
      </div>
    )
  }
  if (!hayMas) return <EmptyState title="Sin mensajes aún" description="Envía el primer mensaje" />
  return (
    <EmptyState
      title="No pudimos cargar los mensajes"
      action={
        <Button variant="outline" onClick={() => void onCargarMas()}>
          Reintentar
        </Button>
      }
    />
  )
}

function Older({ cargando, onCargarMas }: OlderProps) {
  if (cargando) return <Loading size="sm" />
  return (
    <Button variant="outline" size="small" onClick={() => void onCargarMas()}>
      Cargar anteriores
    </Button>
  )
}

const authorOf = (mensaje: ChatMessage) => {
  const person = personOf(mensaje)
  return person && receiptKey(person)
}

/** What the system says stands between two runs. */
const isSameRun = (before: ChatMessage | undefined, mensaje: ChatMessage) =>
  before !== undefined && !before.es_sistema && !mensaje.es_sistema && authorOf(before) === authorOf(mensaje)

/**
 * Where a day begins. When older messages of that day come above, its room stays as long as it is seen: what somebody
 * reads there doesn't jump.
 */
function DayLine({ day }: { day: string | undefined }) {
  const [hasRoom] = useState(day !== undefined)
  if (!day && !hasRoom) return null
  return (
    <p className={clsx('py-2 text-center', !day && 'invisible')}>
      <span className="rounded-full bg-muted px-2.5 py-0.5 text-muted-foreground text-xs">{day ?? '–'}</span>
    </p>
  )
}

/** Its room is always there: messages don't jump when somebody begins to write. */
function TypingLine({ typing }: { typing: ChatTyping[] }) {
  return (
    <div
      aria-live="polite"
      className="flex h-6 shrink-0 items-center gap-2 px-4 text-muted-foreground text-xs"
    >
      {typing.length > 0 && (
        <>
          <span className="flex gap-0.5" aria-hidden>
            {[0, 150, 300].map(delay => (
              <span
                key={delay}
                className="size-1.5 animate-bounce rounded-full bg-muted-foreground"
                style={{ animationDelay: `${delay}ms` }}
              />
            ))}
          </span>
          <span className="truncate">{typingText(typing)}</span>
        </>
      )}
    </div>
  )
}
