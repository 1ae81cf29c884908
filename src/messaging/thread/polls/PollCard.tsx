/*
 * Draws the poll held by a message as a row of answer buttons, each with a bar as wide as its
 * share of the votes. The numbers and the reader's own choices come from the message on every
 * render; a press changes nothing here by itself but sends the option to the page's handler. Votes
 * pass through a queue that keeps them in order and marks those still on their way. Closing runs
 * separately and is offered only to the message's sender.
 */
import { BarChart3, Check } from 'lucide-react'
import { useRef, useState } from 'react'
import { type ChatMessage, isOpenPoll, pollOf } from '@/messaging/model/chat'
import { useBusy } from '@/shell/forms/useBusy'

type PollCardProps = {
  mensaje: ChatMessage
  usuarioId: number
  /**
   * Left out, the answers can be read but not pressed.
   */
  onVotar?: (mensajeId: number, opcionId: number) => unknown
  onCerrar?: (mensajeId: number) => unknown
}

/** A question to all who take part, with what they answered so far. */
export function PollCard({ mensaje, usuarioId, onVotar, onCerrar }: PollCardProps) {
  const closing = useBusy<unknown>()
  // Both hooks stand above the early return for a missing poll, because React needs the same hooks
  // in the same order on every render.
  const voting = useVotes(option => onVotar?.(mensaje.id, option))
  const poll = pollOf(mensaje)
  if (!poll) return <p className="text-muted-foreground italic">Encuesta no disponible</p>
  const { pregunta, resultados = [], mi_voto_opcion_ids: own = [] } = poll
  const isOpen = isOpenPoll(poll)
  // Counts votes, not people: somebody with two answers adds two.
  const total = resultados.reduce((sum, { votos = 0 }) => sum + votos, 0)
  return (
    <div className="my-1 w-72 max-w-full">
      <p className="wrap-anywhere flex items-start gap-2 font-medium">
        <BarChart3 className="mt-0.5 size-4 shrink-0 text-primary-ink" aria-hidden /> {pregunta}
      </p>
      <div className="my-2 flex flex-col gap-1.5">
        {resultados.map(({ id, texto, votos = 0 }) => {
          // Without votes the division would give NaN, hence 0. Votes of 2 and 1 give 67 and 33;
          // three answers with one vote each show 33 apiece, so the shares needn't add up to 100.
          const share = total ? Math.round((votos / total) * 100) : 0
          const isOwn = own.includes(id)
          // While its vote is under way a button pulses but isn't disabled; the queue is what
          // ignores another press. The click's detail is 1 for a single press, 2 for the second of
          // a double click and 0 from the keyboard, so keys work too.
          return (
            <button
              key={id}
              type="button"
              aria-pressed={isOwn}
              disabled={!isOpen || !onVotar}
              aria-busy={voting.underWay.includes(id)}
              // A second press takes the vote back, but not that of a double click.
              onClick={({ detail }) => detail < 2 && void voting.vote(id)}
              className="relative flex min-h-9 items-center gap-2 overflow-hidden rounded-md border border-border bg-card px-2.5 py-1.5 text-left enabled:hover:border-primary aria-busy:animate-pulse aria-pressed:font-medium max-phone:min-h-11"
            >
              <span
                className="absolute inset-y-0 left-0 bg-primary/15 transition-[width] duration-500"
                style={{ width: `${share}%` }}
                aria-hidden
              />
              {isOwn && <Check className="relative size-4 shrink-0 text-primary-ink" aria-hidden />}
              <span className="wrap-anywhere relative min-w-0 flex-1">{texto}</span>
              <span className="relative text-muted-foreground text-xs tabular-nums">{share}%</span>
            </button>
          )
        })}
      </div>
      <p className="flex items-center justify-between gap-3 text-muted-foreground text-xs">
        <span>
          {total} voto{total !== 1 && 's'}
          {own.length > 0 && ' • Tu voto registrado'}
        </span>
        {!isOpen && <span>Encuesta cerrada</span>}
        {isOpen && onCerrar && mensaje.usuario_id === usuarioId && (
          <button
            type="button"
            onClick={() => void closing.run(async () => onCerrar(mensaje.id))}
            className="text-primary-ink hover:underline"
          >
            Cerrar encuesta
          </button>
        )}
      </p>
    </div>
  )
}

/** Whoever ticks several answers in a row gives all of them, one after the other; none twice. */
function useVotes(send: (option: number) => unknown) {
  const [underWay, setUnderWay] = useState<readonly number[]>([])
  // The tail of the queue. A ref, because the next press must see it at once and changing it needs
  // no new drawing.
  const last = useRef<Promise<unknown>>(Promise.resolve())
  const vote = async (option: number) => {
    // An option still waiting or being sent is dropped, not queued again.
    if (underWay.includes(option)) return
    setUnderWay(others => [...others, option])
    // The new tail is stored before anything is awaited, so a later press lines up behind it. With
    // 3 and then 5 pressed, send(5) starts only after the promise of send(3) is fulfilled.
    last.current = last.current.then(() => send(option))
    await last.current
    // Works on the current list, not on the one from the time of the press: if 5 was added while 3
    // was being sent, [3, 5] becomes [5].
    setUnderWay(others => others.filter(one => one !== option))
  }
  return { underWay, vote }
}
