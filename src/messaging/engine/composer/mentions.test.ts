/*
 * Pins down how mentions are found: names typed by hand, people chosen from the list, and the
 * search while a name is being typed. The cases share three people, two of them called Ana and one
 * with two surnames, and a last check measures how the time grows with the text.
 */
import { expect, it } from 'vitest'
import { candidates, extractMentions, mentionSearch, mentionsIn } from '@/messaging/engine/composer/mentions'
import { growth, IN_PROPORTION } from '@/test/growth'

const ana = { id: 1, nombre: 'Ana', apellido: 'Pérez' }
const tono = { id: 2, nombre: 'Toño', apellido: 'Núñez Ibáñez' }
const people = [ana, tono, { id: 3, nombre: 'Ana María', apellido: null }]

it.each([
  ['Hola @Ana Pérez', ['Ana Pérez']],
  ['@Ana Pérez, ¿vienes?', ['Ana Pérez']],
  ['@Ana Pérez mañana', []],
  ['@Ana @Toño Núñez Ibáñez', ['Ana', 'Toño Núñez Ibáñez']],
  ['@Ana. Sí, @Ana', ['Ana', 'Ana']],
  ['escribe a hola@Ana@x', []],
])('finds in "%s" the people typed by hand', (text, expected) => {
  expect(extractMentions(text, people)?.map(({ nombre }) => nombre) ?? []).toEqual(expected)
})

it('keeps chosen people while their name stands, in the order of the text', () => {
  const picked = [
    { id: 1, nombre: 'Ana Pérez' },
    { id: 2, nombre: 'Toño Núñez Ibáñez' },
  ]
  const text = 'Que @Toño Núñez Ibáñez lo vea con @Ana Pérez hoy'
  expect(mentionsIn(text, picked, people).map(({ id }) => id)).toEqual([2, 1])
  // Neither name stands: the first lacks its second surname, and a letter follows the other.
  expect(mentionsIn('Que @Toño Núñez lo vea con @Ana Pérezita', picked, people)).toEqual([])
})

it('offers people while a name is being typed, and none once it stands', () => {
  const offered = (text: string) => {
    const search = mentionSearch(text, text.length)
    return search && candidates(search.query, people).map(({ id }) => id)
  }
  expect(offered('Hola @')).toEqual([1, 2, 3])
  // Matches from a later word on and without accents: "nun" begins "nunez ibanez".
  expect(offered('Hola @nun')).toEqual([2])
  expect(offered('Hola @ana p')).toEqual([1])
  expect(offered('Hola @Ana Pérez')).toEqual([])
  expect(offered('Hola @Ana Pérez ')).toEqual([])
  // No search at all, unlike the empty lists above, because a letter precedes the "@".
  expect(offered('ana@perez')).toBeUndefined()
})

it('takes its time in proportion to the text', () => {
  const find = (text: string) => mentionsIn(text, [{ id: 1, nombre: 'a' }], people)
  expect(growth(find, '@a ')).toBeLessThan(IN_PROPORTION)
})
