import { readNumber } from '@/lib/amounts'
import { fold } from '../../core/text'
import { inAnyCase } from '../../core/transaction'
import type { SheetRow } from '../../core/workbooks'

/** The cells of a row by the names that the import pages give, whatever their case. */
export function cellsOf({ cells }: SheetRow) {
  const byName = new Map(
    Object.entries(cells).map(([name, value]) => [fold(name).replaceAll(' ', '_'), value]),
  )
  const text = (name: string) => String(byName.get(name) ?? '').trim()
  return {
    text,
    /** Numbers of the sheet are numbers already; typed ones are read as Chileans write them. Null can't be read. */
    number(name: string, usual: number): number | null {
      const value = byName.get(name)
      if (typeof value === 'number') return value
      return text(name) ? readNumber(text(name)) : usual
    },
    /** "15/12/2024" or "2024-12-15"; null is no day. */
    day(name: string): string | null {
      const written = text(name).slice(0, 10)
      const [, first, month, year] = /^(\d{1,2})[/-](\d{1,2})[/-](\d{4})$/.exec(written) ?? []
      const day = year ? `${year}-${month!.padStart(2, '0')}-${first!.padStart(2, '0')}` : written
      const isReal =
        /^\d{4}-\d\d-\d\d$/.test(day) && new Date(`${day}T00:00:00Z`).toISOString().startsWith(day)
      return isReal ? day : null
    },
  }
}

/** "76.118.204-3" and "761182043" are the same taxpayer. */
export const taxIdDigits = (rut: string) => rut.replace(/[^\dkK]/g, '').toUpperCase()

const PORTION = 100

/** Stores a portion at a time and lets others in between: nobody waits for a large file. */
export async function inPortions<Item>(items: readonly Item[], store: (portion: Item[]) => void) {
  for (let start = 0; start < items.length; start += PORTION) {
    inAnyCase(() => store(items.slice(start, start + PORTION)))
    await new Promise(resolve => setImmediate(resolve))
  }
}
