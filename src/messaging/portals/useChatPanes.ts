import { useRef, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useBackStep } from '@/lib/wayBack'
import type { ChatEngine } from '@/messaging/engine/useChatEngine'
import { useLinkedConversation } from '@/messaging/engine/useLinkedConversation'
import type { ChatConversation } from '@/messaging/model/chat'

export type Vista = 'lista' | 'chat'

/** What `ChatPanes` shows, and how a customer gets from a row or a contact to its conversation. */
export function useChatPanes(chat: ChatEngine) {
  const { seleccionarConversacion } = chat
  const [vista, setVista] = useState<Vista>('lista')
  const isNarrow = useMediaQuery('(width < 64rem)')
  const choices = useRef(0)

  const abrir = (conversation: ChatConversation) => {
    choices.current++
    setVista('chat')
    void seleccionarConversacion(conversation)
  }
  /** Opens what is being created, unless something else was chosen meanwhile: then it waits in the list. */
  const abrirNueva = async (creating: Promise<ChatConversation | null>): Promise<boolean> => {
    const choice = ++choices.current
    const conversation = await creating
    if (!conversation || choice !== choices.current) return false
    abrir(conversation)
    return true
  }
  /** Where the list covers the conversation, nobody reads what arrives there. */
  const volver = () => {
    choices.current++
    setVista('lista')
    void seleccionarConversacion(null)
  }
  useLinkedConversation(chat, { showsChat: vista === 'chat', abrir })
  useBackStep(isNarrow && vista === 'chat', volver)
  return { vista, abrir, abrirNueva, volver }
}
