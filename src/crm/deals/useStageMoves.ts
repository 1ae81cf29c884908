import { useState } from 'react'
import { type Deal, dealStages } from '@/crm/model/deals'
import { isDone } from '@/shell/forms/judgedWrite'
import { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'

const NONE: ReadonlyMap<number, string> = new Map()

/**
 * Leads deals to another stage. What waits for the connection shows as if it had arrived, until the server's next word
 * on `sent`.
 */
export function useStageMoves(sent: unknown) {
  const [waiting, setWaiting] = useState({ sent, stages: NONE })
  const stages = waiting.sent === sent ? waiting.stages : NONE

  // A move that is cut off by the next one would go out again after it, and win.
  const inOrder = useInOrder()

  const move = async ({ id, titulo }: Deal, etapa: string) => {
    const outcome = await inOrder(() =>
      write(
        'PATCH',
        route('crm.deals.change-estado', id),
        { etapa },
        {
          failed: 'No se pudo cambiar la etapa',
          preserveScroll: true,
          preserveState: true,
          queuedAs: { title: `${titulo}: ${dealStages.label(etapa)}`, href: route('crm.deals.show', id) },
        },
      ),
    )
    if (outcome.kind === 'queued')
      setWaiting(now => ({ sent, stages: new Map(now.sent === sent ? now.stages : NONE).set(id, etapa) }))
    return isDone(outcome)
  }
  return {
    move,
    shown: <Row extends Deal>(deal: Row): Row =>
      stages.has(deal.id) ? { ...deal, etapa: stages.get(deal.id)! } : deal,
  }
}
