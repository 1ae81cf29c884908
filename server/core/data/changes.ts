import { asTenant } from '../context'
import type { Saved, Stored } from '../records'
import { currentTransaction, type Keeper, transaction } from '../transaction'

/** What happened to a record: `before` is missing for a new one, `record` is the last state of a removed one. */
export type Change<T> = {
  collection: string
  action: 'created' | 'updated' | 'removed'
  record: T
  before?: T
}
export type Hear = (change: Change<Saved<Stored>>) => void

/** Without a name, of all collections. */
type Wanted = string | undefined

const listeners = new Set<{ hear: Hear; of: Wanted; isBusy: boolean }>()
const rules = new Set<{ rule: Hear; of: Wanted }>()
let isQuiet = false

/** Hears of every single save while it happens, or of those of one collection. */
export function whenAnySaved(hear: Hear, of?: string) {
  listeners.add({ hear, of, isBusy: false })
}

/**
 * Hears once of each record that a request wrote, after everything that it wrote, in the name of the record's
 * company: for what users set up, such as notifications and automations. What a rule writes is stored with the rest;
 * the other rules hear of it. One that fails takes its own writes back and stops nobody.
 */
export function afterAnyWrite(rule: Hear, of?: string) {
  rules.add({ rule, of })
}

/** Nobody is told of what `work` writes, such as demo data. */
export function quietly<Result>(work: () => Result): Result {
  isQuiet = true
  try {
    return work()
  } finally {
    isQuiet = false
  }
}

/** Called within the transaction that changes the record. */
export function tell(tenant: number | null, change: Change<Saved<Stored>>) {
  if (isQuiet) return
  if (rules.size) {
    const { action, collection, record, before } = change
    const isGone = action === 'removed'
    const base = isGone ? record : before
    add(currentTransaction()!.writes(news), { tenant, collection, record, base, isGone, causes })
  }
  for (const listener of listeners) {
    // What a listener writes itself would come back to it for ever.
    if (listener.isBusy || !concerns(listener.of, change.collection)) continue
    listener.isBusy = true
    try {
      inNameOf(tenant, () => listener.hear(change))
    } finally {
      listener.isBusy = false
    }
  }
}

const concerns = (wanted: Wanted, collection: string) => wanted === undefined || wanted === collection

const inNameOf = (tenant: number | null, work: () => void) =>
  tenant === null ? work() : asTenant(tenant, work)

type Item = {
  tenant: number | null
  collection: string
  record: Saved<Stored>
  /** As it was before all of it. */
  base?: Saved<Stored>
  isGone: boolean
  causes: readonly Hear[]
}

/** The rules at work: what one of them leads to doesn't come back to it. */
let causes: readonly Hear[] = []

/** What became of each record, however often it was written. */
const news: Keeper<Map<string, Item>> = {
  nothing: () => new Map(),
  join: (around, inner) => {
    for (const item of inner.values()) add(around, item)
  },
  end: items => {
    while (items.size) {
      const now = [...items.values()]
      items.clear()
      for (const item of now)
        for (const { rule, of } of rules)
          if (concerns(of, item.collection) && !item.causes.includes(rule)) apply(rule, item)
    }
  },
}

function add(items: Map<string, Item>, item: Item) {
  const key = `${item.collection} ${item.record.id}`
  const earlier = items.get(key)
  const base = earlier ? earlier.base : item.base
  if (item.isGone && !base) items.delete(key)
  else items.set(key, { ...item, base, causes: [...(earlier?.causes ?? []), ...item.causes] })
}

function apply(rule: Hear, { tenant, collection, record, base, isGone, causes: earlier }: Item) {
  const action = isGone ? 'removed' : base ? 'updated' : 'created'
  const around = causes
  causes = [...earlier, rule]
  try {
    const change = { collection, action, record, ...(action === 'updated' && { before: base }) } as const
    transaction(() => inNameOf(tenant, () => rule(change)))
  } catch (error) {
    console.error(`A rule failed for ${collection} ${record.id}:`, error)
  } finally {
    causes = around
  }
}
