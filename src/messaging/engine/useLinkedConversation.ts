/*
 * Keeps the open conversation and the address in step, in both directions. An id read from the
 * address waits in state until the list has loaded, is looked up there and handed to abrir, and is
 * then dropped whether or not it was found.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { useOpenAddress } from '@/messaging/engine/useOpenAddress'
import type { ChatConversation } from '@/messaging/model/chat'

type Listed = {
  conversaciones: readonly ChatConversation[]
  conversacionActiva: ChatConversation | null
  cargandoConversaciones: boolean
  listaFallida: boolean
}

/** `?conversacion=` names the open conversation. One that a link names opens once the list is there. */
export function useLinkedConversation(
  { conversaciones, conversacionActiva, cargandoConversaciones, listaFallida }: Listed,
  { showsChat, abrir }: { showsChat: boolean; abrir: (conversation: ChatConversation) => void },
): void {
  const [linked, setLinked] = useState<number | null>(null)
  const open = showsChat ? conversacionActiva?.id : undefined
  // While no chat is open the waiting id is written instead, so the parameter survives until the
  // list can be searched.
  useOpenAddress({ conversacion: open ?? linked ?? undefined }, query =>
    setLinked(Number(query.get('conversacion')) || null),
  )
  // A list that has not begun to load is not loading either, so it counts as there only after a
  // load was seen.
  const [wasLoading, setWasLoading] = useState(false)
  if (cargandoConversaciones && !wasLoading) setWasLoading(true)
  const isListed = wasLoading && !cargandoConversaciones && !listaFallida

  const follow = useEffectEvent((id: number) => {
    const conversation = conversaciones.find(one => one.id === id)
    if (conversation) abrir(conversation)
    setLinked(null)
  })
  useEffect(() => {
    if (linked && isListed) follow(linked)
  }, [linked, isListed])
}
