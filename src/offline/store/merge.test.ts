/*
 * Checks that mergePull keeps the row it has just inserted when the device clock jumps back a day
 * during a complete pull. The fake database records the transactions instead of running them.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { mergePull } from './merge'
import type { Statement } from './values'

afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

test('when the clock is set back during a first pull, no fresh row goes as a leftover', async () => {
  const start = Date.parse('2024-05-02T12:00:00Z')
  vi.useFakeTimers({ toFake: ['Date'], now: start })
  vi.stubGlobal('fetch', async () => Response.json({ fs_tickets: [{ id: 1 }] }))
  const written: Statement[] = []
  const db = {
    execute: async (sql: string) => {
      // The pull has already noted 2 May as the table's start; from here on the clock says 1 May.
      vi.setSystemTime(start - 86_400_000)
      return sql.includes('pragma') ? [{ name: 'id' }] : []
    },
    executeTransaction: async (statements: Statement[]) => void written.push(...statements),
  }
  const pull = { url: '/changes', headers: {}, module: 'fieldservice', isComplete: true }
  for await (const _step of mergePull(pull, db));
  const [insert, leftovers] = written
  expect(leftovers!.sql).toContain('DELETE')
  // ISO times in UTC sort as text in time order, and the delete spares a row of exactly the start
  // time, so equal is enough.
  expect(String(insert!.params!.at(-1)) >= String(leftovers!.params!.at(-1))).toBe(true)
})
