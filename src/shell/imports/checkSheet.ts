import { readCsv } from '@/lib/csv'

/** How a workbook begins: .xlsx is a ZIP, .xls a file of the older Office. */
const WORKBOOKS = ['504b0304', 'd0cf11e0']

/**
 * What can be told of a table before it is sent: that it is one, and for CSV files that it has rows and the columns
 * that the import needs. Resolves with a complaint, or nothing.
 */
export async function checkSheet(file: File, columns: string[] = []): Promise<string | undefined> {
  if (!/\.csv$/i.test(file.name)) {
    const start = [...new Uint8Array(await file.slice(0, 4).arrayBuffer())]
    const signature = start.map(byte => byte.toString(16).padStart(2, '0')).join('')
    return WORKBOOKS.includes(signature) ? undefined : `"${file.name}" no es un libro de Excel`
  }
  const [heading = [], ...rows] = await readCsv(file)
  const names = heading.map(name => name.toLowerCase())
  const missing = columns.filter(column => !names.includes(column.toLowerCase()))
  if (missing.length) return `Faltan columnas: ${missing.join(', ')}`
  return rows.length ? undefined : 'El archivo está vacío o solo tiene encabezados'
}
