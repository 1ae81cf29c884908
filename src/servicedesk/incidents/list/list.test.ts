/*
 * Checks the rules behind the incident list that need no screen: which filters are restored and
 * remembered, when two sets of filters ask the same, which chips they give, how distances read,
 * and how contacts are picked, matched with answers and processed in parallel. The functions are
 * called with plain values, without rendering or a server. Readers such as `name => values[name]
 * ?? ''` stand in for the live list, where an unset filter reads as an empty string.
 */
import { expect, it } from 'vitest'
import { filterChips } from '@/servicedesk/incidents/filters/filterChips'
import {
  questionOf,
  readApplied,
  startFilters,
  toRemember,
} from '@/servicedesk/incidents/filters/listFilters'
import { shownDistance } from '@/servicedesk/incidents/list/distance'
import { contactsOf, failedContacts, sixAtATime } from '@/servicedesk/incidents/sending/templateContacts'

/**
 * Drops the unset filters, so that an expectation names just those that matter.
 */
const nonEmpty = (texts: Record<string, string>) =>
  Object.fromEntries(Object.entries(texts).filter(([, text]) => text !== ''))

it('begins with the remembered filters, and with those of the address where none are remembered', () => {
  const applied = { estado: ['abierto', 'cerrado'], vencidos: '1', rendido: 'all', page: '3' }
  expect(nonEmpty(startFilters(undefined, applied))).toEqual({ estado: 'abierto,cerrado', vencidos: '1' })
  const remembered = {
    estado: ['coordinado'],
    mis_tickets: 1,
    con_tarea: true,
    rendido: 'true',
    proximidad_lat: '-33',
    search: { not: 'a text' },
  }
  // The remembered state wins over the address, while `vencidos`, which isn't remembered, still
  // comes from there. A latitude without its longitude and a search that isn't text don't survive.
  expect(nonEmpty(startFilters(remembered, applied))).toEqual({
    estado: 'coordinado',
    mis_tickets: '1',
    vencidos: '1',
  })
  // Stored data may have any shape: a list, a text or null leaves exactly the filters of the
  // address.
  for (const wrong of [['estado'], 'abierto', null]) {
    expect(startFilters(wrong, applied)).toEqual(readApplied(applied))
  }
})

it('remembers lists as lists, flags as booleans and the order, which goes unsaid while it is the usual one', () => {
  const values: Record<string, string> = { region: 'Biobío,Coquimbo', con_whatsapp: '1', rendido: 'true' }
  const stored = toRemember(name => values[name] ?? '')
  expect(stored).toMatchObject({
    region: ['Biobío', 'Coquimbo'],
    con_whatsapp: true,
    sin_whatsapp: false,
    sort: 'created_at',
    direction: 'desc',
  })
  // `rendido` had a value, yet it isn't carried over to the next visit.
  expect(stored).not.toHaveProperty('rendido')
  expect(nonEmpty(startFilters(stored, {}))).toEqual({ region: 'Biobío,Coquimbo', con_whatsapp: '1' })
  // The opposite direction isn't the usual order, so this time both parts are spelled out.
  const turned = startFilters({ ...stored, direction: 'asc' }, {})
  expect([turned.sort, turned.direction]).toEqual(['created_at', 'asc'])
})

it('takes a zero for no place, and another order or page for the same question', () => {
  const near = { proximidad_lat: '-33.4', proximidad_lng: '-70.6', proximidad_radio: '5' }
  expect(nonEmpty(readApplied({ ...near, ordenar_distancia: false }))).toEqual(near)
  // A zero longitude voids the latitude and radius too, as the three make sense only together.
  expect(nonEmpty(readApplied({ ...near, proximidad_lng: 0 }))).toEqual({})
  // Neither the space at the end nor the order or page size makes it another question; one letter
  // less in the search does.
  expect(questionOf({ search: 'ana ', sort: 'estado' })).toBe(questionOf({ search: 'ana', per_page: 50 }))
  expect(questionOf({ search: 'ana' })).not.toBe(questionOf({ search: 'an' }))
})

