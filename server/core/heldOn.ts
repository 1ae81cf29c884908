import { localDay, today } from './days'
import type { Collection, New, Saved, Stored } from './records'

/** Holds from a day on, or has always held. */
export type Dated = Stored & { desde?: string | null }

/** Of prices and rates that change, those of a day: `heldOn(prices.where({ id_region }), '2025-03-07')` */
export function heldOn<T extends { desde?: string | null }>(
  versions: readonly T[],
  day = today(),
): T | undefined {
  let newest: T | undefined
  for (const one of versions) {
    const from = one.desde ?? ''
    if (from <= day && from >= (newest?.desde ?? '')) newest = one
  }
  return newest
}

/** Changes them from today on: the days before keep theirs. What was entered today is corrected. */
export function changeFromToday<T extends Dated>(
  records: Collection<T>,
  present: Saved<T> | undefined,
  values: Partial<T>,
): void {
  if (present && localDay(present.created_at) === today()) records.update(present.id, values)
  else {
    const { id: _, created_at: __, updated_at: ___, ...others } = present ?? ({} as Saved<T>)
    records.create({ ...others, ...values, desde: today() } as never as New<T>)
  }
}
