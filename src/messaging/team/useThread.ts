/*
 * Holds one open thread, its root message and the answers fetched for it, and merges them with the
 * conversation's live messages. The fetched list and the messages overlap, so they are joined by
 * id at each render instead of being copied into state.
 */
import { useState } from 'react'
import { call } from '@/lib/http'
import type { ChatMessage } from '@/messaging/model/chat'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'

type Thread = { root: ChatMessage; answers: ChatMessage[]; status: 'loading' | 'ready' | 'failed' }

/** The answers to one message, beside the conversation. Those that arrive later come with its messages. */
export function useThread(
  r: (op: string, params: Record<string, number>) => string,
  mensajes: ChatMessage[],
  open: number | undefined,
) {
  const [last, setThread] = useState<Thread | null>(null)
  // A thread of another conversation is hidden, not cleared: going back to its conversation shows
  // it again.
  const thread = last?.root.conversacion_id === open ? last : null

  const abrirHilo = async (root: ChatMessage): Promise<void> => {
    const end = (change: Partial<Thread>) =>
      // Another thread may be open by then, or none.
      setThread(now => (now?.root.id === root.id ? { ...now, ...change } : now))
    // Reopening the same root keeps its answers on screen while they load again; another root
    // starts empty.
    setThread(now => ({ root, answers: now?.root.id === root.id ? now.answers : [], status: 'loading' }))
    try {
      const url = r('hilo', { conversacion: root.conversacion_id, mensaje: root.id })
      const { mensajes } = await call<TeamChatReplies['hilo']>('GET', url, { timeout: 30_000 })
      end({ answers: mensajes, status: 'ready' })
    } catch {
      end({ status: 'failed' })
    }
  }

  const isAnswer = ({ respuesta_a_id }: ChatMessage) => thread !== null && respuesta_a_id === thread.root.id
  // Later entries overwrite earlier ones, so for an id in both lists the version from mensajes
  // wins. Sorting by id then puts the two sources in one order.
  const current = new Map(
    [...(thread?.answers ?? []), ...mensajes.filter(isAnswer)].map(one => [one.id, one]),
  )
  return {
    hiloActivo: thread && (mensajes.find(({ id }) => id === thread.root.id) ?? thread.root),
    mensajesHilo: [...current.values()].toSorted((one, other) => one.id - other.id),
    cargandoHilo: thread?.status === 'loading',
    falloHilo: thread?.status === 'failed',
    abrirHilo,
    cerrarHilo: () => setThread(null),
  }
}
