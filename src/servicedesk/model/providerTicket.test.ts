/*
 * Pins how a provider ticket's loosely shaped data is read: which slot counts as agreed, what a
 * pick-up record holds, and how an address fits on one line. The slot cases run through agreedSlot
 * and then slotDay, so an expected day covers both the choice and its formatting.
 */
import { expect, it } from 'vitest'
import {
  agreedSlot,
  type ProviderTicketRecord,
  providerPickup,
  slotDay,
  visitAddress,
} from './providerTicket'

/**
 * The two slots differ only in their day, so the day shown tells which one was picked.
 */
const slot = { fecha: '2025-03-04', hora_inicio: '09:00', hora_fin: '13:00' }
const other = { ...slot, fecha: '2025-03-05' }

it.each<[string, Partial<ProviderTicketRecord>, string]>([
  [
    'the accepted proposal',
    {
      horario_alternativo_aceptado: 2,
      horario_propuesto_2: slot,
      horario_seleccionado: 1,
      fecha_hora_1: other,
    },
    '04/03/2025',
  ],
  [
    'the chosen offer where the proposal is gone',
    { horario_alternativo_aceptado: 2, horario_seleccionado: 1, fecha_hora_1: other },
    '05/03/2025',
  ],
  ['a slot that came as text', { horario_seleccionado: 1, fecha_hora_1: JSON.stringify(slot) }, '04/03/2025'],
  [
    'text that is no slot',
    { horario_seleccionado: 1, fecha_hora_1: 'martes por la tarde' },
    'martes por la tarde',
  ],
  ['a slot without its day', { horario_seleccionado: 1, fecha_hora_1: '{"fecha":{"a":1}}' }, '-'],
  ['nothing', { horario_alternativo_aceptado: 0 }, '-'],
])('shows %s', (_, ticket, day) => {
  expect(slotDay(agreedSlot({ id: 1, numero_ticket: '1', ...ticket }))).toBe(day)
})

// The null in series becomes empty text and is dropped, 7 becomes '7', and fotos is a bare string
// instead of a list, so it reads as empty.
it('reads what was picked up from a record or its text, whatever stands in it', () => {
  const datos = { nombre_entrega: 'Rosa', cantidad_equipos: 2, series: ['A', null, 7], fotos: 'a.jpg' }
  for (const datos_retiro of [datos, JSON.stringify(datos)] as ProviderTicketRecord['datos_retiro'][]) {
    expect(providerPickup({ datos_retiro })).toMatchObject({
      nombre_entrega: 'Rosa',
      cantidad_equipos: '2',
      series: ['A', '7'],
      fotos: [],
      contacto_entrega: '',
    })
  }
  // The first is broken JSON; the other two parse, but not to an object.
  for (const datos_retiro of ['{', 'null', '"text"']) expect(providerPickup({ datos_retiro })).toBeUndefined()
})

it('names a commune once where the address in one line ends with it', () => {
  const place = { dir_concat: 'Av. Recoleta 531, Recoleta', comuna: 'Recoleta', region: 'Metropolitana' }
  expect(visitAddress(place)).toBe('Av. Recoleta 531, Recoleta, Metropolitana')
})
