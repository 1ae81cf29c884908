import { useRef, useState } from 'react'
import { newKey } from '@/offline/connection/writeKeys'
import { currentPage, currentUser } from '@/offline/queue/currentUser'
import { keepPage } from '@/offline/worker/keptPages'
import { judgedCall } from '@/shell/forms/judgedCall'
import { tellUnsavedOrder } from '@/shell/visits/tellUnsavedOrder'

/** An entry of a technician's day. */
type OfDay = { jornada_id: number }

/** What isn't in the order joined the day after it was made. */
export function arranged<Item extends OfDay>(items: Item[], order: number[] | null): Item[] {
  if (!order) return items
  const places = new Map(order.map((id, place) => [id, place]))
  const placeOf = ({ jornada_id }: OfDay) => places.get(jornada_id) ?? order.length
  return [...items].sort((one, other) => placeOf(one) - placeOf(other))
}

/**
 * The day as it was dragged here. Every order goes out at once. Where answers overlap nobody knows which one the
 * server read last, so the newest is sent again after them. A refused one brings back the page's own order.
 */
export function useDayOrder(address: string) {
  const [order, setOrder] = useState<number[] | null>(null)
  const sending = useRef({ underWay: 0, overlapped: false, newest: [] as number[] })

  /** False once the server has refused; nothing while a newer order is on its way. */
  const send = async (orden: number[]): Promise<boolean | undefined> => {
    const { current } = sending
    current.newest = orden
    current.overlapped ||= current.underWay > 0
    current.underWay += 1
    // The same order may be wanted twice, with another one in between.
    const headers = { 'Idempotency-Key': newKey() }
    const outcome = await judgedCall('POST', address, { body: { orden }, headers })
    current.underWay -= 1
    if (current.underWay > 0) return undefined
    if (current.overlapped) {
      current.overlapped = false
      return send(current.newest)
    }
    if (outcome.kind === 'recorded') return true
    tellUnsavedOrder(outcome)
    return false
  }

  const reorder = async (orden: number[]) => {
    setOrder(orden)
    const { url } = currentPage()
    const accepted = await send(orden)
    if (accepted === false) setOrder(null)
    if (accepted) void keepOrder(url, sending.current.newest)
    return accepted
  }
  return { order, reorder }
}

/** The page's copy on this device follows: it may be opened in a basement next. */
async function keepOrder(url: string, order: number[]): Promise<void> {
  const page = currentPage()
  const { items } = page.props as { items?: OfDay[] }
  // Somebody may have gone on before the answer came.
  if (page.url !== url || !items) return
  const { user, tenant } = currentUser()
  const props = { ...page.props, items: arranged(items, order) }
  await keepPage({ ...page, props }, `${user}/${tenant}`).catch(() => undefined)
}
