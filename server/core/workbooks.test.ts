/*
 * Checks the writing and reading of spreadsheets, as a round trip and with files made by hand.
 * What `workbook` writes is opened with XLSX itself, to see cell types and formats, and with
 * `readWorkbook`, to see the values that come back. `sheetFile` builds small inputs, and `bomb` a
 * zip that unpacks to too much for both the sheet reader and the Word reader. Expected line
 * numbers count from 1 and include blank rows.
 */
import { deflateRawSync } from 'node:zlib'
import * as XLSX from '@e965/xlsx'
import { expect, it } from 'vitest'
import { wordText } from './word'
import { type Cell, readWorkbook, type SheetColumn, sheet, workbook } from './workbooks'

type Visit = { cliente: string; monto: number | null; dia: string; cierre: string; ok: boolean }
/**
 * The two closing moments need different offsets: 02:30 UTC in March is 23:30 of the day before,
 * three hours back, and 13:00 UTC in July is 09:00, four hours back. The first client looks like a
 * formula and has to stay text.
 */
const visits: Visit[] = [
  { cliente: '=2+3', monto: 1500.5, dia: '2025-03-07', cierre: '2025-03-08T02:30:00.000Z', ok: true },
  { cliente: '+56 9 1234 5678', monto: null, dia: '2024-02-29', cierre: '2025-07-01T13:00:00Z', ok: false },
]
const columns: SheetColumn<Visit>[] = [
  { title: 'Cliente', value: ({ cliente }) => cliente, width: 30 },
  { title: 'Monto', value: ({ monto }) => monto, format: '#,##0' },
  { title: 'Día', value: ({ dia }) => dia },
  { title: 'Cierre', value: ({ cierre }) => cierre },
  { title: 'Exitosa', value: ({ ok }) => ok },
]

const file = (content: BlobPart, name = 'lista.xlsx') => new File([content], name)
const sheetFile = (rows: unknown[][], bookType: XLSX.BookType = 'xlsx') => {
  const book = XLSX.utils.book_new(XLSX.utils.aoa_to_sheet(rows), 'Hoja')
  return file(XLSX.write(book, { type: 'array', bookType, compression: true }))
}

it('writes rows that spreadsheets sort and add up, and reads them again', async () => {
  const response = await workbook('visitas', columns, visits)
  expect(response.headers.get('Content-Disposition')).toMatch(/visitas_\d{4}-\d\d-\d\d\.xlsx/)
  const bytes = await response.arrayBuffer()
  const sheet = XLSX.read(bytes, { cellStyles: true }).Sheets.visitas!
  expect(sheet.A2).toMatchObject({ t: 's', v: '=2+3' })
  expect(sheet.A2).not.toHaveProperty('f')
  expect([sheet.B2.t, sheet.B2.w, sheet.C2.t, sheet.C2.w]).toEqual(['n', '1,501', 'n', '07-03-2025'])
  expect(sheet['!cols']![0]!.wch).toBeCloseTo(30, 0)

  expect(await readWorkbook(file(bytes))).toEqual({
    columns: ['Cliente', 'Monto', 'Día', 'Cierre', 'Exitosa'],
    rows: [
      {
        line: 2,
        cells: {
          cliente: '=2+3',
          monto: 1500.5,
          día: '2025-03-07',
          cierre: '2025-03-07T23:30:00',
          exitosa: 'Sí',
        },
      },
      {
        line: 3,
        cells: {
          cliente: '+56 9 1234 5678',
          monto: null,
          día: '2024-02-29',
          cierre: '2025-07-01T09:00:00',
          exitosa: 'No',
        },
      },
    ],
  })
})

const rows = [
  ['', ''],
  ['Serie', '', 'Cantidad'],
  ['A1', 'x', 3],
  ['', '', ''],
  ['Ñ2', '', ''],
]
const read = (second: Cell) => [
  { line: 3, cells: { serie: 'A1', cantidad: second } },
  { line: 5, cells: { serie: 'Ñ2', cantidad: null } },
]
it('finds the heading and the filled rows in any of the formats', async () => {
  expect((await readWorkbook(sheetFile(rows))).rows).toEqual(read(3))
  expect((await readWorkbook(sheetFile(rows, 'biff8'))).rows).toEqual(read(3))
  // One byte per letter: 0xd1 is `Ñ` in Windows-1252, but before a `2` it isn't valid UTF-8.
  const windows = new Uint8Array([...'Serie;Cantidad\nA1;3\n\xd12;'].map(letter => letter.charCodeAt(0)))
  const csv = await readWorkbook(file(windows, 'lista.csv'))
  expect(csv.rows.map(({ cells }) => cells)).toEqual(read('3').map(({ cells }) => cells))
  expect(await readWorkbook(file('', 'vacía.csv'))).toEqual({ columns: [], rows: [] })
})

