import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

export type CampaignKind = 'email' | 'whatsapp' | 'mixta'
export type StepChannel = 'email' | 'whatsapp'
export type CampaignState = 'borrador' | 'programada' | 'activa' | 'pausada' | 'completada' | 'cancelada'

/** A sequence of messages to chosen people. */
export type Campaign = {
  id: number
  nombre: string
  descripcion?: Text
  tipo: CampaignKind
  /** Local time, `2026-03-05T09:00`: a start before then waits for it. */
  fecha_inicio?: Text
  estado: CampaignState | (string & {})
  pasos: CampaignStep[]
  /** Who was to be added and wasn't, until somebody puts the list away. */
  omitidos?: LeftOutPeople[]
}

/** Some of the names that share a reason, and how many there are. */
export type LeftOutPeople = { motivo: string; total: number; nombres: string[] }

export const MOST_STEPS = 20
export const MOST_RECIPIENTS = 20_000

export type CampaignStep = {
  /** Of a stored step: what went out belongs to it, wherever it stands by now. */
  id?: number | null
  /** Its place, from 1. */
  numero_paso: number
  canal: StepChannel
  condicion_tipo: SendCondition
  dias_espera: number
  horas_espera: number
  asunto?: Text
  cuerpo_html?: Text
  whatsapp_template_id?: number | null
}

type SendCondition = 'siempre' | 'no_abierto' | 'no_respondido' | 'no_click'

export const sendConditions: { value: SendCondition; label: string }[] = [
  { value: 'siempre', label: 'Siempre enviar' },
  { value: 'no_abierto', label: 'Si no abrió el anterior' },
  { value: 'no_respondido', label: 'Si no respondió' },
  { value: 'no_click', label: 'Si no hizo click' },
]

export type CampaignRecipient = {
  id: number
  campana_id: number
  /** One of the three says whose address it is. */
  qpl_contacto_id?: number | null
  crm_contacto_id?: number | null
  crm_empresa_id?: number | null
  nombre: string
  apellido?: Text
  email?: Text
  telefono?: Text
  empresa?: Text
  cargo?: Text
  estado: 'pendiente' | 'en_progreso' | 'completado' | 'desuscrito' | 'excluido' | (string & {})
  /** Why this person gets nothing. */
  motivo?: Text
}

/** The records out of which recipients are made. */
export const CONTACT_KINDS = ['comercio', 'empresa', 'contacto'] as const
export type ContactKind = (typeof CONTACT_KINDS)[number]

/** Somebody to choose as a recipient. */
export type ContactOption = {
  id: number
  contacto: string
  cargo?: Text
  email?: Text
  telefono?: Text
  /** Of a contact in the CRM. */
  empresa?: Text
  comercio?: {
    nombre_fantasia?: Text
    codigo_comercio: string
    /** Of its latest incident. */
    ultimo_estado?: Text
  } | null
}

export type CampaignSend = {
  id: number
  campana_id: number
  destinatario_id: number
  paso_id: number
  numero_paso: number
  canal: StepChannel
  /** The mail address or number that it went to. */
  direccion?: Text
  estado: 'pendiente' | 'enviando' | 'enviado' | 'entregado' | 'fallido' | (string & {})
  error?: Text
}

export type CampaignEvent = {
  id: number
  campana_id: number
  destinatario_id: number
  envio_id?: number | null
  tipo: string
}

const DRAFT = { label: 'Borrador', tone: 'neutral' } as const

export const campaignStates = defineVocabulary<CampaignState>(
  {
    borrador: DRAFT,
    programada: { label: 'Programada', tone: 'info' },
    activa: { label: 'Activa', tone: 'success' },
    pausada: { label: 'Pausada', tone: 'warning' },
    completada: { label: 'Completada', tone: 'primary' },
    cancelada: { label: 'Cancelada', tone: 'error' },
  },
  DRAFT,
)

export type CampaignAction = 'editar' | 'iniciar' | 'pausar' | 'detener' | 'eliminar'

