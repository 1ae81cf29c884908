import * as XLSX from '@e965/xlsx'
import { readCsv } from '@/lib/csv'
import type { Bounds, Cell, Sheet } from './tasks'
import { unpackedSize } from './unpackedSize'

const MEGABYTE = 1_000_000
const UNPACKED = 100 * MEGABYTE
/** Lines that may be empty or stand above the heading. Whoever reaches the end of this has too many rows. */
const MARGIN = 100

/** The first sheet of a file, which says itself what it is: names and kinds that browsers tell are often wrong. */
export async function readSheet(file: ArrayBuffer, bounds: Bounds): Promise<Sheet> {
  const bytes = new Uint8Array(file)
  const isPacked = startsWith(bytes, 0x50, 0x4b, 0x03, 0x04)
  const isOld = startsWith(bytes, 0xd0, 0xcf, 0x11, 0xe0)
  if (isPacked && unpackedSize(bytes, UNPACKED) > UNPACKED) {
    throw new Error('El archivo es demasiado grande una vez descomprimido.')
  }
  const rows = isPacked || isOld ? workbookRows(bytes, linesOf(bounds)) : await textRows(bytes)
  return sheetOf(rows, bounds)
}

const linesOf = ({ most, fromLine = 1 }: Bounds) => fromLine - 1 + most + MARGIN

const startsWith = (bytes: Uint8Array, ...first: number[]) => first.every((byte, at) => bytes[at] === byte)

async function textRows(bytes: Uint8Array<ArrayBuffer>): Promise<Cell[][]> {
  const isUtf16 = startsWith(bytes, 0xff, 0xfe)
  if (!isUtf16 && bytes.subarray(0, 4096).includes(0)) {
    throw new Error('El archivo no es una planilla. Usa .xlsx, .xls o .csv.')
  }
  return readCsv(new Blob([bytes]))
}

function workbookRows(bytes: Uint8Array, lines: number): Cell[][] {
  const book = parsed(bytes, lines)
  const sheet = book.Sheets[book.SheetNames[0] ?? ''] as XLSX.DenseWorkSheet | undefined
  const date1904 = book.Workbook?.WBProps?.date1904 ?? false
  // Rows that hold nothing are missing from the list.
  return Array.from(sheet?.['!data'] ?? [], row => Array.from(row ?? [], cell => shownIn(cell, date1904)))
}

function parsed(bytes: Uint8Array, lines: number): XLSX.WorkBook {
  try {
    return XLSX.read(bytes, {
      type: 'array',
      dense: true,
      sheets: 0,
      sheetRows: lines,
      cellNF: true,
      cellFormula: false,
      cellHTML: false,
      cellText: false,
    })
  } catch (error) {
    if (/password/i.test(String(error))) throw new Error('El archivo está protegido con contraseña.')
    throw new Error('El archivo está dañado o no es una planilla.')
  }
}

function shownIn(cell: XLSX.CellObject | undefined, date1904: boolean): Cell {
  if (!cell || cell.v === undefined || cell.t === 'e' || cell.t === 'z') return null
  if (typeof cell.v === 'string') return cell.v.trim() || null
  if (typeof cell.v !== 'number' || !cell.z || !XLSX.SSF.is_date(String(cell.z))) return cell.v as Cell
  return dateText(cell.v, date1904)
}

/** Read by its parts: a date that passed through a time zone may come out as the day before. */
function dateText(serial: number, date1904: boolean): string {
  const { y, m, d, H, M, S } = XLSX.SSF.parse_date_code(serial, { date1904 })
  const two = (part: number) => String(part).padStart(2, '0')
  const time = `${two(H)}:${two(M)}:${two(Math.floor(S))}`
  if (serial < 1) return time
  const day = `${y}-${two(m)}-${two(d)}`
  return Number.isInteger(serial) ? day : `${day}T${time}`
}

/** The first row that says something is the heading; columns without a name are left out, and empty rows. */
function sheetOf(rows: Cell[][], bounds: Bounds): Sheet {
  const top = bounds.fromLine === undefined ? rows.findIndex(isFilled) : bounds.fromLine - 2
  const below = rows.flatMap((row, at) => (at > top && isFilled(row) ? [{ line: at + 1, row }] : []))
  if (below.length > bounds.most || rows.length >= linesOf(bounds)) {
    throw new Error(`El archivo tiene más de ${new Intl.NumberFormat('es-CL').format(bounds.most)} filas.`)
  }
  const heading = bounds.fromLine === undefined ? (rows[top] ?? []) : lettersOver(below)
  const named = heading.flatMap((cell, at) => (isNothing(cell) ? [] : [at]))
  return {
    columns: named.map(at => String(heading[at])),
    rows: below.map(({ line, row }) => ({
      line,
      cells: named.map(at => (isNothing(row[at]) ? null : row[at]!)),
    })),
  }
}

const lettersOver = (rows: { row: Cell[] }[]) =>
  Array.from({ length: rows.reduce((widest, { row }) => Math.max(widest, row.length), 0) }, (_, at) =>
    XLSX.utils.encode_col(at),
  )

const isNothing = (cell: Cell | undefined) => cell === undefined || cell === null || cell === ''
const isFilled = (row: Cell[]) => !row.every(isNothing)
