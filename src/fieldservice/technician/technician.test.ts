/*
 * Pins down the wording helpers of ticketTexts and the two kinds of map address that ticketMap
 * builds. The cases lean on incomplete records, since the helpers must give a usable text or count
 * when a street, a result or a whole history is missing.
 */
import { expect, it } from 'vitest'
import { ticketStates } from '@/fieldservice/model/tickets'
import { ticketMap } from '@/fieldservice/technician/ticketMap'
import { dayStates, placeName, reachOf, streetOf, visitCount } from '@/fieldservice/technician/ticketTexts'

it.each([
  [
    'a street without a number',
    { punto_servicio: { direccion: 'Alameda', numero_direccion: '' } },
    'Alameda',
  ],
  [
    'words about the place',
    { punto_servicio: {}, ubicacion_descripcion: 'Camino al faro' },
    'Camino al faro',
  ],
  ['nothing', {}, ''],
])('reads the address of %s', (_case, ticket, street) => {
  expect(streetOf(ticket)).toBe(street)
  // No case names a service point or a client, so placeName falls through to its last choice.
  expect(placeName(ticket)).toBe('Sin asignar')
})

it('counts the visits that ended, in every form they come in', () => {
  // Two of the three count: an unsuccessful visit has ended as well, while a null result means it
  // hasn't.
  const visitas = [{ resultado: 'exitoso' }, { resultado: null }, { resultado: 'sin_exito' }]
  expect(visitCount({ historial_visitas: { visitas } })).toBe(2)
  expect(visitCount({ historial_visitas: JSON.stringify({ visitas }) })).toBe(2)
  // Text that isn't JSON has to count as no visits instead of throwing.
  expect(visitCount({ historial_visitas: 'nonsense' })).toBe(0)
})

it('has words for every state in which a ticket of the day can be', () => {
  expect(ticketStates.values.filter(state => !dayStates.has(state))).toEqual([])
})

it('takes the first telephone of a contact, whatever it is for', () => {
  // The e-mail comes first and the whatsapp entry before the telefono one, so the order of the
  // list decides which number wins.
  const datos = [
    { tipo: 'email', valor: 'ana@cliente.test' },
    { tipo: 'whatsapp', valor: '+56 9 1111 1111' },
    { tipo: 'telefono', valor: '22 222 2222' },
  ] as const
  expect(reachOf({ datos: [...datos] })).toEqual({ phone: '+56 9 1111 1111', email: 'ana@cliente.test' })
})

it('leads to the address once it is known where the way begins, and shows the place before', () => {
  // The ampersand would cut the destination short if ticketMap didn't encode it.
  const ticket = {
    punto_servicio: { direccion: 'Alameda & Ahumada', latitud: '-33.44', longitud: '-70.65' },
  }
  const directions = { from: { lat: -33.4, lng: -70.6 }, mode: 'walking' }
  const way = new URL(ticketMap(ticket, { key: 'k', directions }))
  expect(way.pathname).toMatch(/directions$/)
  expect(Object.fromEntries(way.searchParams)).toEqual({
    key: 'k',
    language: 'es',
    origin: '-33.4,-70.6',
    destination: 'Alameda & Ahumada',
    mode: 'walking',
  })
  // A travel mode alone isn't enough for a route; the place view then prefers the coordinates to
  // the written address.
  const lost = ticketMap(ticket, { key: 'k', directions: { from: undefined, mode: 'walking' } })
  expect(new URL(lost).searchParams.get('q')).toBe('-33.44,-70.65')
})
