/*
 * Checks that `dateAs` writes one moment exactly as each listed form spells it, and that code
 * outside `lib` doesn't format dates by itself.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { type DateForm, dateAs } from '@/lib/dates'

it.each<DateForm>([
  'lunes, 5 de mayo de 2025',
  'lunes, 05 de mayo, 14:30',
  'lun, 5 may',
  '05 de mayo de 2025 a las 14:30',
  '5 may 2025, 14:30',
  '05-may',
  '05-05-2025, 14:30:59',
  '05-05-2025, 2:30:59 p. m.',
  '05/05/25',
  '5/5/2025',
])('writes a moment as it says: %s', form => {
  // Month 4 is May, and that day is a Monday. Intl may put no-break spaces into its text, so every
  // blank is made a plain one before comparing.
  expect(dateAs(form, new Date(2025, 4, 5, 14, 30, 59)).replace(/\s/g, ' ')).toBe(form)
})

// `toLocaleString` doesn't say whether it writes a date or a number: `lib/format` has both.
it('is the one place where dates get their words', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).map(name =>
    name.replaceAll('\\', '/'),
  )
  const others = files
    .filter(name => /\.tsx?$/.test(name) && !/^lib\/|\.test\./.test(name))
    .filter(name =>
      /DateTimeFormat\(|toLocale(Date|Time)?String|\bdate-fns\/format\b/.test(
        readFileSync(`src/${name}`, 'utf8'),
      ),
    )
  expect(others).toEqual([])
})
