/*
 * Checks the functions that turn channel events into notifications: the wording and link of ticket
 * events, which gateway messages become entries, whom a notice is for, and which sound wins. The
 * cases call these functions directly with partial events and compare the results, so nothing is
 * mocked and no order of calls matters.
 */
import { expect, it } from 'vitest'
import { type GatewayMessageEvent, gatewayNotification } from '@/shell/notifications/gatewayMessage'
import { isFor } from '@/shell/notifications/notification'
import { soundOf } from '@/shell/notifications/sounds'
import { type RealtimeTicketEvent, ticketNotification } from '@/shell/notifications/ticketEvents'

const PAGE = '/qpl/mi-panel/ver-ticket'

// The rows leave out or double some fields to show what stands in for what: `ticket_id` 12 wins
// over `incidente_id` 7, so the link ends in /12, while 7 is used when it comes alone. The empty
// `ticket_numero` gives way to `incidente_numero` 8.
it.each<[event: string, data: RealtimeTicketEvent, titulo: string, mensaje: string, url: string]>([
  ['.ticket.creado', {}, '🎫 Nuevo Ticket Asignado', 'Ticket  creado para comercio', `${PAGE}/`],
  [
    '.ticket.creado',
    { mensaje: 'Listo', ticket_id: 12, incidente_id: 7 },
    '🎫 Nuevo Ticket Asignado',
    'Listo',
    `${PAGE}/12`,
  ],
  [
    '.ticket.actualizado',
    { numero_ticket: 'Q-1', incidente_id: 7 },
    '🔄 Ticket Actualizado',
    'Ticket Q-1 - Estado: actualizado',
    `${PAGE}/7`,
  ],
  [
    '.tecnico.asignado',
    { numero_ticket: 'Q-1', tecnico: { name: 'Ana' }, ticket_id: 1 },
    '👤 Técnico Asignado',
    'Técnico Ana asignado al ticket Q-1',
    `${PAGE}/1`,
  ],
  [
    '.ticket.qpl.registrado',
    { ticket_qpl: 55, incidente_numero: 8, ticket_id: 1 },
    '🎫 Ticket QPL Registrado',
    'Ticket QPL 55 registrado para KVR# 8',
    `${PAGE}/1`,
  ],
  [
    '.ticket.cerrado',
    { resultado: 'exitoso', numero_ticket: 'Q-1', ticket_id: 1 },
    '✅ Ticket Cerrado (Exitoso)',
    'Ticket Q-1 cerrado',
    `${PAGE}/1`,
  ],
  [
    '.ticket.cerrado',
    { mensaje: 'corto', mensaje_extendido: 'largo', ticket_id: 1 },
    '⚠️ Ticket Cerrado (Sin Éxito)',
    'largo',
    `${PAGE}/1`,
  ],
  [
    '.fechas.actualizadas',
    { ticket_numero: '', incidente_numero: 8, ticket_id: 1 },
    '📅 Fechas Actualizadas',
    'Se actualizaron las fechas del ticket 8',
    `${PAGE}/1`,
  ],
])('%s with %o', (event, data, titulo, mensaje, url) => {
  // `toMatchObject` compares just the fields named here; `tipo` and the ids in `data` may be
  // anything.
  expect(ticketNotification(event, data)).toMatchObject({ titulo, mensaje, data: { url } })
})

/**
 * Nobody's conversation, in company 2 like the user of these cases. Where a case needs another
 * one, it overrides a single field.
 */
const conversacion = { id: 3, empresa_id: 2, asignado_a: null, nombre_contacto: 'Rosa', telefono: '569' }
/**
 * Ten characters more than the 50 that an entry quotes.
 */
const text = 'a'.repeat(60)

it.each<[string, GatewayMessageEvent, string | null]>([
  [
    'a long text',
    { mensaje: { direccion: 'entrante', contenido: text }, conversacion },
    `Rosa: ${text.slice(0, 50)}`,
  ],
  [
    'a file from a number',
    { mensaje: { direccion: 'entrante' }, conversacion: { ...conversacion, nombre_contacto: '' } },
    '569: Archivo adjunto',
  ],
  [
    'the user’s own chat',
    {
      mensaje: { direccion: 'entrante', contenido: 'Hola' },
      conversacion: { ...conversacion, asignado_a: 4 },
    },
    'Rosa: Hola',
  ],
  [
    'a colleague’s chat',
    { mensaje: { direccion: 'entrante' }, conversacion: { ...conversacion, asignado_a: 9 } },
    null,
  ],
  [
    'another company',
    { mensaje: { direccion: 'entrante' }, conversacion: { ...conversacion, empresa_id: 3 } },
    null,
  ],
  ['an answer', { mensaje: { direccion: 'saliente' }, conversacion }, null],
  ['nothing', { mensaje: null }, null],
])('makes an entry of a gateway message only where it concerns the user: %s', (_, event, mensaje) => {
  // The user is number 4 of company 2. `null` stands for no entry at all.
  expect(gatewayNotification(event, { id: 4, tenant: 2 })?.mensaje ?? null).toBe(mensaje)
})

it('takes notices for everyone and for the user', () => {
  // The first three ids are falsy and so address everyone; 4 is the user himself, 5 somebody else.
  expect([null, 0, undefined, 4, 5].map(usuario_id => isFor({ usuario_id }, 4))).toEqual([
    true,
    true,
    true,
    true,
    false,
  ])
})

it('prefers the sound of the category, then the event’s, then the one it names', () => {
  // Each expectation drops the source that won before, so that the next one shows. With none left
  // the result is undefined, and the caller picks a sound.
  const sonido_predefinido = 'ding'
  expect(soundOf({ categoria: { sonido_url: '/a' }, sonido_url: '/b', sonido_predefinido })).toBe('/a')
  expect(soundOf({ categoria: {}, sonido_url: '/b', sonido_predefinido })).toBe('/b')
  expect(soundOf({ sonido_predefinido })).toBe('/sounds/ding.mp3')
  expect(soundOf({})).toBeUndefined()
})
