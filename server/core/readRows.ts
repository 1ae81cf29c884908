import { setImmediate } from 'node:timers/promises'
import { InvalidInput, invalid, Refusal } from './refusals'
import { fold } from './text'
import { transaction } from './transaction'
import { type Cell, readWorkbook } from './workbooks'

/** "N° Incidente", "nº incidente" and "N. INCIDENTE" are one title. */
export const plainTitle = (title: string) => fold(title).replace(/[^a-z0-9]/g, '')

export type ImportRow<Field extends string> = {
  line: number
  /** Texts, whatever the sheet made of codes and phones. Columns that aren't there are empty. */
  fields: Record<Field, string>
  /** As in the file, to be shown with a complaint. */
  cells: Record<string, Cell>
}

type Options<Field> = {
  needs: NoInfer<Field>[]
  most?: number
  /** What the form calls its file. */
  field?: string
}

/**
 * The rows of an uploaded table, by the titles that people give its columns:
 * `readRows(archivo, { incidente: ['Incidente', 'N° Incidente'] }, { needs: ['incidente'] })`
 */
export async function readRows<Field extends string>(
  file: File,
  titles: Record<Field, readonly string[]>,
  { needs, most = 10_000, field = 'archivo' }: Options<Field>,
): Promise<ImportRow<Field>[]> {
  const { columns, rows } = await readWorkbook(file, { most, field })
  const wanted = Object.entries(titles) as [Field, readonly string[]][]
  const places = new Map(
    wanted.map(([field, names]) => {
      const known = names.map(plainTitle)
      return [field, columns.find(column => known.includes(plainTitle(column)))?.toLowerCase()]
    }),
  )
  const missing = needs.filter(field => !places.get(field)).map(field => titles[field][0])
  if (missing.length) throw invalid({ [field]: `Faltan columnas: ${missing.join(', ')}` })
  return rows.map(({ line, cells }) => {
    const fields = wanted.map(([field]) => [field, String(cells[places.get(field) ?? ''] ?? '').trim()])
    return { line, cells, fields: Object.fromEntries(fields) as Record<Field, string> }
  })
}

const PORTION = 200

/** Works through many rows: those of a portion share one write to the disk, and other visits get their turn between. */
export async function eachRow<Row>(rows: readonly Row[], work: (row: Row) => void): Promise<void> {
  for (let start = 0; start < rows.length; start += PORTION) {
    transaction(() => rows.slice(start, start + PORTION).forEach(work))
    await setImmediate()
  }
}

/** Why one row can't be taken, where the others can. Faults of the server's own end the import. */
export function complaintOf(work: () => void): string | undefined {
  try {
    work()
    return undefined
  } catch (error) {
    if (error instanceof InvalidInput || error instanceof Refusal) return error.message
    throw error
  }
}
