/*
 * Draws one thread: the root message on top, the answers to it, the letters still waiting, and a
 * field for a new answer when writing is allowed. `ThreadPanel` passes its props down to `Answers`
 * and `AnswerField`, and `Entry` draws the root as well as the answers. Letters in `porEnviar`
 * that answer this root stand below the loaded answers until those hold them. Drafts live in a
 * store at module level, under the root's id, and not in the state of a component.
 */
import clsx from 'clsx'
import { SendHorizontal, X } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { counted } from '@/lib/format'
import { fullName } from '@/lib/people'
import { lineOf } from '@/messaging/engine/chatSending'
import { type Letter, notYetIn } from '@/messaging/engine/outbox'
import { type ChatMessage, DELETED_TEXT, isDeletedMessage } from '@/messaging/model/chat'
import { formatMessageTime, getInitials } from '@/messaging/thread/chatHelpers'
import { LetterBubble } from '@/messaging/thread/LetterBubble'
import { PersonCircle } from '@/messaging/thread/PersonCircle'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { Button } from '@/ui/Button'
import { GrowingField } from '@/ui/GrowingField'
import { Loading } from '@/ui/Loading'
import { OutsideLink } from '@/ui/OutsideLink'

type ThreadPanelProps = {
  /**
   * The root. Its `id` ties the parts together: waiting letters are picked by it, a new answer is
   * sent with it and the draft is kept under it.
   */
  hiloActivo: ChatMessage
  mensajesHilo: readonly ChatMessage[]
  cargandoHilo: boolean
  falloHilo: boolean
  usuarioId: number
  mayWrite: boolean
  /** Of the whole conversation. */
  porEnviar: readonly Letter[]
  onCerrar: () => void
  onReintentar: () => unknown
  /** Keeps it until the server has it. */
  onResponder: (text: string, rootId: number) => unknown
}

/** A message and the answers to it, beside the conversation. */
export function ThreadPanel(props: ThreadPanelProps) {
  const { hiloActivo, mensajesHilo, usuarioId, mayWrite } = props
  // Counts loaded answers only; letters still waiting below them aren't in the header's number.
  const count = mensajesHilo.length
  // With root 12, a letter whose `respuesta_a_id` is 12 stays and one that answers 15 is dropped.
  // The array check has to come first, because only a body that isn't a list has that field to
  // read.
  const answers = props.porEnviar.filter(
    ({ body }) => !Array.isArray(body) && body.respuesta_a_id === hiloActivo.id,
  )
  // A loaded answer and a letter count as the same when `contenido` equals `text` exactly, so a
  // text that came back changed by even a space doesn't match its letter.
  const unsent = notYetIn(mensajesHilo, answers, ({ contenido }, { text }) => contenido === text)
  const list = useRef<HTMLDivElement>(null)
  const last = mensajesHilo.at(-1)?.id
  // Runs when the id of the last answer changes: a new answer at the end brings the list to its
  // bottom, while an edit further up leaves the reader's place alone. With no answers `last` is
  // undefined and nothing scrolls, and a new waiting letter doesn't set it off either.
  useEffect(() => {
    if (last) list.current?.scrollTo({ top: list.current.scrollHeight })
  }, [last])
  // Undefined counts as no files. The root shows only how many it has, whereas `Answers` links
  // each file.
  const { adjuntos = [] } = hiloActivo
  return (
    <aside aria-label="Hilo" className="flex min-h-0 w-80 shrink-0 flex-col border-border border-l bg-card">
      <header className="flex h-14 shrink-0 items-center gap-2 border-border border-b px-4">
        <h2 className="font-semibold">Hilo</h2>
        <span className="flex-1 text-muted-foreground text-xs">{counted(count, 'respuesta')}</span>
        <Button variant="ghost" size="icon" aria-label="Cerrar hilo" onClick={props.onCerrar}>
          <X />
        </Button>
      </header>
      <div ref={list} className="min-h-0 flex-1 overflow-y-auto overscroll-contain">
        <div className="border-border border-b bg-muted/50 p-4">
          <Entry message={hiloActivo}>
            {adjuntos.length > 0 && (
              <p className="mt-1 text-muted-foreground text-xs">{counted(adjuntos.length, 'adjunto')}</p>
            )}
          </Entry>
        </div>
        <Answers {...props} usuarioId={usuarioId} />
        {unsent.map(letter => (
          <LetterBubble key={letter.id} line={lineOf(hiloActivo.conversacion_id)} letter={letter} />
        ))}
      </div>
      {mayWrite && <AnswerField {...props} />}
    </aside>
  )
}

