import type { RequestPayload } from '@inertiajs/core'
import { useState } from 'react'
import type { QueueOptions } from '@/offline/queue/queuedRequest'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

type List<Row> = { data: Row[] }
type Options<Row, Sent> = {
  /** The address that deletes a record. */
  address: (id: number) => string
  question: (row: Row) => string
  /** What goes with it: "Sus 12 equipos quedan sin comercio." Without it the dialog says that it can't be undone. */
  description?: (row: Row) => string | undefined
  confirmText?: string
  /** Sent with the deletion. */
  data?: (row: Row) => RequestPayload
  /** False where a deletion without a connection is to need no question: a list that has to is told so. */
  asksOffline?: boolean
  /** The name of a waiting deletion in the list of what waits; its question as a rule. */
  queuedAs?: (row: Row) => QueueOptions['queuedAs']
  /** Called once a deletion waits for the connection, with what is left of the list. */
  onQueued?: (row: Row, rest: Sent, requestId: string) => void
}

/**
 * Deletes records of a list after asking. Without a connection the record leaves the list at once, and the server as soon
 * as the connection is back.
 */
export function useDeletion<Row extends { id: number }, Sent extends List<Row>>(
  sent: Sent & List<Row>,
  {
    address,
    question,
    description,
    confirmText = 'Eliminar',
    data,
    asksOffline = true,
    queuedAs = row => ({ title: question(row).replace(/[¿?]/g, '') }),
    onQueued,
  }: Options<Row, Sent>,
) {
  const [held, setHeld] = useState({ sent, list: sent })
  // A list that the server has sent since knows of the deletions.
  const list = held.sent === sent ? held.list : sent

  const remove = async (row: Row) => {
    const words = { title: question(row), description: description?.(row), confirmText }
    const isAsked = navigator.onLine || asksOffline
    if (isAsked && !(await ask({ ...words, variant: 'destructive' }))) return
    const outcome = await write('DELETE', address(row.id), data?.(row), {
      queuedAs: queuedAs(row),
      preserveScroll: true,
    })
    if (outcome.kind !== 'queued') return
    const rest = { ...list, data: list.data.filter(({ id }) => id !== row.id) }
    setHeld({ sent, list: rest })
    onQueued?.(row, rest, outcome.id)
  }
  return { list, remove }
}
