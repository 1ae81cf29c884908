import { router } from '@inertiajs/react'
import { useState } from 'react'
import { isQueued } from '@/offline/queue/queuedPage'
import { queuedAs } from '@/offline/queue/queuedRequest'
import { ask } from '@/ui/ask'

type List<Row> = { data: Row[] }
type Options<Row, Sent> = {
  /** The address that deletes a record. */
  address: (id: number) => string
  question: (row: Row) => string
  /** Called once a deletion waits for the connection, with what is left of the list. */
  onQueued: (row: Row, rest: Sent, requestId: string) => void
}

/**
 * Deletes records of a list after asking. Without a connection it doesn't ask: the record leaves the list at once,
 * and the server as soon as the connection is back.
 */
export function useDeletion<Row extends { id: number }, Sent extends List<Row>>(
  sent: Sent,
  { address, question, onQueued }: Options<Row, Sent>,
) {
  const [held, setHeld] = useState({ sent, list: sent })
  // A list that the server has sent since knows of the deletions.
  const list = held.sent === sent ? held.list : sent

  const remove = async (row: Row) => {
    const goesOn =
      !navigator.onLine ||
      (await ask({ title: question(row), confirmText: 'Eliminar', variant: 'destructive' }))
    if (!goesOn) return
    router.delete(address(row.id), {
      preserveScroll: true,
      ...queuedAs(question(row).replace(/[¿?]/g, '')),
      onSuccess: page => {
        if (!isQueued(page)) return
        const rest = { ...list, data: list.data.filter(({ id }) => id !== row.id) }
        setHeld({ sent, list: rest })
        onQueued(row, rest, page.requestId)
      },
    })
  }
  return { list, remove }
}
