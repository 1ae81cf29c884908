import type { Fields } from './fields'
import { storeFile } from './storage'
import type { Rules } from './validation'

/** Fields that hold the path of an uploaded file, or a list of paths, with the folder that takes the files. */
export type FileFields<T> = {
  [Field in keyof T & string]?: string | ((file: File) => string | Promise<string>)
}

/** Edit forms send back the paths that they received, or nothing: the record has those files already. */
export function acceptingKept(rules: Rules, files: object, input: Fields, record: Fields = {}): Rules {
  const adapted = Object.entries(rules).map(([pattern, demands]): [string, Rules[string]] => {
    const field = pattern.split('.')[0]!
    if (!(field in files)) return [pattern, demands]
    const had = [record[field] ?? []].flat() as string[]
    if (had.length && input[field] === undefined) return [pattern, []]
    const keptOf = (sent: unknown) =>
      typeof sent === 'string'
        ? had.find(path => sent === path || sent.endsWith(`/storage/${path}`))
        : undefined
    return [
      pattern,
      demands.map(({ required, read, check }) => ({
        ...(required && { required }),
        ...(read && { read: sent => keptOf(sent) ?? read(sent) }),
        ...(check && { check: (value, place) => keptOf(value) === undefined && check(value, place) }),
      })),
    ]
  })
  return Object.fromEntries(adapted)
}

/** The values with the paths of their files in place of the files. */
export async function storeUploads(values: Fields, files: FileFields<Fields>): Promise<Fields> {
  const stored = { ...values }
  for (const [field, place] of Object.entries(files)) {
    const keep = async (value: unknown) => {
      if (!(value instanceof File)) return value
      return typeof place === 'function' ? place(value) : storeFile(value, place!)
    }
    const value = values[field]
    if (value !== undefined)
      stored[field] = Array.isArray(value) ? await Promise.all(value.map(keep)) : await keep(value)
  }
  return stored
}
