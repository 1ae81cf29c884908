import { datedName, saveFile } from '@/lib/saveFile'

/**
 * The rows of a CSV file, its heading among them, whatever program wrote it: commas, semicolons or tabs, quotes or
 * none, UTF-8 or the Windows alphabet. Empty lines are left out, and the blanks around values.
 */
export async function readCsv(file: Blob): Promise<string[][]> {
  const [text, { parse }] = await Promise.all([textOf(file), import('papaparse')])
  const delimiter = separatorOf(text)
  return parse<string[]>(text, { delimiter, skipEmptyLines: 'greedy', transform: cell => cell.trim() }).data
}

/** Rows by the names in their heading, compared in lower case: `{ titulo: 'Visita', prioridad: 'alta' }`. */
export function byColumn([heading = [], ...rows]: string[][]): Record<string, string>[] {
  const names = heading.map(name => name.toLowerCase())
  return rows.map(row => Object.fromEntries(names.map((name, index) => [name, row[index] ?? ''])))
}

async function textOf(file: Blob): Promise<string> {
  const bytes = await file.arrayBuffer()
  const [first, second] = new Uint8Array(bytes)
  if (first === 0xff && second === 0xfe) return new TextDecoder('utf-16le').decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}

/** The heading decides: in the rows below, commas belong to amounts and addresses. */
function separatorOf(text: string): string {
  const heading = text
    .replace(/"[^"]*"/g, '')
    .trimStart()
    .split(/[\r\n]/, 1)[0]!
  return ['\t', ';'].find(separator => heading.includes(separator)) ?? ','
}

export type Cell = string | number | boolean | null | undefined

/**
 * The text of a CSV file that spreadsheets set to Spanish open by a double click: semicolons, the mark of UTF-8, and
 * every value in quotes.
 */
export function csvText(heading: string[], rows: Cell[][], separator = ';'): string {
  const lines = rows.map(row => row.map(quoted).join(separator))
  return `\uFEFF${[heading.join(separator), ...lines].join('\n')}`
}

/** Saves rows as `mis_series_2025-03-08.csv`. */
export const saveCsv = (name: string, heading: string[], rows: Cell[][]) =>
  saveFile(new Blob([csvText(heading, rows)], { type: 'text/csv;charset=utf-8;' }), datedName(name, 'csv'))

/** What a customer wrote must not run as a formula on a colleague's machine. Signed figures and phones are none. */
const FORMULA = /^\s*[=+\-@\t\r](?![\d\s.,]*$)/

/** One value of a CSV file, in quotes. */
export const quoted = (value: Cell) => {
  const text = String(value ?? '')
  const safe = FORMULA.test(text) ? `'${text}` : text
  // Few cells hold quotes, and looking costs far less than replacing.
  return `"${safe.includes('"') ? safe.replaceAll('"', '""') : safe}"`
}
