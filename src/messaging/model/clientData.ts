import type { Channel } from '@/messaging/model/officialInbox'

type Text = string | null | undefined

/** What the server knows of the customer of a conversation. */
export type InboxClientData = {
  success: boolean
  /** `crm` for a contact of the sales department, else the service desk's view. */
  tipo_contexto: string
  canal: Channel
  contacto: {
    nombre?: Text
    cargo?: Text
    email?: Text
    telefono?: Text
    whatsapp?: Text
  } | null
  /** The merchant, or the company in the CRM. */
  comercio: {
    nombre_fantasia?: Text
    codigo?: Text
    rut?: Text
    direccion?: Text
    comuna?: Text
    ciudad?: Text
  } | null
}
