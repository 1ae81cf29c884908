/** What was written with a contact: an e-mail, or a conversation with its last messages. */
export type ContactMessage = {
  id: string
  tipo: 'chat' | 'email'
  titulo: string
  texto: string
  autor: string | null
  fecha: string | null
  enlace?: string | null
  conversacion_id?: number
  mensajes?: { id: number; texto: string; esEntrante: boolean; fecha: string | null }[]
}
