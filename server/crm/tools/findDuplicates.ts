import { fold } from '../../core/text'

type Criterion = 'email' | 'telefono' | 'rut' | 'nombre_similar'

type Same<T> = {
  criterio: Criterion
  /** What equal records have in common; nothing for those that can't be compared. */
  key: (record: T) => string
  /** The shared value, to read. */
  shown: (record: T) => string
}

/** Who was told apart from whom, both ways. */
export type Apart = ReadonlyMap<number, ReadonlySet<number>>

type Group<T> = { grupo: string; criterio: Criterion; valor: string; records: T[] }

export const emailKey = (email: unknown) =>
  String(email ?? '').includes('@') ? String(email).trim().toLowerCase() : ''

/** Rows of one digit are what people type where a field has to be filled. */
const isFiller = (text: string) => /^(.)\1+$/.test(text)

export function phoneKey(phone: unknown): string {
  const digits = String(phone ?? '').replace(/\D+/g, '')
  return digits.length >= 8 && !isFiller(digits.slice(-8)) ? digits.slice(-9) : ''
}

export function taxKey(rut: unknown): string {
  const text = String(rut ?? '')
    .replace(/[^\da-z]+/gi, '')
    .toLowerCase()
  return text.length >= 7 && !isFiller(text) ? text : ''
}

const SMALL_WORDS = new Set(
  'spa sa ltda limitada eirl sociedad anonima cia de del la las el los y e'.split(' '),
)

/** Names are made of the same few words. */
const sounds = new Map<string, string>()
const MOST_SOUNDS = 100_000

function soundOf(word: string): string {
  const known = sounds.get(word)
  if (known !== undefined) return known
  const sound = word
    .replace(/ph/g, 'f')
    .replace(/h/g, '')
    .replace(/v/g, 'b')
    .replace(/qu(?=[ei])/g, 'k')
    .replace(/z|c(?=[ei])/g, 's')
    .replace(/[cq]/g, 'k')
    .replace(/ll|y/g, 'i')
    .replace(/([a-z])\1/g, '$1')
  if (sounds.size >= MOST_SOUNDS) sounds.clear()
  sounds.set(word, sound)
  return sound
}

/** How a name sounds: spelling slips, the order of its words, initials and the company's legal form don't count. */
export function nameKey(name: unknown): string {
  const words = fold(name)
    .split(/[^a-z\d]+/)
    .filter(word => (word.length > 1 || /\d/.test(word)) && !SMALL_WORDS.has(word))
  const key = words.map(soundOf).sort().join(' ')
  return key.length >= 5 ? key : ''
}

/** Puts records together by what they share: one pass for each criterion, no comparing of every pair. */
export function findDuplicates<T extends { id: number }>(
  records: readonly T[],
  criteria: readonly Same<T>[],
  apart: Apart,
): Group<T>[] {
  const groups: Group<T>[] = []
  const groupsOf = new Map<number, Set<number>>()
  for (const { criterio, key, shown } of criteria) {
    // Most values stand alone: only a second one makes a list.
    const first = new Map<string, T>()
    const same = new Map<string, T[]>()
    for (const record of records) {
      const value = key(record)
      if (!value) continue
      const other = first.get(value)
      if (!other) first.set(value, record)
      else if (same.get(value)?.push(record) === undefined) same.set(value, [other, record])
    }
    for (const [value, all] of same) {
      for (const [part, group] of withoutIgnored(all, apart).entries()) {
        // Who shares an address and a telephone is one case, not two.
        const known = [...(groupsOf.get(group[0]!.id) ?? [])]
        if (known.some(index => group.every(({ id }) => groupsOf.get(id)?.has(index)))) continue
        const index = groups.push({
          grupo: `${criterio}:${value}:${part}`,
          criterio,
          valor: shown(group[0]!),
          records: group,
        })
        for (const { id } of group) groupsOf.set(id, (groupsOf.get(id) ?? new Set()).add(index))
      }
    }
  }
  return groups
}

/** Splits a group so that nobody stands beside whom they were told apart from, and every other pair still meets. */
function withoutIgnored<T extends { id: number }>(all: T[], apart: Apart): T[][] {
  const ids = new Set(all.map(({ id }) => id))
  const isTorn = ({ id }: T) => [...(apart.get(id) ?? [])].some(other => ids.has(other))
  const torn = all.filter(isTorn)
  if (torn.length === 0) return [all]
  // Whoever was told apart from nobody here stands in every part.
  return partsOf(torn, apart).flatMap(part => {
    const group = all.filter(one => part.has(one) || !torn.includes(one))
    return group.length > 1 ? [group] : []
  })
}

function partsOf<T extends { id: number }>(torn: T[], apart: Apart): Set<T>[] {
  const fits = (part: Set<T>, one: T) => [...part].every(({ id }) => !apart.get(id)?.has(one.id))
  const parts: Set<T>[] = []
  for (const first of torn) {
    const isMet = (other: T) => parts.some(part => part.has(first) && part.has(other))
    for (const second of torn) {
      if (second === first || isMet(second) || !fits(new Set([first]), second)) continue
      const part = new Set([first, second])
      for (const one of torn) if (fits(part, one)) part.add(one)
      parts.push(part)
    }
    if (!isMet(first)) parts.push(new Set([first]))
  }
  return parts
}
