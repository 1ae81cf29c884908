import { defineVocabulary } from '@/ui/vocabulary'

type Text = string | null

/** Whose timeline an activity stands in, under the names that the server's addresses and records use. */
export const ACTIVITY_OWNERS = {
  empresa: 'Modules\\CRM\\Models\\CrmEmpresa',
  contacto: 'Modules\\CRM\\Models\\CrmContacto',
  deal: 'Modules\\CRM\\Models\\CrmDeal',
} as const

export type ActivityOwner = keyof typeof ACTIVITY_OWNERS

/** The addresses of these records, the right to open them, and the field by which a task is about one. */
export const OWNER_LINKS = {
  empresa: { family: 'empresas', field: 'crm_empresa_id', permission: 'ver crm empresas' },
  contacto: { family: 'contactos', field: 'crm_contacto_id', permission: 'ver crm contactos' },
  deal: { family: 'deals', field: 'crm_deal_id', permission: 'ver crm negocios' },
} as const satisfies Record<ActivityOwner, { family: string; field: string; permission: string }>

/** What happened with a company, a contact or a deal, or is planned with them. */
export type CrmActivity = {
  id: number
  actividad_type: (typeof ACTIVITY_OWNERS)[ActivityOwner]
  actividad_id: number
  tipo: 'nota' | 'llamada' | 'email' | 'reunion' | 'tarea' | 'whatsapp' | (string & {})
  titulo?: Text
  descripcion: string
  link_externo?: Text
  /** Local time without a zone, `2025-03-07T14:30`, of tasks and meetings. */
  fecha_programada?: Text
  completada: boolean
  creador_id: number
  /** The chat in which a note was written. */
  conversacion_id?: number | null
  archivos: ActivityFile[]
  created_at: string
}

/** As timelines get it: with its author, and with the deal and the contact it was written about. */
export type TimelineActivity = Omit<CrmActivity, 'creador_id'> & {
  creador?: { nombre: string } | null
  crm_deal?: { titulo: string } | null
  crm_contacto?: { nombre: string; apellido?: Text } | null
}

export type ActivityFile = {
  id: number
  /** `link`, or the kind of a stored file. */
  tipo: string
  link_externo?: Text
  ruta_archivo?: Text
  nombre_archivo?: Text
}

export const activityKinds = defineVocabulary({
  nota: { label: 'Nota', tone: 'warning' },
  llamada: { label: 'Llamada', tone: 'info' },
  email: { label: 'Email', tone: 'primary' },
  reunion: { label: 'Reunión', tone: 'success' },
  tarea: { label: 'Tarea', tone: 'warning' },
  whatsapp: { label: 'WhatsApp', tone: 'success' },
})

export const canBeCompleted = ({ tipo }: Pick<CrmActivity, 'tipo'>) => tipo === 'tarea' || tipo === 'reunion'
