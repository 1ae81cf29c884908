/*
 * Checks the functions behind the composer without rendering anything: filled replies, contact
 * cards, reply options, targets for forwarding and summaries of messages. `chat` builds a
 * conversation from a few defaults, and the clock is held at a fixed time during each test, so
 * texts with a date or an hour can be compared exactly.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { InboxConversation, InboxMessage } from '@/messaging/model/officialInbox'
import { filledReply, placeholdersOf } from '@/messaging/model/quickReplies'
import { summaryOf } from '@/messaging/officialInbox/composer/forward/messageSummary'
import { targetName, targetsFor } from '@/messaging/officialInbox/composer/forward/targets'
import { withOption } from '@/messaging/officialInbox/composer/options/quickReplyOptions'
import { cardOf, EMPTY_CONTACT } from '@/messaging/officialInbox/composer/sends/contactCards'

const chat = (id: number | string, fields: Partial<InboxConversation> = {}): InboxConversation => ({
  ...{ id, estado: 'abierta', asignado_a: null, no_leidos: 0 },
  ...{ ultimo_mensaje: null, ultimo_mensaje_at: null },
  ...fields,
})

// Months count from 0, so 2 is March. The row with `[fecha] [Hora]` gets its "05-03-2025 09:07"
// from this local time.
beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 5, 9, 7) }))
afterEach(() => vi.useRealTimers())

it('fills a reply in one pass with what is known, and leaves the rest to the agent', () => {
  const conversation = chat(1, { nombre_contacto: 'Rosa', telefono: '56911112222' })
  const client = { comercio: { nombre_fantasia: '[Contacto] $& SpA', codigo: 'C-1' }, contacto: null }
  const known = { conversation, client, agent: 'Felipe' }
  // The trade name itself holds a placeholder and `$&`, which `String.replace` would read as "the
  // match" in a replacement string; both must come out untouched. Placeholders without a known
  // value stay as they are, and so does `[constructor]`, a name that plain objects inherit and a
  // careless lookup would find.
  const filled: [string, string][] = [
    ['[Comercio], [comercio]', '[Contacto] $& SpA, [Contacto] $& SpA'],
    ['[Contacto] [TELEFONO] [Codigo Comercio]', 'Rosa 56911112222 C-1'],
    ['[fecha] [Hora] [Agente]', '05-03-2025 09:07 Felipe'],
    ['[Serie] [Incidente] [Direccion] [constructor]', '[Serie] [Incidente] [Direccion] [constructor]'],
  ]
  for (const [text, result] of filled) expect(filledReply(text, known)).toBe(result)
  // Without a client, the shop's placeholder falls back to the name of the contact.
  expect(filledReply('[Comercio]', { ...known, client: null })).toBe('Rosa')
  // Names come without brackets, each once, in the order in which they first appear.
  expect(placeholdersOf('[Hora] y [Fecha], [Hora]')).toEqual(['Hora', 'Fecha'])
})

it('makes a contact card without what is empty', () => {
  const entry = { ...EMPTY_CONTACT, nombre: 'Ana', telefono: '+56 9 1111-2222' }
  expect(cardOf(entry)).toEqual({
    name: { formatted_name: 'Ana', first_name: 'Ana' },
    phones: [{ phone: '56911112222', type: 'CELL' }],
  })
  expect(cardOf({ ...entry, empresa: 'Boldos' }).org).toEqual({ company: 'Boldos' })
})

it('adds options with distinct titles, thirteen at most', () => {
  const first = withOption([], ' Sí me  interesa ')
  // The title is trimmed but keeps its two inner spaces; in the payload that run becomes one
  // underscore, and the accent stays.
  expect(first).toEqual([{ content_type: 'text', title: 'Sí me  interesa', payload: 'SÍ_ME_INTERESA' }])
  // `withOption` returns either the new list or a complaint as a string. This narrows the type for
  // the lines below.
  if (typeof first === 'string') return
  expect(withOption(first, 'sí me  INTERESA')).toBe('Ya existe una opción con ese título')
  expect(withOption(first, ' ')).toBe('El título del botón no puede estar vacío')
  // The title is a new one, so only the count can be the reason for the refusal.
  expect(withOption(Array(13).fill(first[0]), 'Otra')).toBe('Máximo 13 opciones de respuesta rápida')
})

it('finds where a message can go on to, on every channel', () => {
  const source = chat(1, { telefono: '56911112222' })
  const phone = chat(2, { telefono: '56933334444', nombre_contacto: 'Librería Sur' })
  const social = chat(2, { canal: 'instagram', username: 'donlucho' })
  // The temporary chat has the same phone as `phone` yet is never found, and neither is the source
  // itself: '9 1111' fits only its number and gives nothing. Case, accents, spaces and the plus
  // don't matter to the search.
  const all = [chat('temp-1', { telefono: '56933334444' }), source, phone, social]
  const found: [string, InboxConversation[]][] = [
    ['', [phone, social]],
    ['LIBRERIA', [phone]],
    ['+56 9 3333', [phone]],
    ['Lucho', [social]],
    ['9 1111', []],
  ]
  for (const [search, targets] of found) expect(targetsFor(all, source, search)).toEqual(targets)
  // A phone gets a plus unless it has one, and is preferred to the contact's name: 'Librería Sur'
  // doesn't appear.
  expect([phone, social, chat(3, { telefono: '+569 1' })].map(targetName)).toEqual([
    '+56933334444',
    'donlucho',
    '+569 1',
  ])
})

// Text is cut after 50 characters and a caption after 30, so 51 and 31 are the first lengths to
// get dots. Without content the label stands alone, except that a document is called 'Archivo'.
it.each([
  ['text', 'a'.repeat(51), `${'a'.repeat(50)}...`],
  ['image', 'b'.repeat(31), `📷 Imagen: ${'b'.repeat(30)}...`],
  ['image', null, '📷 Imagen'],
  ['document', null, '📄 Documento: Archivo'],
  ['contacts', null, 'Mensaje'],
])('sums up a message of kind %s', (tipo, contenido, text) => {
  const message = { id: 1, conversacion_id: 1, direccion: 'entrante', tipo, contenido } as InboxMessage
  expect(summaryOf(message).text).toBe(text)
})
