import type { SharedPageProps } from '@/lib/page'
import { currentPage } from '@/offline/queue/currentUser'
import { PAGE_MADE_AT, type QueuedRequest } from '@/offline/queue/queuedRequest'
import { FILLING } from '@/shell/forms/registered'

type Fields = Record<string, unknown>

/** Fields that only make sense together: whoever changes one means the others too. */
export type Together = readonly (readonly string[])[]

export const pageMadeAt = (): string | undefined => (currentPage().props as SharedPageProps).madeAt

/**
 * An edit sends the whole record, as servers expect it. These headers say which fields its person left alone, and when
 * the page was made from which the form began, so that nobody's later change is taken back: not even by an edit that
 * waited for a connection.
 */
export function editHeaders(
  start: object,
  sent: unknown,
  madeAt: string | undefined,
  together?: Together,
): Record<string, string> {
  return { ...untouchedHeader(start, sent, together), ...(madeAt && { [PAGE_MADE_AT]: madeAt }) }
}

/** For an address that answers with JSON: no newer page comes, so a second try would seem as old as the first. */
export function untouchedHeader(
  start: object,
  sent: unknown,
  together: Together = [],
): Record<string, string> {
  if (!isRecord(sent)) return {}
  const same = untouched(start as Fields, sent)
  const split = together.filter(group => group.some(name => name in sent && !same.includes(name))).flat()
  const names = same.filter(name => !split.includes(name))
  return names.length ? { [UNTOUCHED]: names.map(encodeURIComponent).join(',') } : {}
}

const UNTOUCHED = 'X-Untouched-Fields'

/** Some are posted, for the sake of their files or by an address of their own. */
export const isEdit = ({ method, headers = {} }: QueuedRequest): boolean =>
  method !== 'POST' || UNTOUCHED in headers || (PAGE_MADE_AT in headers && !(FILLING in headers))

export const editedFields = <Values extends object>(fields: Values, base: Values): Partial<Values> =>
  Object.fromEntries(
    Object.entries(fields).filter(([name, value]) => !isSame(value, (base as Fields)[name])),
  ) as Partial<Values>

export const sameFields = (one: object, other: object): boolean =>
  Object.keys(one).every(name => isSame((one as Fields)[name], (other as Fields)[name]))

/** The parts of a record stand one by one: `campos_custom.3`. */
function untouched(start: Fields, sent: Fields): string[] {
  return Object.entries(sent).flatMap(([name, value]) => {
    if (!Object.hasOwn(start, name)) return []
    const before = start[name]
    if (isRecord(value) && isRecord(before)) return untouched(before, value).map(part => `${name}.${part}`)
    return isSame(before, value) ? [name] : []
  })
}

export type Followed<Values> = { fields: Values; base: Values; news: Record<string, string> }

/**
 * What a form holds once its record has changed elsewhere. Fields that its person left alone take the new values; for
 * the others `news` says what stands there now. `base`: what the form's fields are compared with from then on.
 */
export function followRecord<Values extends object>(
  { fields, base }: { fields: Values; base: Values },
  before: Values,
  now: Values,
  together: Together = [],
): Followed<Values> {
  const result = { fields: { ...fields }, base: { ...base }, news: {} as Record<string, string> }
  const isMine = (name: string) => !isSame((fields as Fields)[name], (base as Fields)[name])
  for (const name of Object.keys(now)) {
    const [mine, from, was, is] = [fields, base, before, now].map(values => (values as Fields)[name])
    // A form that was filled with something else doesn't show this record.
    if (isSame(was, is) || !isSame(from, was)) continue
    if (isRecord(mine) && isRecord(from) && isRecord(was) && isRecord(is)) {
      const inner = followRecord({ fields: mine, base: from }, was, is)
      Object.assign(result.fields, { [name]: inner.fields })
      Object.assign(result.base, { [name]: inner.base })
      for (const [part, text] of Object.entries(inner.news)) result.news[`${name}.${part}`] = text
      continue
    }
    Object.assign(result.base, { [name]: is })
    if (Array.isArray(mine) && Array.isArray(from) && Array.isArray(is)) {
      const joined = joinedLists(mine, from, is)
      Object.assign(result.fields, { [name]: joined ?? mine })
      if (!joined)
        result.news[name] = 'Mientras editabas, otra persona cambió esta lista. Si guardas, queda la tuya.'
      continue
    }
    const group = together.find(names => names.includes(name)) ?? [name]
    if (!group.some(isMine)) Object.assign(result.fields, { [name]: is })
    else if (isMine(name) && !isSame(mine, is)) {
      const shown = typeof is === 'string' && is.length <= 80 ? ` a «${is}»` : ''
      result.news[name] = `Mientras editabas, otra persona lo cambió${shown}. Si guardas, queda lo tuyo.`
    }
  }
  return result
}

/**
 * What both have added and changed, without what either has taken out. Nothing where both seem to have changed the same
 * line: joined it would stand there twice.
 */
function joinedLists(mine: unknown[], from: unknown[], is: unknown[]): unknown[] | undefined {
  const isHeld = (list: unknown[], entry: unknown) => list.some(other => isSame(other, entry))
  // Where nothing was added or taken out, lines know each other by their place.
  if (from.some(isRecord) && mine.length === from.length && is.length === from.length) {
    const clash = from.some(
      (line, place) =>
        !isSame(mine[place], line) && !isSame(is[place], line) && !isSame(mine[place], is[place]),
    )
    return clash ? undefined : mine.map((line, place) => (isSame(line, from[place]) ? is[place] : line))
  }
  const added = mine.filter(entry => !isHeld(from, entry) && !isHeld(is, entry))
  const left = from.filter(entry => !isHeld(mine, entry))
  const isGoneInBoth = (line: unknown) => isRecord(line) && !isHeld(mine, line) && !isHeld(is, line)
  if (from.some(isGoneInBoth) && [...mine, ...is].some(line => !isHeld(from, line))) return undefined
  // As many as were left out: these are lines that were changed, and stay at their places.
  const isChanged = added.length === left.length
  const joined = is.flatMap(entry => {
    if (isHeld(mine, entry) || !isHeld(from, entry)) return [entry]
    return isChanged ? [added[left.findIndex(other => isSame(other, entry))]] : []
  })
  return isChanged ? joined : [...joined, ...added]
}

/** As a server reads them: a form has '' for nothing, and sends 1 for yes. */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (Array.isArray(one) && Array.isArray(other))
    return one.length === other.length && one.every((entry, place) => isSame(entry, other[place]))
  if (isRecord(one) && isRecord(other))
    return Object.keys({ ...one, ...other }).every(name => isSame(one[name], other[name]))
  if (one instanceof Blob || other instanceof Blob) return false
  return plain(one) === plain(other)
}

function plain(value: unknown): string {
  if (typeof value === 'boolean') return value ? '1' : '0'
  return typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '')
}

export const isRecord = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && Object.getPrototypeOf(value) === Object.prototype
