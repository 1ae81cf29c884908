import { useRef, useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { useBackStep } from '@/lib/wayBack'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'
import type { InternalChat } from '@/messaging/team/useInternalChat'

type View = { isPhone: boolean; vista: 'lista' | 'chat'; setVista: (vista: 'lista' | 'chat') => void }

/** On a phone the list and the open conversation take turns. */
export function useChatView(): View {
  const [vista, setVista] = useState<View['vista']>('lista')
  const isPhone = useMediaQuery('(width < 48rem)')
  return { isPhone, vista, setVista }
}

/** What takes the place of the list, or stands over the whole chat. */
type Panel = 'chats' | 'contactos' | 'grupo' | 'busqueda'

/** How both pages of the staff chat get from a row, a contact or a new group to its conversation. */
export function useChatPage(chat: InternalChat, { isPhone, vista, setVista }: View) {
  const [panel, showPanel] = useState<Panel>('chats')
  const [busqueda, setBusqueda] = useState('')

  const { seleccionarConversacion, crearDirecta, crearGrupo } = chat
  const steps = useRef(0)
  const setPanel = (next: Panel) => {
    steps.current++
    showPanel(next)
  }
  const abrir = (conversation: ChatConversation) => {
    void seleccionarConversacion(conversation)
    setVista('chat')
    setPanel('chats')
  }
  /** Whoever has gone on to something else meanwhile isn't pulled back: it waits in the list. */
  const abrirNueva = async (making: Promise<ChatConversation | null>) => {
    const step = ++steps.current
    const conversation = await making
    if (conversation && steps.current === step) abrir(conversation)
    return conversation
  }
  const wanted = busqueda.toLowerCase()
  const holds = (text: string | null | undefined) => text?.toLowerCase().includes(wanted) ?? false
  // What was archived leaves its place to the list.
  const isInFront = vista === 'chat' && chat.conversacionActiva !== null
  useBackStep(isPhone && (isInFront || panel !== 'chats'), () => {
    if (panel === 'chats') setVista('lista')
    setPanel('chats')
  })
  return {
    showsList: !isPhone || !isInFront,
    showsChat: !isPhone || isInFront,
    panel,
    setPanel,
    busqueda,
    setBusqueda,
    abrir,
    encontradas: wanted
      ? chat.conversaciones.filter(one => holds(one.titulo_mostrar || one.titulo) || holds(one.descripcion))
      : chat.conversaciones,
    escribirA: ({ id, es_portal }: ChatContact) =>
      abrirNueva(crearDirecta(id, es_portal ? { tipo: 'portal' } : {})),
    crearGrupo: (...group: Parameters<typeof crearGrupo>) => abrirNueva(crearGrupo(...group)),
  }
}
