import { extname } from 'node:path'
import { formatFileSize } from '@/lib/format'
import { currentVisit } from './context'
import type { Fields } from './fields'
import { changedMeanwhile, refreshed } from './headers/edits'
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
type ValueOf<List> = List extends readonly Rule<unknown>[]
  ? [Made<List[number]>] extends [never]
    ? string
    : Made<List[number]>
  : never

type Head<Key> = Key extends `${infer First}.${string}` ? First : Key
type Below<R, Key extends PropertyKey> = {
  [Name in keyof R as Name extends `${Key & string}.${infer Rest}` ? Rest : never]: R[Name]
}
/** `lineas.*.cantidad` makes a list of records, `ids.*` a list of values, `keys.auth` a record. */
type FieldOf<R, Key extends PropertyKey> = [keyof Below<R, Key>] extends [never]
  ? ValueOf<Key extends keyof R ? R[Key] : never>
  : '*' extends Head<keyof Below<R, Key>>
    ? FieldOf<Below<R, Key>, '*'>[]
    : Valid<Below<R, Key>>

type RequiredKeys<R> = {
  [Key in keyof R]: R[Key] extends readonly (infer One)[]
    ? [Extract<One, Required>] extends [never]
      ? never
      : Key
    : never
}[keyof R]

/** Fields without `required` may be null, or absent when they weren't sent. */
export type Valid<R> = { [Key in Head<RequiredKeys<R>> & PropertyKey]: FieldOf<R, Key> } & {
  [Key in Exclude<Head<keyof R>, Head<RequiredKeys<R>>> & PropertyKey]?: FieldOf<R, Key> | null
}

type ValidationOptions = {
  /** What messages call a field, where its own name doesn't read well. */
  labels?: Record<string, string>
  /** The record that is being changed: what the sender left as it was stays as somebody else made it meanwhile. */
  record?: { id: number }
  /** As its form received it, where that differs; a function where its fields have other names there. */
  shown?: object | ((record: never) => object)
  input?: Fields
}

/**
 * The body's fields as the rules make them; other fields are dropped. Ends the request with a text at each field
 * that breaks a rule. `lineas.*.cantidad` names a field of every row of a list.
 */
export function validate<const R extends Rules>(rules: R, options: ValidationOptions = {}): Valid<R> {
  const demandsOn = (name: string) => ({
    upload: rules[name]?.some(isUpload),
    required: rules[name]?.some(rule => rule.required),
  })
  const sent = options.input ?? currentVisit().input
  const { record, shown } = options
  const view = typeof shown === 'function' ? (shown as (record: object) => object) : undefined
  const input = record ? refreshed(sent, view?.(record) ?? shown ?? record, demandsOn) : sent
  const valid: Fields = {}
  const errors: FieldErrors = {}
  for (const [pattern, demands] of Object.entries(rules)) {
    const label = options.labels?.[pattern] ?? labelOf(pattern)
    const hasParts = Object.keys(rules).some(other => other.startsWith(`${pattern}.`))
    for (const path of pathsOf(pattern, input)) {
      const name = path.join('.')
      const judged = (input: Fields) =>
        judge(clean(path.reduce(child, input as unknown)), demands, {
          label,
          name,
          input,
          record: options.record,
        })
      const fresh = judged(input)
      // What the record holds needn't pass by the rules of the form, as a moment where that has a day.
      const result = 'error' in fresh && input !== sent ? judged(sent) : fresh
      if ('error' in result) errors[name] = result.error
      else if (result.value !== undefined)
        put(valid, input, path, hasParts ? shellOf(result.value) : result.value)
    }
  }
  const complaints = { ...(record && changedMeanwhile(record, valid, view)), ...errors }
  if (Object.keys(complaints).length) throw invalid(complaints)
  return valid as Valid<R>
}

type Verdict = { value: unknown } | { error: string }

function judge(sent: unknown, rules: readonly Rule<unknown>[], place: Place): Verdict {
  if (isNothing(sent) && rules.some(rule => rule.required)) {
    return { error: `El campo ${place.label} es obligatorio.` }
  }
  if (sent === null || sent === undefined) return { value: sent }
  let value: unknown = rules.some(rule => rule.read) ? sent : asText(sent)
  for (const { read, check } of rules) {
    if (read) value = read(value)
    const error = value === undefined ? `El campo ${place.label} no es válido.` : check?.(value, place)
    if (error) return { error }
  }
  return { value }
}

const isNothing = (sent: unknown) =>
  sent === null || sent === undefined || (Array.isArray(sent) && !sent.length)
const asText = (sent: unknown) => (typeof sent === 'object' ? undefined : String(sent))

/** Forms send an empty text where they mean nothing. */
function clean(sent: unknown): unknown {
  if (typeof sent !== 'string') return sent
  return sent.trim() || null
}

