/*
 * Checks how amounts, days, phones and addresses are read and written, mostly as tables of input
 * and expected result. The rows for money and file sizes call their formatters while the table is
 * built, so one that throws stops the file from loading instead of failing a single row. Expected
 * days rest on the time zone that is set before the imports run.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { product, readNumber, round, sum } from '@/lib/amounts'
import {
  formatDateTime,
  formatDay,
  formatFileSize,
  formatMoney,
  formatNumber,
  formatPesos,
  today,
} from '@/lib/format'
import { chatNumber, samePhone } from '@/lib/phones'
import { storageUrl } from '@/lib/storageUrl'
import { webAddress } from '@/lib/webAddress'

/** West of London, where a date read as a moment would be a day early. */
vi.hoisted(() => {
  // Has to run before the imports: `format.ts` builds its date formatters while it loads, and each
  // keeps the zone it finds then.
  process.env.TZ = 'America/Santiago'
})

/**
 * `Intl` can put a no-break space between currency and number, which wouldn't equal the plain
 * space of the table.
 */
const plain = (text: string) => text.replace(/\s/g, ' ')

// One point before three digits groups thousands, as in 25.000, but not after a lone zero (0.500)
// or four digits (1234.567). Text that can't be read whole gives null, not the part that could be.
it.each([
  ['25.000', 25000],
  ['1.500.000,50', 1500000.5],
  ['10,5', 10.5],
  ['10.5', 10.5],
  ['0.500', 0.5],
  ['1234.567', 1234.567],
  ['$ 1.990', 1990],
  ['$25.000.-', 25000],
  ['25.000 pesos', 25000],
  ['–3.000', -3000],
  ['UF 1.234,56', 1234.56],
  ['-3.000', -3000],
  ['1,500,000', 1500000],
  ['1,234.50', 1234.5],
  ['12,', 12],
  ['', null],
  ['-', null],
  ['1.50.000', null],
  ['12 de marzo', null],
  ['1e5', null],
])('reads %j as %j', (typed, number) => {
  expect(readNumber(typed)).toBe(number)
})

// Texts here are in the server's notation, so '25.000' is 25, not 25000. 1.005 reaches `Intl` as
// text and gives 1,01. One byte less than a megabyte stays in KB, since the unit is chosen before
// 1023.999 is rounded to 1024.
it.each([
  [formatPesos(12500.5), '$12.501'],
  [formatPesos(-0.4), '$0'],
  [formatPesos('abc'), '—'],
  [formatMoney(1.005, 'USD'), 'US$1,01'],
  [formatMoney('1234.5', 'UF'), 'UF 1.234,50'],
  [formatMoney(1, 'clf'), 'UF 1,00'],
  [formatMoney(3, 'PESO CHILENO'), 'PESO CHILENO 3,00'],
  [formatMoney(1234.5, 'EUR'), 'EUR 1.234,50'],
  [formatMoney(1234.5, null, { decimals: 2 }), '$1.234,50'],
  [formatMoney(1234567.6, 'USD', { decimals: 0 }), 'US$1.234.568'],
  [formatMoney(1500, 'CLP', { spaced: true }), '$ 1.500'],
  [formatMoney(-2.5, 'USD', { spaced: true }), 'US$ -2,50'],
  [formatFileSize(1024), '1 KB'],
  [formatFileSize(1536), '1,5 KB'],
  [formatFileSize(1023, { exact: true }), '1023 B'],
  [formatFileSize(1_048_576, { exact: true }), '1.0 MB'],
  [formatFileSize(512, { exact: true, smallest: 'KB' }), '0.5 KB'],
  [formatFileSize(1580, { long: true }), '1.54 KB'],
  [formatFileSize(0, { long: true }), '0 Bytes'],
  [formatFileSize(1000, { long: true }), '1000 Bytes'],
  [formatFileSize(1_048_575, { long: true }), '1024 KB'],
  [formatFileSize(1_048_576, { long: true }), '1 MB'],
  [formatFileSize(null), '—'],
  [formatMoney(null, 'USD', { empty: '-' }), '-'],
  [formatNumber('25.000'), '25'],
  [formatNumber(1234.5678), '1.234,568'],
  [formatNumber(7, '', 1), '7,0'],
  [formatNumber(7.256, '', [0, 2]), '7,26'],
])('shows %j', (text, expected) => {
  expect(plain(text)).toBe(expected)
})

it('adds, multiplies and rounds by decimal digits', () => {
  expect(sum([0.1, '0.2', null, 'x'])).toBe(0.3)
  // In binary 1.005 * 100 is 100.49999999999999, which would round to 100.
  expect(round(product(1.005, 100))).toBe(101)
  // Halves go away from zero, where `Math.round(-2.5)` would give -2.
  expect([round(1.005, 2), round(-2.5), round('2.4999')]).toEqual([1.01, -3, 2])
})

describe('days', () => {
  beforeEach(() => void vi.useFakeTimers())
  afterEach(() => void vi.useRealTimers())

  it('stay the written day, and change at local midnight', () => {
    expect(formatDay('2025-03-05')).toBe('05-03-2025')
    // Read as a moment, this is 21:00 on 4 March in Santiago.
    expect(formatDay('2025-03-05T00:00:00.000000Z')).toBe('05-03-2025')
    expect(formatDay(null)).toBe('—')
    vi.setSystemTime(new Date(2025, 2, 1, 23, 59))
    expect([today(), today(1), today(-1)]).toEqual(['2025-03-01', '2025-03-02', '2025-02-28'])
    vi.setSystemTime(new Date(2025, 2, 2, 0, 5))
    expect(today()).toBe('2025-03-02')
    expect(formatDateTime(new Date())).toMatch(/^02-03-2025, 00:05$/)
  })
})

it.each([
  ['+56 9 1234 5678', '56912345678'],
  ['9 1234 5678', '56912345678'],
  ['(2) 2345 6789', '223456789'],
  ['+1 415 555 0100', '14155550100'],
])('writes the phone %s as %s for chats', (phone, number) => {
  expect(chatNumber(phone)).toBe(number)
})

it('knows one phone in two ways of writing it', () => {
  expect(samePhone('+56 9 1234 5678', '912345678')).toBe(true)
  expect(samePhone('912345678', '912345679')).toBe(false)
  // Two missing phones are no match, or all contacts without one would count as the same.
  expect(samePhone('', null)).toBe(false)
})

// A URL parser takes `//` and `/\` to another host, though both begin like a path of our own.
it.each([
  ['https://empresa.cl/a?b=1', 'https://empresa.cl/a?b=1'],
  [' www.ñandú.cl/local ', 'https://www.xn--and-6ma2c.cl/local'],
  ['/storage/a.pdf', `${location.origin}/storage/a.pdf`],
  ['//otro.example/a', null],
  ['/\\otro.example', null],
  ['javascript:alert(1)', null],
  ['http://', null],
  ['juan@empresa.cl', null],
  ['no tiene', null],
  [null, null],
])('links %j to %j', (written, address) => {
  expect(webAddress(written)).toBe(address)
})

it.each([
  ['visitas/foto 1#2.jpg', '/storage/visitas/foto%201%232.jpg'],
  ['https://cdn.example/a.jpg', 'https://cdn.example/a.jpg'],
  ['/storage/a.jpg', '/storage/a.jpg'],
])('opens the stored file %s at %s', (reference, address) => {
  expect(storageUrl(reference)).toBe(address)
})
