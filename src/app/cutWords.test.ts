/*
 * Rests the pointer on elements with cut and uncut words, and checks which of them gets a title
 * and that it goes again when the pointer moves on.
 */
import { expect, test } from 'vitest'
import { tellCutWords } from './cutWords'

test('the pointer is told cut words as they are now, and no others', () => {
  document.body.innerHTML = `
    <p class="truncate" id="cut">Panadería <b>La Espiga</b></p>
    <p class="truncate" id="whole">Gimnasio Pulso</p>
    <p title="Con nombre"><i class="truncate" id="named">Óptica</i></p>`
  const find = (id: string) => document.getElementById(id)!
  // An own property hides the measured width: 300 counts as cut wherever clientWidth is smaller.
  for (const id of ['cut', 'named']) Object.defineProperty(find(id), 'scrollWidth', { value: 300 })
  tellCutWords()
  const rest = (element: Element) => element.dispatchEvent(new Event('pointerover', { bubbles: true }))

  rest(find('cut').querySelector('b')!)
  expect(find('cut').title).toBe('Panadería La Espiga')
  for (const id of ['whole', 'named']) {
    rest(find(id))
    // 'whole' isn't cut and 'named' already stands inside a title, so neither gets one.
    expect([find('cut').title, find(id).title]).toEqual(['', ''])
  }
})
