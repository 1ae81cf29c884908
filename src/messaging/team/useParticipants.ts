import { useEffect, useEffectEvent, useState } from 'react'
import { call, HttpError } from '@/lib/http'
import type { ChatMessage, ChatParticipant } from '@/messaging/model/chat'
import type { TeamChatReplies } from '@/messaging/model/chatRequests'

type ParticipantsOptions = {
  r: (op: string, params: { conversacion: number }) => string
  /** The open conversation with its messages. */
  id: number | undefined
  mensajes: readonly ChatMessage[]
  /** Somebody took the person out of a conversation. */
  onRemoved: (id: number) => void
}

const NOBODY: ChatParticipant[] = []

/** Who takes part in the open conversation. */
export function useParticipants({ r, id, mensajes, onRemoved }: ParticipantsOptions) {
  const [known, setKnown] = useState<ReadonlyMap<number, ChatParticipant[]>>(new Map())
  const keep = (of: number, participantes: ChatParticipant[]) =>
    setKnown(others => new Map(others).set(of, participantes))
  const load = async (conversacion: number): Promise<ChatParticipant[]> => {
    const url = r('participantes', { conversacion })
    const { participantes } = await call<TeamChatReplies['participantes']>('GET', url, { timeout: 30_000 })
    keep(conversacion, participantes)
    return participantes
  }
  const ask = useEffectEvent((conversacion: number) =>
    load(conversacion).catch(failure => {
      if (failure instanceof HttpError && failure.status === 404) onRemoved(conversacion)
    }),
  )
  // Whoever comes or goes is told by a line of the system.
  const line = mensajes.findLast(({ es_sistema }) => es_sistema)?.id
  useEffect(() => {
    if (id) void ask(id)
  }, [id, line])
  return {
    participantes: known.get(id ?? 0) ?? NOBODY,
    load,
    /** After somebody came or went. */
    take: (of: number, participantes: ChatParticipant[] | null) => {
      if (participantes) keep(of, participantes)
      return participantes
    },
  }
}
