import type { VariableGroup } from '@/ui/TextWithVariables'

/**
 * Texts that agents use again: a `template` may say whatever is known of an incident or a CRM record, a `respuesta` is
 * one of the inbox's quick replies.
 */
export type MessageTemplateKind = 'template' | 'respuesta'

export type MessageTemplateEntry = {
  id: number
  nombre: string
  descripcion?: string | null
  activo: boolean
  categoria?: string | null
  /** What brings it up in the composer: "/saludo". */
  atajo?: string | null
  mensaje: string
  /** Quick replies only. */
  favorito?: boolean
}

const group = (titulo: string, descriptions: Record<string, string>, [open, close] = ['{{', '}}']) => ({
  titulo,
  variables: Object.entries(descriptions).map(([name, descripcion]) => ({
    variable: `${open}${name}${close}`,
    descripcion,
  })),
})

export const MESSAGE_VARIABLE_GROUPS: VariableGroup[] = [
  group('Ticket / Incidente (QPL)', {
    Incidente: 'Número de incidente/ticket',
    'Tipo de Trabajo': 'Tipo de trabajo del ticket',
    Estado: 'Estado actual del ticket',
    Comercio: 'Nombre fantasía del comercio',
    'Codigo de Comercio': 'Código identificador del comercio',
    'Razon Social': 'Razón social del comercio',
    Direccion: 'Dirección completa del comercio',
    Comuna: 'Comuna del comercio',
    Contacto: 'Nombre del contacto del ticket',
    'Nombre del Contacto': 'Nombre completo del contacto',
    Telefono: 'Teléfono del contacto',
    Tecnico: 'Nombre del técnico asignado',
    Serie: 'Número de serie del equipo',
  }),
  group('CRM - Empresa', {
    'CRM Empresa': 'Nombre de la empresa CRM',
    'CRM RUT': 'RUT de la empresa CRM',
    'CRM Razon Social': 'Razón social de la empresa',
    'CRM Giro': 'Giro comercial de la empresa',
    'CRM Industria': 'Industria de la empresa',
    'CRM Direccion': 'Dirección de la empresa CRM',
    'CRM Comuna': 'Comuna de la empresa CRM',
    'CRM Telefono Empresa': 'Teléfono de la empresa',
    'CRM Email Empresa': 'Email de la empresa',
    'CRM Sitio Web': 'Sitio web de la empresa',
  }),
  group('CRM - Contacto', {
    'CRM Nombre Contacto': 'Nombre completo del contacto CRM',
    'CRM Nombre': 'Nombre del contacto',
    'CRM Apellido': 'Apellido del contacto',
    'CRM Cargo': 'Cargo del contacto',
    'CRM Email Contacto': 'Email del contacto CRM',
    'CRM Telefono Contacto': 'Teléfono del contacto CRM',
    'CRM WhatsApp Contacto': 'WhatsApp del contacto CRM',
    'CRM Rol Decision': 'Rol de decisión del contacto',
  }),
  group('Sistema', {
    Agente: 'Nombre del agente actual',
    Fecha: 'Fecha actual (DD/MM/YYYY)',
    Hora: 'Hora actual (HH:MM)',
  }),
]

export const MESSAGE_VARIABLES = MESSAGE_VARIABLE_GROUPS.flatMap(({ variables }) => variables)

/** What the composer fills in a quick reply, from the open conversation. */
export const QUICK_REPLY_VARIABLES: VariableGroup = group(
  'Conversación',
  {
    Comercio: 'Nombre del comercio',
    Contacto: 'Nombre del contacto',
    'Codigo Comercio': 'Código del comercio',
    Fecha: 'Fecha de hoy',
    Hora: 'Hora actual',
    Direccion: 'Dirección del comercio',
    Comuna: 'Comuna del comercio',
    Telefono: 'Teléfono del contacto',
    Serie: 'Se completa a mano',
    Incidente: 'Número del incidente vinculado',
    Agente: 'Tu nombre',
  },
  ['[', ']'],
)

const bracketed = new Set(QUICK_REPLY_VARIABLES.variables.map(({ variable }) => variable.toLowerCase()))

/** The placeholders of a text as they are written, each once. Other words in square brackets are only words. */
export function placeholdersIn(text: string, kind: MessageTemplateKind): string[] {
  const found =
    kind === 'template'
      ? text.match(/\{\{[^{}]+\}\}/g)
      : text.match(/\[[^[\]]+\]/g)?.filter(word => bracketed.has(word.toLowerCase()))
  return [...new Set(found)]
}
