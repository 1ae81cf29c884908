/*
 * Turns one table of titles and values into the bytes of a compressed xlsx workbook with a single
 * sheet. The titles become the first row and cellOf types each value below them. Dates and moments
 * are stored as day counts from EPOCH with a display format, so they sort by time.
 */
import * as XLSX from '@e965/xlsx'
import { localTime } from '../days'
import type { Cell, NewSheet } from './tasks'

const DATE = /^\d{4}-\d\d-\d\d$/
const MOMENT = /^\d{4}-\d\d-\d\dT\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:\d\d)?$/
const DAY = 86_400_000
/** Day 0 of spreadsheets. */
const EPOCH = Date.UTC(1899, 11, 30)

/** Dates and numbers as such, so that they sort and add up; texts stay texts, whatever they begin with. */
export function writeSheet({ name, columns, cells }: NewSheet): Uint8Array<ArrayBuffer> {
  const data = [
    columns.map(({ title }) => ({ t: 's', v: title }) as XLSX.CellObject),
    ...cells.map(row => row.map((value, column) => cellOf(value, columns[column]?.format))),
  ]
  // Both corners count from 0 and are included: three columns and two rows of cells give A1:C3,
  // titles in row 1.
  const range = XLSX.utils.encode_range({ r: 0, c: 0 }, { r: data.length - 1, c: columns.length - 1 })
  const sheet: XLSX.DenseWorkSheet = {
    '!type': 'sheet',
    '!data': data,
    '!ref': range,
    '!autofilter': { ref: range },
    '!cols': columns.map(({ title, width }, column) => ({
      wch: width ?? fittingWidth([title, ...cells.slice(0, 200).map(row => row[column] ?? '')]),
    })),
  }
  const book = XLSX.utils.book_new()
  // Spreadsheets refuse these letters in a name, and long names.
  XLSX.utils.book_append_sheet(book, sheet, name.replace(/[\\/?*[\]:]/g, ' ').slice(0, 31))
  return new Uint8Array(XLSX.write(book, { type: 'array', compression: true, bookSST: true }))
}

/**
 * Only null and empty text leave a cell blank; the number 0 is still written.
 */
function cellOf(value: Cell, format?: string): XLSX.CellObject {
  if (value === null || value === '') return { t: 'z' }
  if (typeof value === 'number') return { t: 'n', v: value, ...(format && { z: format }) }
  if (typeof value === 'boolean') return { t: 's', v: value ? 'Sí' : 'No' }
  if (DATE.test(value)) return { t: 'n', v: serial(`${value}T00:00:00`), z: 'dd-mm-yyyy' }
  if (MOMENT.test(value)) return { t: 'n', v: serial(shownTime(value)), z: 'dd-mm-yyyy hh:mm' }
  return { t: 's', v: value.slice(0, 32_767) }
}

/**
 * The added Z keeps the server's own time zone out of the count: 2027-03-07T12:00 gives 46453.5,
 * the half being noon.
 */
const serial = (time: string) => (Date.parse(`${time}Z`) - EPOCH) / DAY

/** What the company's clock showed then. */
const shownTime = (moment: string) => (/(Z|[+-]\d\d:\d\d)$/.test(moment) ? localTime(moment) : moment)

/**
 * Two characters of room, within 8 and 60: a longest text of 5 gives 8, one of 20 gives 22, one of
 * 100 gives 60.
 */
const fittingWidth = (values: Cell[]) =>
  Math.min(60, Math.max(8, ...values.map(value => String(value).length + 2)))
