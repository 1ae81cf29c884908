/** Text without accents and case, for searching, sorting and comparing. */
export function fold(text: unknown): string {
  const lower = String(text ?? '').toLowerCase()
  // Numbers, dates and most words have none.
  return MAY_HAVE_ACCENTS.test(lower) ? lower.normalize('NFD').replace(/\p{M}+/gu, '') : lower
}

const MAY_HAVE_ACCENTS = /[^\s!-~]/

const known = new WeakMap<object, Map<string, string>>()

/** Reads a record's fields as one folded text. Records never change, so each text is made once. */
export function foldedFields<Row extends object>(fields: (keyof Row & string)[]): (row: Row) => string {
  const name = fields.join()
  return row => {
    const texts = known.get(row) ?? new Map<string, string>()
    const made = texts.get(name)
    if (made !== undefined) return made
    const text = fold(fields.map(field => row[field] ?? '').join('\n'))
    known.set(row, texts.set(name, text))
    return text
  }
}