const ACTIONS: Record<CampaignState, CampaignAction[]> = {
  borrador: ['editar', 'iniciar', 'eliminar'],
  programada: ['editar', 'iniciar', 'detener'],
  activa: ['pausar', 'detener'],
  pausada: ['editar', 'iniciar', 'detener'],
  completada: ['eliminar'],
  cancelada: ['eliminar'],
}

/** What a campaign's state lets people do with it, on the page and on the server. */
export const campaignActions = ({ estado }: Pick<Campaign, 'estado'>): CampaignAction[] =>
  ACTIONS[campaignStates.has(estado) ? estado : 'borrador']

const WAITS = { label: 'Pendiente', tone: 'neutral' } as const

export const recipientStates = defineVocabulary(
  {
    pendiente: WAITS,
    en_progreso: { label: 'En progreso', tone: 'info' },
    completado: { label: 'Completado', tone: 'success' },
    desuscrito: {
      label: 'Desuscrito',
      tone: 'warning',
      look: 'bg-orange-500/12 text-orange-800 dark:text-orange-300',
    },
    excluido: { label: 'Excluido', tone: 'error' },
  },
  WAITS,
)

export const sendStates = defineVocabulary(
  {
    pendiente: WAITS,
    enviando: { label: 'Enviando', tone: 'info' },
    enviado: { label: 'Enviado', tone: 'success' },
    entregado: {
      label: 'Entregado',
      tone: 'success',
      look: 'bg-teal-500/12 text-teal-800 dark:text-teal-300',
    },
    fallido: { label: 'Fallido', tone: 'error' },
  },
  WAITS,
)

/** What each person's own words stand for in a text. */
export const campaignMergeVariables = [
  { key: '{{nombre}}', label: 'Nombre', description: 'Nombre del contacto' },
  { key: '{{apellido}}', label: 'Apellido', description: 'Apellido del contacto' },
  { key: '{{email}}', label: 'Email', description: 'Email del contacto' },
  { key: '{{empresa}}', label: 'Empresa', description: 'Empresa del contacto' },
  { key: '{{telefono}}', label: 'Teléfono', description: 'Teléfono del contacto' },
  { key: '{{cargo}}', label: 'Cargo', description: 'Cargo del contacto' },
  { key: '{{nombre_campana}}', label: 'Campaña', description: 'Nombre de esta campaña' },
  { key: '{{link_desuscripcion}}', label: 'Desuscribirse', description: 'Link para desuscribirse' },
] as const

/**
 * The steps as a campaign of this kind sends them. The first goes to everybody at once, whatever it waited for in an
 * earlier place, and where there is one channel, no step keeps another one that nobody can see.
 */
export const settledSteps = <Step extends CampaignStep>(steps: readonly Step[], tipo: CampaignKind): Step[] =>
  steps.map((step, place) => {
    const settled: Partial<CampaignStep> = {
      numero_paso: place + 1,
      ...(tipo !== 'mixta' && { canal: tipo }),
      ...(place === 0 && { condicion_tipo: 'siempre', dias_espera: 0, horas_espera: 0 }),
    }
    // The same one, where nothing changes: a key in one step draws no other again.
    const isSettled = (Object.keys(settled) as (keyof CampaignStep)[]).every(
      name => step[name] === settled[name],
    )
    return isSettled ? step : { ...step, ...settled }
  })

const isId = (piece: string) =>
  /^\d+$/.test(piece) && Number(piece) > 0 && Number.isSafeInteger(Number(piece))

const piecesOf = (text: string) =>
  text
    .split(',')
    .map(piece => piece.trim())
    .filter(Boolean)

/** Companies and contacts, as people paste their ids: "12, 15, abc" are 12 and 15. */
export const idsIn = (text: string): number[] => [...new Set(piecesOf(text).filter(isId).map(Number))]

/** What of it is no id: "abc", or "1.234". */
export const strayIn = (text: string): string[] => piecesOf(text).filter(piece => !isId(piece))
