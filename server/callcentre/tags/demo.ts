/*
 * Fills six lists of the call centre with sample rows. The rows go straight into their
 * collections, without the rules that the routes apply to what users send, so they can hold cases
 * such as a schedule without a name. The lists don't refer to each other, so their order is free.
 */
import { assistants, automations, dispositions, intervals, schedules, tags } from '../records'

const TAGS: [name: string, color: string, description?: string][] = [
  ['Urgente', '#ef4444', 'Se devuelve la llamada en menos de una hora'],
  ['Cliente nuevo', '#22c55e'],
  ['Reclamo', '#f59e0b', 'Pasa a la supervisora'],
  ['Facturación', '#6366f1'],
  ['Encuesta', '#8b5cf6', 'Aceptó responder'],
]

/** How the call centre sorts its calls, when it answers, and what it does by itself. */
export default function demo() {
  // A tag without a third element gets null as its description, not undefined.
  for (const [name, color, description = null] of TAGS) tags.create({ name, color, description })
  // The cast lets rows of one and of two elements be taken apart alike. All dispositions get the
  // same colour.
  for (const [name, description = null] of [
    ['Resuelto en la llamada'],
    ['Requiere visita', 'Se creó un incidente'],
    ['Volver a llamar', 'El cliente pidió otro horario'],
    ['Número equivocado'],
  ] as [string, string?][])
    dispositions.create({ name, description, color: '#3b82f6' })

  // The third interval holds at any hour and on any weekday, but only on 18 and 19 September. The
  // last one has null, as its hours aren't set.
  for (const [name, interval, description] of [
    ['Horario de oficina', '09:00-18:30,mon-fri,*,*', 'Sin colación'],
    ['Sábado', '10:00-14:00,sat,*,*', null],
    ['Fiestas Patrias', '*,*,18-19,sep', 'Mensaje especial'],
    ['Turno de noche', null, 'Todavía sin horas'],
  ] as const)
    intervals.create({ name, interval, description })
  schedules.create({ name: 'Atención general', description: 'Oficina y sábado' })
  schedules.create({ name: 'Emergencias', description: 'Siempre abierto' })
  // Leaves both fields null, so that the empty case is among the samples.
  schedules.create({ name: null, description: null })

  assistants.create({
    name: 'Recepcionista',
    instructions: 'Saluda, pregunta el motivo de la llamada y la deriva a la cola que corresponde.',
    model: 'gpt-4',
  })
  assistants.create({
    name: 'Estado de órdenes',
    instructions: 'Pide el número de la orden y cuenta en qué está, sin dar datos de otros clientes.',
    model: 'gpt-4',
  })
  automations.create({
    name: 'Devolver llamadas perdidas',
    channel: 'voice',
    description: 'Marca de nuevo a los diez minutos, dos veces como máximo.',
  })
  automations.create({
    name: 'Aviso fuera de horario',
    channel: 'chat',
    description: 'Responde con el horario y deja la conversación para el día siguiente.',
  })
  automations.create({ name: 'Confirmar visita', channel: 'sms', description: 'La tarde anterior.' })
}