it('has a chip for each filter, which takes away its own value only', () => {
  const values: Record<string, string> = {
    estado: 'abierto,raro',
    agente_id: '4,99',
    region: 'A,B,C',
    proximidad_lat: '-33',
    proximidad_radio: '5',
    tecnico_id: '5',
    vencidos: '1',
    rendido: 'false',
    search: 'panadería',
  }
  const people = { agentes: [{ id: 4, name: 'Ana Poblete' }], tecnicos: [{ id: 5, nombre: 'Matías' }] }
  // Two states give two chips but three regions share one. Unknown values still get a chip with
  // what is known of them: "raro" as it stands and agent 99 by number. The search text gets none.
  const chips = filterChips(name => values[name] ?? '', people)
  expect(chips.map(({ label }) => label)).toEqual([
    'Abierto',
    'raro',
    'Agente: Ana Poblete',
    'Agente: 99',
    '3 regiones',
    '📍 5km',
    'Téc: Matías',
    'Vencidos',
    'No Rendidos',
  ])
  // Removing one state leaves the other, whereas the shared chip clears all three regions.
  expect(chips[0]!.removal).toEqual({ estado: 'raro' })
  expect(chips[4]!.removal).toEqual({ region: '' })
})

// The first case gives both distances, and the 1.5 km by car win over the 9 in a straight line.
// The others sit right on a limit: 15 is no longer below 15, nor 2 below 2, so each takes the next
// ink.
it.each([
  [
    { distancia_metros: 1500, duracion_texto: '4 min' },
    9,
    '🚗 1.5 km',
    'success',
    'Distancia en auto (4 min)',
  ],
  [undefined, 15, '📏 15.0 km', 'error', 'Distancia en línea recta (aprox.)'],
  [undefined, 2, '📏 2.0 km', 'yellow', 'Distancia en línea recta (aprox.)'],
])('shows how far it is: %o, %d', (driving, distancia_km, text, ink, hint) => {
  expect(shownDistance({ distancia_km }, driving)).toEqual({ text, ink: expect.stringContaining(ink), hint })
})

it('writes to mobiles only, and to nobody twice', () => {
  const person = (id: number, telefono: string) => ({
    id,
    telefono,
    contacto: `P${id}`,
    codigo_comercio: 'C',
  })
  // Person 2 has no mobile number and 4 has none at all. Person 1 is on both lists but comes out
  // once, and 3 counts although the number lacks prefix and spaces.
  const own = [person(1, '+56 9 8123 4410'), person(2, '2 2345 6789')]
  const comercio = { id: 1, contactos: [person(1, '+56 9 8123 4410'), person(3, '981234411'), person(4, '')] }
  expect(contactsOf({ contactos: own, comercio }).map(({ id }) => id)).toEqual([1, 3])
})

// Each case gives the names written to, the answers in the order they came, and the places
// expected to have failed. Order is trusted when the names line up; otherwise a name must be
// unique, so in the last case the failed "Ana" could be either and nobody is reported.
it.each([
  [
    'by their place',
    ['Ana', 'Ana'],
    [
      ['Ana', 'enviado'],
      ['Ana', 'fallido'],
    ],
    [1],
  ],
  [
    'by name',
    ['Ana', 'Luis'],
    [
      ['Luis', 'fallido'],
      ['Ana', 'enviado'],
    ],
    [1],
  ],
  [
    'by a name that others share: nobody',
    ['Ana', 'Ana', 'Luis'],
    [
      ['Luis', 'enviado'],
      ['Ana', 'fallido'],
    ],
    [],
  ],
] as [string, string[], [string, string][], number[]][])(
  'finds who got no message %s',
  (_, names, answers, failed) => {
    // The place in the list serves as id, so a result of 1 means the second name.
    const sent = names.map((contacto, id) => ({ id, contacto }))
    const details = answers.map(([contacto, estado]) => ({ contacto, estado }))
    expect(failedContacts(sent, details).map(({ id }) => id)).toEqual(failed)
  },
)

it('asks six things at a time, and answers in their order', async () => {
  let running = 0
  let most = 0
  // Earlier numbers wait longer (0 for 20 ms, 5 for 15), so within the first six the last ends
  // first, and answers gathered as they finish would be out of order.
  const answers = await sixAtATime([...Array(20).keys()], async number => {
    most = Math.max(most, ++running)
    await new Promise(resolve => setTimeout(resolve, 20 - number))
    running--
    return number * 2
  })
  // Exactly six: running fewer at once would fail as well as running more.
  expect(most).toBe(6)
  expect(answers).toEqual([...Array(20).keys()].map(number => number * 2))
})
