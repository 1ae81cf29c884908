import { currentVisit } from './context'
import type { Fields } from './fields'
import type { Collection, Stored } from './records'
import { type FieldErrors, invalid } from './refusals'
import { fold } from './text'

type Place = {
  /** What messages call the field. */
  label: string
  name: string
  input: Fields
  /** The record that is being changed. */
  record?: { id: number }
}

/** One demand on a field. `Value` is what it turns the sent text into; rules that only judge leave it open. */
export type Rule<Value = never> = {
  required?: true
  /** Undefined when the text can't be turned. */
  read?: (sent: unknown) => Value | undefined
  /** The complaint, if there is one. */
  check?: (value: unknown, place: Place) => string | undefined | false
}

type Required = Rule & { required: true }
export type Rules = Record<string, readonly Rule<unknown>[]>

type Made<R> = R extends Rule<infer Value> ? Exclude<Value, undefined> : never
type ValueOf<List extends readonly Rule<unknown>[]> = [Made<List[number]>] extends [never]
  ? string
  : Made<List[number]>
type RequiredKeys<R extends Rules> = {
  [Key in keyof R]: Extract<R[Key][number], Required> extends never ? never : Key
}[keyof R]

/** Fields without `required` may be null, or absent when they weren't sent. */
export type Valid<R extends Rules> = { [Key in RequiredKeys<R>]: ValueOf<R[Key]> } & {
  [Key in Exclude<keyof R, RequiredKeys<R>>]?: ValueOf<R[Key]> | null
}

export type ValidationOptions = {
  /** What messages call a field, where its own name doesn't read well. */
  labels?: Record<string, string>
  record?: { id: number }
  input?: Fields
}

/**
 * The body's fields as the rules make them; other fields are dropped. Ends the request with a text at each field
 * that breaks a rule. `lineas.*.cantidad` names a field of every row of a list.
 */
export function validate<const R extends Rules>(rules: R, options: ValidationOptions = {}): Valid<R> {
  const input = options.input ?? currentVisit().input
  const valid: Fields = {}
  const errors: FieldErrors = {}
  for (const [pattern, demands] of Object.entries(rules)) {
    for (const path of pathsOf(pattern, input)) {
      const name = path.join('.')
      const sent = clean(path.reduce(child, input as unknown))
      const label = options.labels?.[pattern] ?? labelOf(pattern)
      const result = judge(sent, demands, { label, name, input, record: options.record })
      if ('error' in result) errors[name] = result.error
      else if (result.value !== undefined) put(valid, path, result.value)
    }
  }
  if (Object.keys(errors).length) throw invalid(errors)
  return valid as Valid<R>
}

function judge(
  sent: unknown,
  rules: readonly Rule<unknown>[],
  place: Place,
): { value: unknown } | { error: string } {
  if (sent === null || sent === undefined) {
    return rules.some(rule => rule.required)
      ? { error: `El campo ${place.label} es obligatorio.` }
      : { value: sent }
  }
  let value: unknown = sent
  for (const { read, check } of rules) {
    if (read) value = read(value)
    const error = value === undefined ? `El campo ${place.label} no es válido.` : check?.(value, place)
    if (error) return { error }
  }
  return { value }
}

/** Forms send an empty text where they mean nothing. */
function clean(sent: unknown): unknown {
  if (typeof sent !== 'string') return sent
  return sent.trim() || null
}

const labelOf = (pattern: string) => pattern.split('.').at(-1)!.replace(/^id_/, '').replaceAll('_', ' ')

function pathsOf(pattern: string, input: Fields): string[][] {
  return pattern.split('.').reduce<string[][]>(
    (paths, part) =>
      paths.flatMap(path => {
        if (part !== '*') return [[...path, part]]
        const rows = path.reduce(child, input as unknown)
        return Object.keys(Object(rows)).map(key => [...path, key])
      }),
    [[]],
  )
}

const child = (value: unknown, key: string): unknown =>
  typeof value === 'object' && value !== null && Object.hasOwn(value, key)
    ? (value as Fields)[key]
    : undefined

function put(target: Fields, path: string[], value: unknown) {
  const [key, ...rest] = path
  if (!key) return
  if (!rest.length) {
    target[key] =
      typeof value === 'object' && value !== null && !(value instanceof Blob) ? structuredClone(value) : value
    return
  }
  target[key] ??= /^\d+$/.test(rest[0]!) ? [] : {}
  put(target[key] as Fields, rest, value)
}

export const required: Required = { required: true }
/** Says aloud what a missing `required` means. */
export const optional: Rule = {}

/** A tick or switch. */
export const flag: Rule<boolean> = {
  read: sent =>
    [true, 1, '1', 'true', 'on'].includes(sent as string) ? true : isOff(sent) ? false : undefined,
}
const isOff = (sent: unknown) => [false, 0, '0', 'false', 'off'].includes(sent as string)

export const number: Rule<number> = {
  read: sent => (Number.isFinite(Number(sent)) ? Number(sent) : undefined),
}
export const integer: Rule<number> = {
  read: sent => (Number.isInteger(Number(sent)) ? Number(sent) : undefined),
}
export const list: Rule<unknown[]> = { read: sent => (Array.isArray(sent) ? sent : undefined) }
export const file: Rule<File> = { read: sent => (sent instanceof File ? sent : undefined) }

/** Characters of a text, the value of a number, rows of a list, kilobytes of a file. */
export const max = (limit: number): Rule => ({
  check: (value, { label }) =>
    sizeOf(value) > limit && `El campo ${label} admite como máximo ${measure(value, limit)}.`,
})
export const min = (limit: number): Rule => ({
  check: (value, { label }) =>
    sizeOf(value) < limit && `El campo ${label} requiere al menos ${measure(value, limit)}.`,
})

export const email: Rule = {
  check: (value, { label }) =>
    !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(String(value)) &&
    `El campo ${label} debe ser un correo electrónico válido.`,
}
export const date: Rule = {
  check: (value, { label }) =>
    Number.isNaN(Date.parse(String(value))) && `El campo ${label} debe ser una fecha válida.`,
}
export const matches = (pattern: RegExp): Rule => ({
  check: (value, { label }) => !pattern.test(String(value)) && `El formato del campo ${label} no es válido.`,
})
export const confirmed: Rule = {
  check: (value, { label, name, input }) =>
    value !== input[`${name}_confirmation`] && `La confirmación del campo ${label} no coincide.`,
}

export const oneOf = <const Value extends string>(...values: Value[]): Rule<Value> => ({
  read: sent => values.find(value => value === sent),
})

/** The id of a record that the user's company has. */
export const idOf = <T extends Stored>(records: Collection<T>): Rule<number> => ({
  read: sent => records.find(sent as string)?.id,
})

/** No other record has the same text there; accents and case don't count. */
export const unique = <T extends Stored>(records: Collection<T>, field: keyof T & string): Rule => ({
  check: (value, { label, record }) => {
    const same = records.first(other => fold(other[field]) === fold(value) && other.id !== record?.id)
    return same && `Ya existe un registro con este valor en el campo ${label}.`
  },
})

function sizeOf(value: unknown): number {
  if (typeof value === 'number') return value
  if (value instanceof Blob) return value.size / 1024
  return Array.isArray(value) ? value.length : String(value).length
}

function measure(value: unknown, limit: number): string {
  if (typeof value === 'number') return String(limit)
  if (value instanceof Blob) return `${limit} kB`
  return `${limit} ${Array.isArray(value) ? 'elementos' : 'caracteres'}`
}
