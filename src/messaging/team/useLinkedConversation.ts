/*
 * Opens the conversation named in the address once the list has loaded, then clears the query. A
 * missing or non-numeric id becomes 0 or NaN, and nothing happens; an id not in the list opens
 * nothing, but the address is still cleared.
 */
import { router, usePage } from '@inertiajs/react'
import { useEffect, useEffectEvent, useState } from 'react'
import type { ChatConversation } from '@/messaging/model/chat'

type Listed = {
  conversaciones: readonly ChatConversation[]
  cargandoConversaciones: boolean
  listaFallida: boolean
}

/** Other pages lead to a conversation by `?conversacion=`. It opens once the list is there, and the address is empty again. */
export function useLinkedConversation(
  { conversaciones, cargandoConversaciones, listaFallida }: Listed,
  open: (conversation: ChatConversation) => void,
): void {
  const { url } = usePage()
  const linked = Number(new URL(url, location.origin).searchParams.get('conversacion'))
  // Remembers that loading has been seen, because before it starts the list is also "not loading"
  // and an empty one would pass for loaded.
  const [wasLoading, setWasLoading] = useState(false)
  if (cargandoConversaciones && !wasLoading) setWasLoading(true)
  const isListed = wasLoading && !cargandoConversaciones && !listaFallida

  // Sees the newest list and `open` without making the effect run again for them.
  const follow = useEffectEvent(() => {
    const conversation = conversaciones.find(({ id }) => id === linked)
    if (conversation) open(conversation)
    router.replace({ url: location.pathname, preserveState: true, preserveScroll: true })
  })
  useEffect(() => {
    if (linked && isListed) follow()
  }, [linked, isListed])
}
