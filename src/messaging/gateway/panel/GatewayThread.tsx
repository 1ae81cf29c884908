/*
 * Shows the messages of one gateway conversation, read from the thread cache in the store. Until
 * the thread is ready it shows a loading sign, or the failure with a button to try again; after
 * that Messages takes over with the thread narrowed to its ready form. There the stored messages
 * and the letters still waiting in the outbox become one list, messages first, and each item is
 * drawn as a Bubble or a LetterBubble. Older pages are asked for through the store when the list
 * calls for them.
 */
import clsx from 'clsx'
import { Check, CheckCheck, CircleAlert, Clock, type LucideIcon } from 'lucide-react'
import { formatTime } from '@/lib/format'
import { type Letter, useLetters, useNotYetIn } from '@/messaging/engine/outbox'
import { MessageContent } from '@/messaging/gateway/message/MessageContent'
import { drafts, lineOf, numberOf } from '@/messaging/gateway/state/drafts'
import type { Thread } from '@/messaging/gateway/state/gatewayState'
import { useGatewayState, useGatewayStore } from '@/messaging/gateway/state/useGateway'
import type { GatewayConversation, GatewayMessage } from '@/messaging/model/gateway'
import { DayLine } from '@/messaging/thread/DayLine'
import { LetterBubble } from '@/messaging/thread/LetterBubble'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { EndlessList } from '@/ui/EndlessList'
import { Loading } from '@/ui/Loading'

/** Mount anew for another conversation: it opens at its end. */
export function GatewayThread({ conversation }: { conversation: GatewayConversation }) {
  const { id } = conversation
  const store = useGatewayStore()
  // Undefined as long as the cache holds no thread for this id, which the check below treats like
  // loading.
  const thread = useGatewayState(state => state.cacheMensajes.get(id))
  if (thread?.status !== 'ready') {
    return (
      <div className="flex min-h-0 flex-1 flex-col justify-center bg-background">
        {thread?.status === 'failed' ? (
          <EmptyState
            title="No pudimos cargar los mensajes"
            description={thread.failure}
            action={
              <Button
                variant="outline"
                onClick={() => {
                  // Read at the click and not at render, so the retry goes to whichever
                  // conversation is open by then, or to none.
                  const { actual } = store.getState()
                  if (actual) void store.seleccionarConversacion(actual)
                }}
              >
                Reintentar
              </Button>
            }
          />
        ) : (
          <Loading />
        )}
      </div>
    )
  }
  return <Messages conversation={conversation} thread={thread} />
}

type MessagesProps = { conversation: GatewayConversation; thread: Thread }

/**
 * Letters stand behind all messages, so a message has the same index in the joined list as in
 * messages. The day line relies on that when it looks up messages[index - 1]; the first message
 * finds undefined there.
 */
function Messages({ conversation, thread: { messages, hasOlder } }: MessagesProps) {
  const store = useGatewayStore()
  const { id } = conversation
  const line = lineOf(conversation)
  // The letters to draw below the messages. By isSameMessage a letter matches an outgoing message
  // with exactly its text, where a missing text counts as an empty one.
  const waiting = useNotYetIn(line, messages, useLetters(line), isSameMessage)
  const edit = ({ text }: Letter) => {
    const number = numberOf(conversation)
    // The letter's text goes above what is already half written: "Hola" and a draft "Buenas"
    // become two lines. The filter drops an empty part, so an empty draft adds no line break.
    drafts.change(number, [text, drafts.read(number)].filter(Boolean).join('\n'))
  }
  return (
    <div className="min-h-0 flex-1 bg-background">
      <EndlessList<GatewayMessage | Letter>
        label="Mensajes"
        className="h-full"
        items={waiting.length > 0 ? [...messages, ...waiting] : messages}
        followsAll
        onOlder={hasOlder ? () => store.cargarAnteriores(id) : undefined}
        empty={<EmptyState title="Aún no hay mensajes" />}
      >
        {(message, index) =>
          'writtenAt' in message ? (
            <LetterBubble line={line} letter={message} onEdit={edit} />
          ) : (
            <>
              <DayLine moment={message.created_at} before={messages[index - 1]?.created_at} />
              <Bubble message={message} />
            </>
          )
        }
      </EndlessList>
    </div>
  )
}

/** For events that bring an own message before the answer to it. */
const isSameMessage = ({ direccion, mensaje }: GatewayMessage, { text }: Letter) =>
  direccion === 'saliente' && (mensaje ?? '') === text

/**
 * Icon, spoken label and optional colour by the message's estado. Some states share an icon, so
 * the label, also shown as the title, is what tells them apart.
 */
const STAGES: Record<string, [icon: LucideIcon, label: string, look?: string]> = {
  pendiente: [Clock, 'Pendiente'],
  en_cola: [Clock, 'En cola'],
  enviado: [Check, 'Enviado'],
  entregado: [CheckCheck, 'Entregado'],
  leido: [CheckCheck, 'Leído', 'text-info'],
  fallido: [CircleAlert, 'No entregado', 'text-error'],
}

/** Incoming ones on the left, the desk's on the right. */
function Bubble({ message }: { message: GatewayMessage }) {
  const { direccion, mensaje, tipo, metadata, template, created_at, estado } = message
  const isOwn = direccion === 'saliente'
  // Object.hasOwn keeps a state that happens to be named like an inherited property, such as
  // "constructor", from finding something. Incoming messages and unknown states get no mark.
  const stage = isOwn && estado && Object.hasOwn(STAGES, estado) ? STAGES[estado] : undefined
  // Without a stage all three are undefined, and testing Icon alone is enough below.
  const [Icon, label, look] = stage ?? []
  return (
    <article
      aria-label={isOwn ? 'Enviado' : 'Recibido'}
      className={clsx('flex px-4 py-[3px] max-phone:px-3', isOwn ? 'justify-end' : 'justify-start')}
    >
      <div
        className={clsx(
          'min-w-0 max-w-[min(75%,36rem)] rounded-lg border px-3 py-1.5 max-phone:max-w-[88%]',
          isOwn ? 'rounded-tr-xs border-primary/15 bg-primary-soft' : 'rounded-tl-xs border-border bg-card',
        )}
      >
        <MessageContent contenido={mensaje} tipo={tipo} metadata={metadata} template={template} />
        <p className="-mb-0.5 flex items-center justify-end gap-1 text-2xs text-muted-foreground tabular-nums">
          <time dateTime={created_at}>{formatTime(created_at, '')}</time>
          {Icon && (
            <span role="img" aria-label={label} title={label}>
              <Icon className={clsx('size-3.5', look)} aria-hidden />
            </span>
          )}
        </p>
      </div>
    </article>
  )
}