it('finds cells by their letter where nobody knows the heading', async () => {
  const table = sheetFile([['Bodega', '', 'cualquier título'], [], ['x', '', 7], ['', '', 'A-8', '2025']])
  const { columns, rows } = await readWorkbook(table, { fromLine: 3, most: 2 })
  expect(columns).toEqual(['A', 'B', 'C', 'D'])
  expect(rows).toEqual([
    { line: 3, cells: { A: 'x', B: null, C: 7, D: null } },
    { line: 4, cells: { A: null, B: null, C: 'A-8', D: '2025' } },
  ])
  expect((await readWorkbook(table, { fromLine: 9 })).rows).toEqual([])
  await expect(readWorkbook(table, { fromLine: 1, most: 2 })).rejects.toThrow('más de 2 filas')
})

it('writes several sheets, whose names may be too long, alike or forbidden', async () => {
  const long = 'Técnicos con visitas sin éxito en la región'
  const response = await workbook('panel', [
    sheet('Casos', [{ title: 'Total', value: (total: number) => total }], [4, 9]),
    sheet('casos', columns, visits),
    sheet(long, columns, []),
    sheet(`${long} 2`, columns, []),
    sheet('Mes/Año?', columns, []),
    sheet("'Retiros'", columns, []),
  ])
  const book = XLSX.read(await response.arrayBuffer())
  // Excel allows 31 characters and ignores case when it compares names. The 31st character of the
  // long name is a space, so 30 remain, and its repetition is cut further to make room for the
  // number.
  expect(book.SheetNames).toEqual([
    'Casos',
    'casos 2',
    'Técnicos con visitas sin éxito',
    'Técnicos con visitas sin éx 2',
    'Mes Año',
    'Retiros',
  ])
  expect([book.Sheets.Casos!.A3.v, book.Sheets['casos 2']!.B2.v]).toEqual([9, 1500.5])
})

it('refuses what is too much or no sheet at all, at the field that sent it', async () => {
  const refusal = (sent: File, most?: number) =>
    readWorkbook(sent, { most, field: 'archivo' }).then(
      () => 'read',
      error => error.errors.archivo,
    )
  const three = sheetFile([['A'], [1], [2], [3]])
  expect([await refusal(three, 3), await refusal(three, 2)]).toEqual([
    'read',
    'El archivo tiene más de 2 filas.',
  ])
  // Parsing stops after 110 lines, the 10 allowed and a margin of 100, and that is already enough
  // to refuse.
  const long = sheetFile(Array.from({ length: 500 }, () => ['x']))
  expect(await refusal(long, 10)).toBe('El archivo tiene más de 10 filas.')
  expect(await refusal(file(new Uint8Array(10_000_001)))).toBe('El archivo pesa más de 10 MB.')
  expect(await refusal(file('%PDF-1.7\n\0'))).toMatch('no es una planilla')
  // Starts like a zip, so it goes to the workbook parser, which fails; the PDF above is refused
  // for its zero byte.
  expect(await refusal(file('PK\x03\x04 nothing'))).toMatch('dañado')
  expect(await refusal(bomb())).toMatch('demasiado grande una vez descomprimido')
  const document = new Uint8Array(await bomb().arrayBuffer())
  await expect(wordText(document)).rejects.toThrow('demasiado grande')
})

/** A small file whose eleven entries, each of 10 MB, all unpack the same part and claim to hold one byte. */
function bomb(): File {
  const packed = deflateRawSync(Buffer.alloc(10_000_000))
  const local = Buffer.alloc(30)
  local.writeUInt32LE(0x04034b50, 0)
  const entry = Buffer.alloc(46)
  entry.writeUInt32LE(0x02014b50, 0)
  entry.writeUInt16LE(8, 10)
  entry.writeUInt32LE(packed.length, 20)
  entry.writeUInt32LE(1, 24)
  const end = Buffer.alloc(22)
  end.writeUInt32LE(0x06054b50, 0)
  end.writeUInt32LE(local.length + packed.length, 16)
  // Ten entries would come to exactly 100,000,000 bytes, the limit for sheets, and pass; the
  // eleventh goes over it. Each entry leaves its local offset at 0, so they all point at the one
  // packed part.
  return file(Buffer.concat([local, packed, ...Array<Buffer>(11).fill(entry), end]))
}
