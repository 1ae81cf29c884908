import type { WhatsAppTemplate } from '@/shell/templates/templates'

/** What WhatsApp accepts in one template. */
export const TEMPLATE_LIMITS = {
  BODY_MAX_CHARS: 1024,
  FOOTER_MAX_CHARS: 60,
  HEADER_TEXT_MAX_CHARS: 60,
  BUTTON_TEXT_MAX_CHARS: 25,
  URL_MAX: 2,
  PHONE_MAX: 1,
  CAROUSEL_MIN_CARDS: 2,
  CAROUSEL_MAX_CARDS: 10,
}

/** Where a template stands in WhatsApp's review. Only approved ones can be sent. */
export type ReviewState = 'APPROVED' | 'PENDING' | 'REJECTED' | 'DISABLED' | 'PAUSED' | 'IN_APPEAL'

export type TemplateDesign = WhatsAppTemplate & {
  /** The number that it belongs to. */
  phone_number_id: string
  estado: ReviewState
  /** Why WhatsApp rejected it. */
  motivo_rechazo?: string | null
  updated_at?: string
}

/** WhatsApp takes no changes while it looks at a template, nor of one that it shut off. */
export const canBeChanged = ({ estado }: Pick<TemplateDesign, 'estado'>) =>
  ['APPROVED', 'REJECTED', 'PAUSED'].includes(estado)

export const LANGUAGES = {
  es: 'Español',
  es_CL: 'Español (Chile)',
  es_AR: 'Español (Argentina)',
  es_MX: 'Español (México)',
  en: 'Inglés',
  pt_BR: 'Portugués (Brasil)',
}

export const CATEGORIES = { UTILITY: 'Servicio', MARKETING: 'Marketing', AUTHENTICATION: 'Autenticación' }

export const namesOf = <Names extends object>(names: Names) => Object.keys(names) as (keyof Names & string)[]

/** The names between double braces, each once, in the order of their first use. */
export const placeholderNames = (texts: string[]) => [
  ...new Set(texts.flatMap(text => [...text.matchAll(/\{\{(.*?)\}\}/g)].map(([, name = '']) => name))),
]