/** `almacen_destino_id` reads "almacén destino", `responsables.*` "responsables". */
function labelOf(pattern: string): string {
  const name = pattern.split('.').findLast(part => part !== '*') ?? pattern
  const words = name.replace(/^(id|crm)_|_ids?$/g, '').split('_')
  return words.map(word => ACCENTED.get(word) ?? word.replace(/([cs])ion$/, '$1ión')).join(' ')
}

/** Names of fields go without the accents that people read. */
const ACCENTED = new Map([
  ['anio', 'año'],
  ...[
    ...['alícuota', 'almacén', 'categoría', 'código', 'crédito', 'crónicas'],
    ...['débito', 'día', 'días', 'género', 'guía', 'límite', 'logística', 'máximo', 'método'],
    ...['mínimo', 'módulo', 'número', 'números', 'página', 'país', 'próximo', 'próximos', 'razón', 'régimen'],
    ...['región', 'técnico', 'teléfono', 'término', 'título', 'último', 'vehículo', 'vía'],
  ].map(word => [fold(word), word] as const),
])

/** The places that a pattern means in this input: one for each row under `*`. */
function pathsOf(pattern: string, input: Fields): string[][] {
  return pattern.split('.').reduce<string[][]>(
    (paths, part) =>
      paths.flatMap(path => {
        if (part !== '*') return [[...path, part]]
        const rows = path.reduce(child, input as unknown)
        return Array.isArray(rows) ? rows.map((_, index) => [...path, String(index)]) : []
      }),
    [[]],
  )
}

const child = (value: unknown, key: string): unknown =>
  typeof value === 'object' && value !== null && Object.hasOwn(value, key)
    ? (value as Fields)[key]
    : undefined

function put(target: Fields, input: unknown, [key, ...rest]: string[], value: unknown) {
  if (key === undefined) return
  if (!rest.length) {
    target[key] = value
    return
  }
  const sent = child(input, key)
  target[key] ??= shellOf(sent)
  put(target[key] as Fields, sent, rest, value)
}

/** A list or record before its parts are put in: only what the rules name gets through. */
const shellOf = (sent: unknown): unknown =>
  Array.isArray(sent) ? sent.map(() => ({})) : sent === null ? null : {}

export const required: Required = { required: true }
/** Says aloud what a missing `required` means. */
export const optional: Rule = {}

/** A tick or switch. */
export const flag: Rule<boolean> = {
  read: sent =>
    [true, 1, '1', 'true', 'on'].includes(sent as string) ? true : isOff(sent) ? false : undefined,
}
const isOff = (sent: unknown) => [false, 0, '0', 'false', 'off'].includes(sent as string)

/**
 * What a switch is to say from now on. Two who press the same button mean the same: only a caller that names no state
 * has it turned over.
 */
export const wantedState = (field: string, present: boolean): boolean =>
  validate({ [field]: [optional, flag] })[field] ?? !present

/** As people and forms write it: "0x10" is nobody's sixteen. */
const asNumber = (sent: unknown) => (/^\s*[-+]?0[a-z]/i.test(String(sent)) ? Number.NaN : Number(sent))
export const number: Rule<number> = {
  read: sent => (Number.isFinite(asNumber(sent)) ? Number(sent) : undefined),
}
export const integer: Rule<number> = {
  read: sent => (Number.isInteger(asNumber(sent)) ? Number(sent) : undefined),
}
export const list: Rule<unknown[]> = { read: sent => (Array.isArray(sent) ? sent : undefined) }
export const record: Rule<Fields> = {
  read: sent => (typeof sent === 'object' && !Array.isArray(sent) ? (sent as Fields) : undefined),
}
export const file: Rule<File> = { read: sent => (sent instanceof File ? sent : undefined) }
export const image: Rule<File> = {
  read: sent => (sent instanceof File && sent.type.startsWith('image/') ? sent : undefined),
}
const isUpload = ({ read }: Rule<unknown>) => read === file.read || read === image.read
/** `fileOf('xlsx', 'csv')` goes by the file's name. */
export const fileOf = (...extensions: string[]): Rule<File> => ({
  read: file.read,
  check: (value, { label }) =>
    !extensions.includes(
      extname((value as File).name)
        .slice(1)
        .toLowerCase(),
    ) && `El campo ${label} debe ser un archivo de tipo ${extensions.join(', ')}.`,
})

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
  check: (value, { label }) => !isDate(String(value)) && `El campo ${label} debe ser una fecha válida.`,
}
/** The 30th of February would be read as the 2nd of March. */
function isDate(text: string): boolean {
  const day = text.match(/^\d{4}-\d\d-\d\d/)?.[0]
  const exists = !day || new Date(`${day}T00:00Z`).toJSON()?.startsWith(day) === true
  return exists && !Number.isNaN(Date.parse(text))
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
  if (value instanceof Blob) return formatFileSize(limit * 1024)
  return `${limit} ${Array.isArray(value) ? 'elementos' : 'caracteres'}`
}
