/*
 * Checks the plain functions behind the incident page with small literal records: merging serials,
 * grouping numbers into chats, reading notes, and the rules for a change of state. Nothing is
 * rendered or requested, and no case depends on another.
 */
import { describe, expect, it } from 'vitest'
import { serialRows } from '@/servicedesk/incidents/page/serialRows'
import type { TerminalSerialRecord } from '@/servicedesk/model/inventory'
import { parseNotes, readNotes } from '@/servicedesk/model/notes'
import { missingFor, targetsOf } from '@/servicedesk/model/stateChange'
import { quickChats } from '@/servicedesk/model/whatsappHistory'

it('tells an incident’s own serials from those that only its tasks found', () => {
  const inventario_series = [{ id: 1, serie: 'AA1', estado: 'verificada' }] as TerminalSerialRecord[]
  // CC3 is found by both tasks, once with a trailing space: it must end up as one serial, with the
  // later task.
  const tasks = [
    { numero_tarea: 1, series_registradas: ['bb2', { serie: 'cc3', estado: '' }] },
    { numero_tarea: 2, series_registradas: ['CC3 '] },
  ]
  const { validated, extra } = serialRows({ series_validadas: 'aa1, Bb2 ,,dd4', inventario_series }, tasks)
  // `aa1` takes its state from the inventory record, `Bb2` counts as `retirada` because task 1
  // found it, and `dd4` is known to neither. Each keeps its spelling, and the gap between the two
  // commas gives no row.
  expect(validated.map(({ serie, task, estado }) => [serie, task, estado])).toEqual([
    ['aa1', undefined, 'verificada'],
    ['Bb2', 1, 'retirada'],
    ['dd4', undefined, 'pendiente'],
  ])
  expect(extra).toMatchObject([{ serie: 'CC3', task: 2 }])
})

it('makes one chat of a number that is written in two ways, and two of two channels', () => {
  const oficial = { tipo: 'oficial' as const }
  const chats = quickChats([
    { ...oficial, telefono: '+56 9 6123 4400' },
    { ...oficial, telefono: '961234400' },
    { tipo: 'textmebot', telefono: '56961234400' },
    { ...oficial, telefono: '1234' },
    { ...oficial, telefono: null },
  ])
  // The first two numbers differ only in spaces and country code, so they count as two messages of
  // one chat. A number too short to complete stays as written, and null gives no chat.
  expect(chats.map(({ telefono, tipo, mensajes }) => [telefono, tipo, mensajes])).toEqual([
    ['+56961234400', 'oficial', 2],
    ['+56961234400', 'textmebot', 1],
    ['1234', 'oficial', 1],
  ])
})

it('reads notes with and without a head', () => {
  const notes = '[07/03/2025 14:20 - Ana Díaz-Soto] Abre a las diez.\nPor atrás.\n\nImportado [sin autor]'
  // A blank line parts two notes, while a single line break stays inside the text. Brackets
  // further on in a note are no head.
  expect(readNotes(notes)).toEqual([
    { when: '07/03/2025 14:20', author: 'Ana Díaz-Soto', text: 'Abre a las diez.\nPor atrás.' },
    { when: '', author: 'Sistema', text: 'Importado [sin autor]' },
  ])
  expect(readNotes(null)).toEqual([])
  // The first hyphen splits the head, even one inside a date: `2025-01-05` leaves `2025` as the
  // time. A head with nothing after it is kept as plain text.
  expect(parseNotes('[2025-01-05 10:20 - Ana] Hola\n\n[ - ] Sola\n\n[10:20 - Ana]')).toEqual([
    { text: 'Hola', head: { when: '2025', author: '01-05 10:20 - Ana' } },
    { text: 'Sola', head: { when: '', author: '' } },
    { text: '[10:20 - Ana]' },
  ])
})

describe('states to choose from', () => {
  const ids = (entries: { id: string }[]) => entries.map(({ id }) => id)

  it('leave out the present one, and offer a closed incident other results alone', () => {
    const open = targetsOf({ estado: 'abierto' })
    expect(ids(open.states)).not.toContain('abierto')
    expect(ids(open.states)).not.toContain('cerrado')
    expect(ids(open.closing)).toContain('incomunicable')
    const closed = targetsOf({ estado: 'cerrado', resultado_cierre: 'exitoso' })
    expect(closed.states).toEqual([])
    expect(ids(closed.closing)).not.toContain('exitoso')
    expect(ids(closed.closing)).not.toContain('mantener_equipo')
  })

  it('ask for somebody who was reached before they ask for a day', () => {
    // Weekdays in any one slot count as a day, here in the third.
    const day = { fecha_agendamiento_3: 'lunes,martes' }
    expect(missingFor('coordinado', { correo_validado: 'a@b.cl', ...day })).toBeUndefined()
    // With a day but nobody reached, the complaint is about the validation; the next line turns
    // this round.
    expect(missingFor('equipo_retirado_call', day)).toMatch('dato de validación antes de cerrar')
    expect(missingFor('equipo_retirado_call', { local_validado: '5' })).toMatch('fecha de agendamiento')
    expect(missingFor('irrecuperable', {})).toBeUndefined()
  })
})
