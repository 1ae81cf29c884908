/**
 * How kept input is named on people's devices. What a technician has half filled there has to be found by the next version
 * of the client, and by the one before where an update is taken back. So a name that changes is looked for in its older form
 * too, and that stands here.
 */

/** Of one record, as in `draftKey('cierre', 103)`. */
export const draftKey = (what: string, ...record: (string | number)[]) => [what, ...record].join('/')

/** Closings had the number of earlier visits behind their record: "cierre/103/0". */
export const isOlderDraft = (one: string, key: string): boolean =>
  /^cierre(-terreno)?\/\d+$/.test(key) && one.startsWith(`${key}/`)

/** `of`: the record, where a page has several. It may be several words, such as "tarea 5/12": its end has to be known. */
export const formKey = (path: string, of: string | number, fields: readonly string[]): string =>
  [path, encodeURIComponent(of), ...fields].join(' ')

const partsOf = (key: string) => {
  const [path, of, ...fields] = key.split(' ') as [string, string, ...string[]]
  return { path, of, fields }
}

/** A newer client may have a field more or less in a long form. */
export function isOlderForm(one: string, key: string): boolean {
  const { path, of, fields } = partsOf(key)
  // The record's words stood there as they are.
  const start = [of, decodeURIComponent(of)].map(of => `${path} ${of} `).find(start => one.startsWith(start))
  if (!start) return false
  const names = one.slice(start.length).split(' ')
  const changed = names.filter(name => !fields.includes(name)).length
  const added = fields.filter(name => !names.includes(name)).length
  return (changed + added) * 5 <= names.length
}
