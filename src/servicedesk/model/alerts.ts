/**
 * Describes the settings of the desk's alert mails and the tickets they list, and makes both fit
 * to show. Stored settings pass through withUsual, which lays them over the usual ones, so that
 * even null or a half-filled record gives a complete config. alertState turns the id of a ticket's
 * state into readable text.
 */
export type AlertRecipient = { email: string; tipo: 'to' | 'cc' }

/** Which tickets the desk hears of by mail, when, and in which words. */
export type AlertEmailConfig = {
  alertas_activas: boolean
  emails_destinatarios: (AlertRecipient | string)[]
  hora_envio: string
  frecuencia_envio: string
  /** From Monday, 1, to Sunday, 7. */
  dias_envio: number[]
  dias_anticipacion: number
  incluir_vencidos: boolean
  incluir_proximos_vencer: boolean
  incluir_sin_gestion: boolean
  incluir_tickets_del_dia: boolean
  dias_sin_gestion: number
  asunto_email: string
  asunto_email_tickets_del_dia: string
  mensaje_intro: string
  mensaje_intro_tickets_del_dia: string
}

const GREETING = 'Buenos días, esperando que todos se encuentren muy bien.'

/**
 * Alerts are off and have no recipients until stored settings say otherwise.
 */
const USUAL_ALERTS: AlertEmailConfig = {
  alertas_activas: false,
  emails_destinatarios: [],
  hora_envio: '09:00',
  frecuencia_envio: 'diario',
  dias_envio: [],
  dias_anticipacion: 0,
  incluir_vencidos: true,
  incluir_proximos_vencer: true,
  incluir_sin_gestion: true,
  incluir_tickets_del_dia: false,
  dias_sin_gestion: 7,
  asunto_email: 'Alerta QPL: Tickets Vencidos',
  asunto_email_tickets_del_dia: 'Tickets del Día - Atención Programada',
  mensaje_intro: `${GREETING}\n\nSe adjunta listado de tickets vencidos según fecha de agendamiento.`,
  mensaje_intro_tickets_del_dia: `${GREETING}\n\nSe adjunta listado de tickets que deben atenderse HOY.`,
}

/** A stored "no" stays; every other value that says nothing takes the usual one. */
export function withUsual(stored: Partial<AlertEmailConfig> | null | undefined): AlertEmailConfig {
  // For the incluir_ switches false is an answer and only null or undefined is dropped; elsewhere
  // 0, false and empty text are dropped too. With incluir_vencidos false, dias_sin_gestion 0 and
  // an empty hora_envio stored, the result has false, 7 and "09:00". An empty list counts as a
  // value and stays.
  const kept = Object.entries(stored ?? {}).filter(([name, value]) =>
    name.startsWith('incluir_') ? value !== null && value !== undefined : Boolean(value),
  )
  return { ...USUAL_ALERTS, ...Object.fromEntries(kept) }
}

/** A ticket as the mails and their previews list it. */
export type AlertTicket = {
  id: number
  numero: string
  comercio: string
  estado: string
  fecha?: string | null
  tecnico?: string | null
  /** Why it is listed. */
  motivo: string
}

const STATES: Record<string, string> = {
  nuevo: 'Nuevo',
  en_proceso: 'En Proceso',
  coordinado: 'Coordinado',
  enviado_a_qpl: 'Enviado a QPL',
  pendiente_cliente: 'Pendiente Cliente',
  cerrado: 'Cerrado',
}

/**
 * An unlisted state is written with spaces and capitals, so "en_espera" reads "En Espera". The
 * pattern takes any Unicode letter, accented ones included.
 */
export function alertState(estado: string | null | undefined): string {
  if (!estado) return '-'
  return (
    STATES[estado] ?? estado.replaceAll('_', ' ').replace(/(^|\s)\p{L}/gu, letter => letter.toUpperCase())
  )
}
