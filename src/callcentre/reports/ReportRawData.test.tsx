/*
 * Pins down which form `ReportRawData` gives to each shape of data: the empty notice, a cut table,
 * tiles or printed JSON.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { ReportRawData } from './ReportRawData'

// Each case is wrapped in a list of arguments, so `[[]]` passes an empty list and `[{}]` an empty
// record.
it.each([[undefined], [0], [false], [''], [[]], [{}]])('has nothing to say of %j', data => {
  render(<ReportRawData data={data} />)
  expect(screen.getByText('Sin datos')).toBeVisible()
})

it('shows records as a table of 20 rows and 8 columns, with what is nested as JSON', () => {
  const record = Object.fromEntries(Array.from({ length: 10 }, (_, index) => [`campo_${index}`, index]))
  const rows: unknown[] = Array.from({ length: 30 }, () => ({
    ...record,
    campo_1: { a: [1] },
    campo_2: null,
  }))
  // A plain value among records must still take up a row, filled with dashes.
  rows[1] = 'suelto'
  render(<ReportRawData data={rows} />)
  // One heading row plus 20 of the 30 records.
  expect(screen.getAllByRole('row')).toHaveLength(21)
  expect(screen.getAllByRole('columnheader').map(head => head.textContent)).toHaveLength(8)
  expect(screen.getByRole('columnheader', { name: 'Campo 0' })).toBeVisible()
  // 20 rows are shown, and the loose one has no JSON, which leaves 19. Row 2 below is that loose
  // one, since row 0 is the heading, with one dash for each of 8 columns.
  expect(screen.getAllByText('{"a":[1]}')).toHaveLength(19)
  expect(screen.getAllByRole('row')[2]).toHaveTextContent('--------')
})

it('shows a record as tiles, and plain values as they are', () => {
  const { rerender, container } = render(<ReportRawData data={{ total_de_hoy: 4, por_hora: [1, 2] }} />)
  expect(screen.getByText('Total De Hoy')).toBeVisible()
  expect(screen.getByText('[1,2]')).toBeVisible()
  rerender(<ReportRawData data={[1, 2]} />)
  expect(container.querySelector('pre')).toHaveTextContent('[ 1, 2 ]')
})
