/** What the server says about everything that waits to be read, over all chats. */
export type UnreadChatsReply = {
  whatsapp_oficial?: InboxPart
  textmebot?: InboxPart
  chat_interno?: { total?: number; conversaciones?: UnreadTeamChat[] }
}

type InboxPart = { chats?: UnreadInboxChat[]; total_chats_no_leidos?: number }

export type UnreadInboxChat = {
  id: number
  telefono?: string | null
  nombre: string
  ultimo_mensaje: string
  tiempo: string
  no_leidos: number
  empresa_nombre?: string | null
}

type UnreadTeamChat = {
  id: number
  titulo?: string | null
  ultimo_mensaje?: { contenido?: string | null; fecha?: string | null } | null
  no_leidos: number
  empresa_nombre?: string | null
}
