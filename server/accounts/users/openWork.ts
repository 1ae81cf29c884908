import { counted } from '@/lib/format'

type Kind = { one: string; many: string; of: (person: number) => number }
const kinds: Kind[] = []

/** What waits for one person: each area says its own, and whoever closes the account or changes its role reads it. */
export const holdsWork = (one: string, many: string, of: Kind['of']) => void kinds.push({ one, many, of })

/** "2 visitas en curso", "5 incidentes". */
export function openWork(person: number): string[] {
  const counts = new Map<string, { kind: Kind; count: number }>()
  for (const kind of kinds) {
    const count = kind.of(person) + (counts.get(kind.one)?.count ?? 0)
    if (count > 0) counts.set(kind.one, { kind, count })
  }
  return [...counts.values()].map(({ kind, count }) => counted(count, kind.one, kind.many))
}
