import { useRef, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { ChatEngine } from '@/messaging/engine/useChatEngine'
import type { ChatConversation } from '@/messaging/model/chat'
import { useBackStep } from '@/shell/frame/useBackStep'

/** A customer's list and his open conversation: side by side, on phones one after the other. */
export function useChatPanes({ seleccionarConversacion }: Pick<ChatEngine, 'seleccionarConversacion'>) {
  const [vista, setVista] = useState<'lista' | 'chat'>('lista')
  const isPhone = useMediaQuery('(width < 48rem)')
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
  /** On phones the list covers the conversation: what arrives there then isn't read. */
  const volver = () => {
    choices.current++
    setVista('lista')
    void seleccionarConversacion(null)
  }
  useBackStep(isPhone && vista === 'chat', volver)
  return { vista, abrir, abrirNueva, volver }
}
