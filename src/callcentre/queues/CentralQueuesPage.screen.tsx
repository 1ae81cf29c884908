/*
 * Shows the voice queues as cards that refresh themselves. `useCentral` reads the list and repeats
 * the read on a timer, skipping a turn while an answer is awaited; the page keeps its own note of
 * whether the first read has ended, so that later ones pass without placeholders. Figures that are
 * missing or unreadable appear as 0.
 */
import { ListOrdered, PhoneCall, Timer, Users } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { CENTRAL_CARDS, CentralList, CentralPage, refreshAction } from '@/callcentre/frame/CentralPage'
import { readList } from '@/callcentre/frame/readList'
import { isAnswer, useCentral, wordsOf } from '@/callcentre/frame/useCentral'
import { countOf } from '@/callcentre/model/figures'
import { inWords } from '@/callcentre/model/inWords'
import type { CentralQueue } from '@/callcentre/model/live'
import { counted, formatNumber } from '@/lib/format'
import { Badge } from '@/ui/Badge'

/**
 * In milliseconds: a new read every 15 seconds.
 */
const EVERY = 15_000
const LOST = 'Error de conexión'

export default function CentralQueuesPage() {
  const central = useCentral('colas', {
    read: signal => readList<CentralQueue>(route('admin.central.api.colas'), signal),
    // Three cases. Without an answer from the call centre, the connection is blamed. With one, its
    // own words are shown, `error` before `message`. If it gave no words, the page complains only
    // when it has no queues to show yet; otherwise undefined leaves the last list standing without
    // an error.
    failed: (failure, isKnown) =>
      isAnswer(failure) ? (wordsOf(failure, 'error') ?? (isKnown ? undefined : LOST)) : LOST,
    every: EVERY,
  })
  const queues = central.data ?? []
  // Turns true as soon as nothing is loading, after a failure too, and doesn't go back.
  // `central.loading` in its place would disable the button and bring the placeholders back with
  // each poll.
  const [hasAnswered, setAnswered] = useState(false)
  // Set while rendering, so the check of `hasAnswered` is needed: without it each render would ask
  // for another.
  if (!central.loading && !hasAnswered) setAnswered(true)
  return (
    <CentralPage
      title="Colas de Voz"
      subtitle="Estado en tiempo real de las colas telefónicas"
      icon={<ListOrdered />}
      badge={queues.length > 0 && <Badge>{counted(queues.length, 'cola')}</Badge>}
      actions={[refreshAction(central.reload, { busy: !hasAnswered })]}
      error={central.error}
    >
      <CentralList
        of={{ isKnown: central.isKnown, isFilling: !hasAnswered }}
        count={queues.length}
        icon={ListOrdered}
        empty="No hay colas de voz configuradas en xCALLY."
      >
        <ul className={CENTRAL_CARDS}>
          {queues.map((queue, index) => (
            <li key={`${queue.name}${index}`} className="card flex min-w-0 flex-col gap-3 p-4">
              <div className="flex items-center gap-2">
                <ListOrdered className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                <h3 className="wrap-anywhere min-w-0 flex-1 font-semibold">{queue.name}</h3>
                <Badge tone={queue.active ? 'primary' : 'neutral'}>
                  {queue.active ? 'Activa' : 'Inactiva'}
                </Badge>
              </div>
              <dl className="grid grid-cols-3 gap-2 text-center">
                <Figure icon={<Users />} label="Miembros" value={queue.members_count} />
                <Figure icon={<Timer />} label="En espera" value={queue.waiting} look="text-warning-ink" />
                <Figure
                  icon={<PhoneCall />}
                  label="Activas"
                  value={queue.active_calls}
                  look="text-success-ink"
                />
              </dl>
              {queue.strategy && (
                <p className="wrap-anywhere text-center text-muted-foreground text-xs">
                  Estrategia: {queue.strategy}
                  <span className="block">{inWords(queue.strategy)}</span>
                </p>
              )}
            </li>
          ))}
        </ul>
      </CentralList>
    </CentralPage>
  )
}

type FigureProps = { icon: ReactNode; label: string; value: unknown; look?: string }

/**
 * `value` may be anything because `countOf` turns it into a finite number first.
 */
const Figure = ({ icon, label, value, look }: FigureProps) => (
  <div className="flex min-w-0 flex-col gap-1">
    <dt className="flex items-center justify-center gap-1 text-muted-foreground text-xs [&>svg]:size-3.5">
      {icon}
      {label}
    </dt>
    <dd className={`font-bold text-2xl tabular-nums ${look ?? ''}`}>{formatNumber(countOf(value), '0')}</dd>
  </div>
)
