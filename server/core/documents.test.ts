/*
 * Checks PDFs by searching their bytes as text, and the line breaking by itself, without a PDF.
 */
import { expect, it } from 'vitest'
import { pdf } from './documents'
import { wrapped } from './documents/letters'

const table = (count: number) => ({
  columns: [
    { title: 'Equipo', share: 3 },
    { title: 'Total', right: true },
  ],
  rows: Array.from({ length: count }, (_, index) => [`Serie (${index})`, '$ 1.000']),
})
/**
 * Latin-1 makes one character of each byte, so positions in the text are those in the file.
 */
const textOf = (count: number) =>
  Buffer.from(pdf({ title: 'Señal — 5 €', table: table(count), totals: [['Neto', '$ 9']] })).toString(
    'latin1',
  )

it('goes on on further pages under the same heading, and finds each of its parts again', () => {
  expect(textOf(3).match(/\/Type \/Page /g)).toHaveLength(1)
  const long = textOf(80)
  const pages = long.match(/\/Type \/Page /g)!.length
  expect(pages).toBeGreaterThan(2)
  expect(long.match(/\(Equipo\)/g)).toHaveLength(pages)
  expect(long).toContain(`(Página ${pages} de ${pages})`)
  expect(long).toContain('(Serie \\(79\\))')
  // The dash and the euro sign are single bytes in the Windows-1252 encoding, 97 and 80 in
  // hexadecimal.
  expect(long).toContain('(Señal \x97 5 \x80)')
  // Each entry of the cross-reference table gives the byte at which an object begins. Objects
  // count from 1, the index from 0.
  for (const [index, [, place]] of [...long.matchAll(/^(\d{10}) 00000 n/gm)].entries()) {
    expect(long.slice(Number(place))).toMatch(new RegExp(`^${index + 1} 0 obj`))
  }
})

it('breaks lines between words, and words only where they fit no line', () => {
  expect(wrapped('Retiro de terminales en bodega', 10, 80)).toEqual(['Retiro de', 'terminales en', 'bodega'])
  const cut = wrapped('serie 0123456789012345678901234567890', 10, 80)
  expect(cut.length).toBeGreaterThan(2)
  // Joined again, the pieces show that cutting lost no character but the blank.
  expect(cut.join('')).toBe('serie0123456789012345678901234567890')
})
