/** One official WhatsApp number of the company. Its credentials never leave the server. */
export type WhatsAppNumber = {
  id: number
  /** The number's id at the channel; templates belong to it. */
  phone_number_id: string
  business_account_id: string
  numero_telefono: string
  alias?: string | null
  nombre?: string | null
  nombre_negocio?: string | null
  es_predeterminado: boolean
  conectado?: boolean
}

export const numberTitle = ({ alias, nombre_negocio, numero_telefono }: WhatsAppNumber) =>
  alias || nombre_negocio || numero_telefono

export type TemplateButton = {
  type: string
  text: string
  url?: string
  phone_number?: string
  example?: string
}

/** A message that the channel approved, for contacts who haven't written within a day. */
export type WhatsAppTemplate = {
  id: number
  name: string
  language: string
  category: string
  categoria?: string
  header?: { type: string; text?: string } | null
  body: string | { text?: string; body?: string }
  contenido?: string
  footer?: string | null
  buttons?: TemplateButton[]
  /** In the order in which their values are sent. */
  variables: (string | { text: string })[]
}

/** The message of a template, with its placeholders. */
export function templateText({ body, contenido }: Pick<WhatsAppTemplate, 'body' | 'contenido'>): string {
  const text = typeof body === 'string' ? body : (body?.text ?? body?.body)
  return text || contenido || ''
}

export const variableNames = ({ variables }: Pick<WhatsAppTemplate, 'variables'>) =>
  (variables ?? []).map(variable => (typeof variable === 'string' ? variable : variable.text))
