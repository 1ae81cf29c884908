import { fold } from '../../core/text'

export type Criterion = 'email' | 'telefono' | 'rut' | 'nombre_similar'

type Same<T> = {
  criterio: Criterion
  /** What equal records have in common; nothing for those that can't be compared. */
  key: (record: T) => string
  /** The shared value, to read. */
  shown: (record: T) => string
}

export type Group<T> = { grupo: string; criterio: Criterion; valor: string; records: T[] }

export const emailKey = (email: unknown) =>
  String(email ?? '').includes('@') ? String(email).trim().toLowerCase() : ''

/** Rows of one digit are what people type where a field has to be filled. */
const isFiller = (text: string) => /^(.)\1+$/.test(text)

export function phoneKey(phone: unknown): string {
  const digits = String(phone ?? '').replace(/\D+/g, '')
  return digits.length >= 8 && !isFiller(digits) ? digits.slice(-9) : ''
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
  isIgnored: (a: number, b: number) => boolean,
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
      for (const [part, group] of withoutIgnored(all, isIgnored).entries()) {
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
function withoutIgnored<T extends { id: number }>(
  all: T[],
  isIgnored: (a: number, b: number) => boolean,
): T[][] {
  const fits = (group: T[], one: T) => group.every(({ id }) => id !== one.id && !isIgnored(id, one.id))
  if (all.every((one, index) => fits(all.slice(0, index), one))) return [all]
  const groups: T[][] = []
  const met = new Set<string>()
  for (const [index, first] of all.entries()) {
    for (const second of all.slice(index + 1)) {
      if (met.has(`${first.id} ${second.id}`) || isIgnored(first.id, second.id)) continue
      const group = [first, second]
      for (const one of all) if (fits(group, one)) group.push(one)
      group.sort((a, b) => all.indexOf(a) - all.indexOf(b))
      for (const [place, one] of group.entries())
        for (const other of group.slice(place + 1)) met.add(`${one.id} ${other.id}`)
      groups.push(group)
    }
  }
  return groups
}
