import * as XLSX from '@e965/xlsx'
import { localTime } from '../days'
import type { Cell, NewSheet } from './tasks'

const DATE = /^\d{4}-\d\d-\d\d$/
const MOMENT = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:\d\d)?$/
const DAY = 86_400_000
/** Day 0 of spreadsheets. */
const EPOCH = Date.UTC(1899, 11, 30)

export function writeBook(sheets: NewSheet[]): Uint8Array<ArrayBuffer> {
  const book = XLSX.utils.book_new()
  // The one name that spreadsheets keep for themselves.
  const taken = new Set(['history'])
  for (const sheet of sheets) XLSX.utils.book_append_sheet(book, sheetOf(sheet), freeName(sheet.name, taken))
  return new Uint8Array(XLSX.write(book, { type: 'array', compression: true, bookSST: true }))
}

/**
 * Spreadsheets refuse these letters in a name, apostrophes at its ends, long names, and two that differ in their case
 * alone.
 */
function freeName(wanted: string, taken: Set<string>): string {
  const plain = wanted.replace(/[\\/?*[\]:]/g, ' ').replace(/^['\s]+/, '')
  const cut = (length: number) => plain.slice(0, length).replace(/['\s]+$/, '') || 'Hoja'
  let name = cut(31)
  for (let next = 2; taken.has(name.toLowerCase()); next++) name = `${cut(27)} ${next}`
  taken.add(name.toLowerCase())
  return name
}

/** Dates and numbers as such, so that they sort and add up; texts stay texts, whatever they begin with. */
function sheetOf({ columns, cells, isOneTable = true }: NewSheet): XLSX.DenseWorkSheet {
  const data = [
    columns.map(({ title }) => ({ t: 's', v: title }) as XLSX.CellObject),
    ...cells.map(row => row.map((value, column) => cellOf(value, columns[column]?.format))),
  ]
  const range = XLSX.utils.encode_range({ r: 0, c: 0 }, { r: data.length - 1, c: columns.length - 1 })
  return {
    '!type': 'sheet',
    '!data': data,
    '!ref': range,
    ...(isOneTable && { '!autofilter': { ref: range } }),
    '!cols': columns.map(({ title, width }, column) => ({
      wch: width ?? fittingWidth([title, ...cells.slice(0, 200).map(row => row[column] ?? '')]),
    })),
  }
}

function cellOf(value: Cell, format?: string): XLSX.CellObject {
  if (value === null || value === '') return { t: 'z' }
  if (typeof value === 'number') return { t: 'n', v: value, ...(format && { z: format }) }
  if (typeof value === 'boolean') return { t: 's', v: value ? 'Sí' : 'No' }
  // A code may look like a date.
  const isReal = (DATE.test(value) || MOMENT.test(value)) && !Number.isNaN(Date.parse(value))
  if (!isReal) return { t: 's', v: value.slice(0, 32_767) }
  if (DATE.test(value)) return { t: 'n', v: serial(`${value}T00:00:00`), z: 'dd-mm-yyyy' }
  return { t: 'n', v: serial(shownTime(value)), z: 'dd-mm-yyyy hh:mm' }
}

const serial = (time: string) => (Date.parse(`${time}Z`) - EPOCH) / DAY

/** What the company's clock showed then. */
const shownTime = (moment: string) => (/(Z|[+-]\d\d:\d\d)$/.test(moment) ? localTime(moment) : moment)

const fittingWidth = (values: Cell[]) =>
  Math.min(60, Math.max(8, ...values.map(value => String(value).length + 2)))
