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

/** One of the pictures side by side in a carousel, with its own text and buttons. */
export type TemplateCard = { image: string; body: string; buttons?: TemplateButton[] }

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
  cards?: TemplateCard[]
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

export type TemplateValues = Record<string, string>

/** The message with what stands for its placeholders. Those without a value stay as they are. */
export const filledText = (template: Pick<WhatsAppTemplate, 'body' | 'contenido'>, values: TemplateValues) =>
  // In one go: a value that looks like a placeholder is only a text.
  templateText(template).replace(/\{\{(.*?)\}\}/g, (gap, name: string) =>
    Object.hasOwn(values, name) ? values[name] || gap : gap,
  )

/** The cards of a carousel, filled like the message. In an address a value is one part of it. */
export const filledCards = (cards: TemplateCard[], values: TemplateValues): TemplateCard[] =>
  cards.map(({ body, buttons, ...card }) => ({
    ...card,
    body: filledText({ body }, values),
    ...(buttons && { buttons: filledButtons(buttons, values) }),
  }))

export function filledButtons(buttons: TemplateButton[], values: TemplateValues): TemplateButton[] {
  const parts = Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, encodeURIComponent(value)]),
  )
  return buttons.map(({ url, ...button }) =>
    url ? { ...button, url: filledText({ body: url }, parts) } : button,
  )
}

export type MediaHeader = 'IMAGE' | 'VIDEO' | 'DOCUMENT'

/** The kind of file that a template carries above its text, if it carries one. */
export function mediaHeader({ header }: Pick<WhatsAppTemplate, 'header'>): MediaHeader | undefined {
  const type = header?.type?.toUpperCase()
  return type === 'IMAGE' || type === 'VIDEO' || type === 'DOCUMENT' ? type : undefined
}

/** What both addresses for templates take: `enviar-template`, and the one that begins a conversation. */
export type TemplateSendRequest = (
  | { conversacion_id: number | string }
  | { telefono: string; nombre_contacto: string }
) & {
  template_name: string
  language_code: string
  /** One for each of the template's variables, in their order. */
  variables: string[]
  phone_number_id: string
  flujo_id?: number
  header_media_type?: MediaHeader
  header_media_url?: string
  header_media_filename?: string
}

/** The variables that the server can fill, by category. */
export type TemplateVariableCatalogue = Record<
  string,
  { titulo: string; descripcion: string; variables: TemplateVariable[] }
>

export type TemplateVariable = {
  /** As it is written in a template, braces included. */
  variable_facebook: string
  descripcion: string
  campo_db: string
  ejemplo?: string | null
}
