/*
 * Keeps two pieces of presence state for a team chat: what is known of the other participants, and
 * the state that the user set for themselves. The participants of the conversations are reduced to
 * a stable string of ids, which decides when polling starts over. While that string isn't empty
 * the states are asked for at once and then on a timer, and each reply is merged into what is
 * already held. The user's own state is loaded once on mount and replaced after a recorded write.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { call } from '@/lib/http'
import type { ChatConversation } from '@/messaging/model/chat'
import type { ChatReplies, TeamChatReplies } from '@/messaging/model/chatRequests'
import type { ChatPresence, ChatPresenceState } from '@/messaging/model/presence'
import { writeJson } from '@/shell/forms/write'

const EVERY = 30_000

/** Who of one's colleagues is there, and what one tells them of oneself. */
export function usePresence(
  r: (op: string) => string,
  conversaciones: readonly ChatConversation[],
  usuarioId: number,
) {
  const [estadosUsuarios, setEstados] = useState<Partial<Record<number, ChatPresence>>>({})
  const [miEstado, setMiEstado] = useState<ChatPresenceState | null>(null)

  // A reply is laid over the known states, so people missing from it keep their last one. A failed
  // call changes nothing.
  const cargarEstadosUsuarios = async (ids: readonly number[]): Promise<void> => {
    try {
      const query = new URLSearchParams(ids.map(id => ['ids[]', String(id)]))
      const { estados } = await call<TeamChatReplies['estados']>('GET', `${r('estados')}?${query}`)
      setEstados(known => ({ ...known, ...estados }))
    } catch {
      // The next question brings them.
    }
  }

  // An empty array from the inner flatMap drops participants without a usuario_id. The Set keeps a
  // person shared by several conversations once.
  const people = new Set(
    conversaciones.flatMap(({ participantes }) => participantes?.flatMap(one => one.usuario_id || []) ?? []),
  )
  people.delete(usuarioId)
  // New messages change the list all the time, its people hardly ever.
  const key = [...people].toSorted((one, other) => one - other).join()
  // Visibility is checked at each tick, so a hidden tab keeps its timer but sends no request.
  const ask = useEffectEvent(() => {
    if (key && document.visibilityState === 'visible') void cargarEstadosUsuarios(key.split(',').map(Number))
  })
  useEffect(() => {
    if (!key) return
    ask()
    const timer = setInterval(ask, EVERY)
    return () => clearInterval(timer)
  }, [key])

  const start = useEffectEvent(async () => {
    try {
      const { estado } = await call<TeamChatReplies['mi-estado']>('GET', r('mi-estado'))
      // A state chosen while this request was under way wins over the reply.
      setMiEstado(known => known ?? estado)
    } catch {
      // Nobody chose one, as far as is known.
    }
  })
  useEffect(() => void start(), [])

  const actualizarMiEstado = async (estado: ChatPresenceState): Promise<void> => {
    const outcome = await writeJson<ChatReplies['marcar-leido']>(
      'PUT',
      r('mi-estado.actualizar'),
      { estado },
      { failed: 'No se pudo cambiar tu estado' },
    )
    // The shown state moves only once the write is recorded.
    if (outcome.kind === 'recorded') setMiEstado(estado)
  }
  return { estadosUsuarios, miEstado, cargarEstadosUsuarios, actualizarMiEstado }
}
