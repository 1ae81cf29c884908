/*
 * Turns the nested figures of a dashboard tab into the lines of one worksheet, whatever their
 * shape. `tablesOf` walks a record: single values become a table of totals, records inside it are
 * walked in turn, and lists go to `listed`, which makes a row of each item and calls itself for
 * lists inside the rows. `inWords` makes readable headings of the keys. The lines differ in
 * length, and `figureSheet` fits the columns to the longest.
 */
import type { Fields } from '../../core/fields'
import { type Cell, sheet } from '../../core/workbooks'

type Line = Cell[]

/** The figures of a tab as tables, one below the other, each under its name. */
export function figureSheet(name: string, heading: string, figures: unknown) {
  // Figures that are no record give a sheet without lines; the width below still comes to 2.
  const lines = isRecord(figures) ? tablesOf(figures, 'Totales') : []
  const width = Math.max(2, ...lines.map(({ length }) => length))
  const columns = Array.from({ length: width }, (_, place) => ({
    title: place === 0 ? heading : '',
    // A line shorter than the sheet gives undefined for the places past its end.
    value: (line: Line) => line[place],
  }))
  return { ...sheet(name, columns, lines), isOneTable: false }
}

/**
 * The title tells the depth: under 'Totales' a key stands alone, as in "Global", and further down
 * it follows its parent, as in "Global: Por mes".
 */
function tablesOf(figures: Fields, title: string): Line[] {
  const shown = Object.entries(figures).filter(([key]) => key !== 'color')
  // null is no record and stays as an empty cell, while undefined is dropped. Lists count as
  // records here and are left to the code below.
  const single = shown.filter(([, value]) => !isRecord(value) && value !== undefined)
  const totals = single.map(([key, value]): Line => [inWords(key), value as Cell])
  const others = shown.flatMap(([key, value]) => {
    const name = title === 'Totales' ? inWords(key) : `${title}: ${inWords(key)}`
    if (Array.isArray(value)) return listed(value.filter(isRecord), name)
    return isRecord(value) ? tablesOf(value, name) : []
  })
  // Without single values the title is left out too. The empty line at the end parts this table
  // from the next.
  return [...(totals.length > 0 ? [[title], ...totals, []] : []), ...others]
}

/** A list with a heading. What its rows list themselves follows, each with the name of its row. */
function listed(rows: Fields[], title: string): Line[] {
  // The names of all rows together, in order of appearance, since a row may lack some of them.
  const names = [...new Set(rows.flatMap(Object.keys))].filter(name => name !== 'color')
  const [first = ''] = names
  // A name that holds a list in one row is treated as a list in all of them, so every row must
  // have one there, even if empty.
  const lists = names.filter(name => rows.some(row => Array.isArray(row[name])))
  const columns = names.filter(name => !lists.includes(name))
  if (rows.length === 0) return []
  return [
    [title],
    columns.map(inWords),
    ...rows.map(row => columns.map(name => (row[name] ?? null) as Cell)),
    [],
    ...lists.flatMap(name => {
      // The first column of the parent goes in front, so that a commune's row still tells its
      // region: "Biobío", "Lota", 3. A field of the same name in the item itself wins.
      const below = rows.flatMap(row => (row[name] as Fields[]).map(one => ({ [first]: row[first], ...one })))
      return listed(below, inWords(name))
    }),
  ]
}

/**
 * Lists pass this test too, which is why `tablesOf` asks for `Array.isArray` first.
 */
const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null

/** As people write the names under which the client knows the figures. */
const SPELLINGS: [RegExp, string][] = [
  [/cion\b/g, 'ción'],
  [/\btecnico/g, 'técnico'],
  [/\bcategoria/g, 'categoría'],
  [/\bexito\b/g, 'éxito'],
  [/\bregion\b/g, 'región'],
  [/\bdia\b/g, 'día'],
  [/\bleidos\b/g, 'leídos'],
  [/\bultimos\b/g, 'últimos'],
  [/\bkilometros\b/g, 'kilómetros'],
  [/\bavg duración\b/g, 'duración promedio'],
  [/\bdisposition\b/g, 'resultado'],
  [/\btipos? match\b/g, 'vinculación'],
  // By which people know a zone, and an agent's telephone.
  [/\b(label|extension)\b/g, 'nombre'],
  [/\buf\b/g, 'UF'],
  [/\broi\b/g, 'ROI'],
  [/\bkpis\b/g, 'mensajes'],
  [/\bpct\b/g, '(%)'],
  [/\bclp\b/g, '($)'],
  [/\bid\b/g, 'ID'],
  [/\bfmt\b/g, ''],
]

function inWords(key: string): string {
  // Underscores go first, as `\b` finds no word end beside them. The spellings then apply in their
  // order: "avg_duracion" becomes "avg duración" and only then "duración promedio". Trimming
  // removes the space that a dropped "fmt" leaves.
  const text = SPELLINGS.reduce(
    (words, [from, to]) => words.replace(from, to),
    key.replaceAll('_', ' '),
  ).trim()
  return text.charAt(0).toUpperCase() + text.slice(1)
}