function Answers({ mensajesHilo, cargandoHilo, falloHilo, onReintentar, usuarioId }: ThreadPanelProps) {
  // Answers already at hand don't give way to the spinner while they are loaded again.
  if (cargandoHilo && mensajesHilo.length === 0) return <Loading />
  // Comes before the empty case, since after a failure an empty list doesn't mean that nobody
  // answered. It also takes the place of answers loaded earlier.
  if (falloHilo) {
    return (
      <p className="flex flex-col items-center gap-2 p-6 text-center text-muted-foreground">
        No se pudieron cargar las respuestas
        <Button variant="outline" size="small" onClick={() => void onReintentar()}>
          Reintentar
        </Button>
      </p>
    )
  }
  if (mensajesHilo.length === 0) {
    return (
      <p className="p-6 text-center text-muted-foreground">
        Sin respuestas aún. ¡Sé el primero en responder!
      </p>
    )
  }
  // The `||` between the file names passes over an empty string as well as a missing name, so the
  // link has a text in either case.
  return (
    <ul className="flex flex-col gap-4 p-4">
      {mensajesHilo.map(message => (
        <li key={message.id}>
          <Entry message={message} isOwn={message.usuario_id === usuarioId}>
            {message.adjuntos?.map(file => (
              <OutsideLink key={file.id} address={file.url} className="mt-1 block truncate text-sm">
                📎 {file.nombre_original || file.archivo_nombre_original || 'Archivo'}
              </OutsideLink>
            ))}
          </Entry>
        </li>
      ))}
    </ul>
  )
}

type EntryProps = { message: ChatMessage; isOwn?: boolean; children?: ReactNode }

/**
 * A deleted message drops its `children`, so neither the root's file count nor an answer's links
 * show under `DELETED_TEXT`. The root is drawn without `isOwn` and so takes the 'info' tone,
 * whoever wrote it.
 */
function Entry({ message, isOwn, children }: EntryProps) {
  const name = authorName(message)
  const isGone = isDeletedMessage(message)
  return (
    <div className="flex gap-2.5">
      <PersonCircle tone={isOwn ? 'primary' : 'info'} className="size-7 text-2xs">
        {getInitials(name)}
      </PersonCircle>
      <div className="min-w-0 flex-1">
        <p className="flex items-baseline gap-2">
          <span className="truncate font-medium text-sm">{name}</span>
          <span className="shrink-0 text-muted-foreground text-xs tabular-nums">
            {formatMessageTime(message.created_at)}
          </span>
        </p>
        <p
          className={clsx(
            'wrap-anywhere whitespace-pre-wrap text-sm',
            isGone && 'text-muted-foreground italic',
          )}
        >
          {isGone ? DELETED_TEXT : message.contenido}
        </p>
        {!isGone && children}
      </div>
    </div>
  )
}

/**
 * `??` turns to `usuario_cliente` only when `usuario` is null or undefined, while `||` also
 * catches a name that comes out empty.
 */
const authorName = ({ usuario, usuario_cliente }: ChatMessage) =>
  fullName(usuario ?? usuario_cliente) || 'Usuario'

/** Half an answer waits for whoever closes the thread. */
const answers = keptInput('hilo', '')

function AnswerField({ hiloActivo, onResponder }: ThreadPanelProps) {
  // Because the draft is looked up by the root's id, another root brings up its own draft even if
  // the field stays mounted.
  const key = String(hiloActivo.id)
  const text = useKeptInput(answers, key)
  const field = useRef<HTMLTextAreaElement>(null)
  // Once per mount, so later renders don't take the focus from elsewhere; `preventScroll` keeps
  // the browser from moving the page to the field.
  useEffect(() => field.current?.focus({ preventScroll: true }), [])
  const send = () => {
    // Enter calls `send` directly, past the button's `disabled`, so blank text has to be stopped
    // here too.
    if (!text.trim()) return
    // Not awaited: the field is emptied and ready for the next answer at once. ' Voy ' goes out as
    // 'Voy'.
    void onResponder(text.trim(), hiloActivo.id)
    answers.change(key, '')
    field.current?.focus()
  }
  return (
    <div className="flex shrink-0 items-end gap-2 border-border border-t p-3">
      <GrowingField
        ref={field}
        value={text}
        onChange={event => answers.change(key, event.target.value)}
        onEnter={send}
        aria-label="Responder al hilo"
        placeholder="Responder al hilo..."
        className="max-h-30 min-w-0 flex-1"
      />
      <Button size="icon" aria-label="Responder" disabled={!text.trim()} onClick={send}>
        <SendHorizontal />
      </Button>
    </div>
  )
}
