/*
 * Checks how the two day fields correct each other, using a stub in place of the list.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import type { ServerList } from '@/shell/lists/useServerList'

test('a span of days never ends before it begins, and a half-typed year asks nothing', () => {
  const choose = vi.fn()
  const values: Record<string, string> = { desde: '2026-05-10', hasta: '2026-05-20' }
  // `choose` only records, so the list stays at 10 to 20 May and each change is measured against
  // those days.
  const list = { value: (name: string) => values[name] ?? '', choose } as unknown as ServerList
  render(<DaysFilter list={list} names={['desde', 'hasta']} label="Cierre" />)

  const first = screen.getByLabelText('Cierre: desde')
  fireEvent.change(first, { target: { value: '0002-05-25' } })
  expect(choose).not.toHaveBeenCalled()

  fireEvent.change(first, { target: { value: '2026-05-25' } })
  expect(choose).toHaveBeenLastCalledWith({ desde: '2026-05-25', hasta: '2026-05-25' })

  // The 1st lies before the stored 10th, not the 25th tried above, so both ends become the 1st.
  fireEvent.change(screen.getByLabelText('Cierre: hasta'), { target: { value: '2026-05-01' } })
  expect(choose).toHaveBeenLastCalledWith({ desde: '2026-05-01', hasta: '2026-05-01' })
})
