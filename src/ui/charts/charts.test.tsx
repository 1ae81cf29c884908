/*
 * Checks the charts as a reader meets them, through roles, names and visible text, and the round
 * lines of their axes as plain numbers. One chart with two units serves both tests of series.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { describe, expect, it } from 'vitest'
import { linesOf, scalesOf } from '@/ui/charts/scale'
import { RingChart } from '@/ui/RingChart'
import { SeriesChart } from '@/ui/SeriesChart'

const rows = () => screen.getAllByRole('row').map(row => row.textContent)

describe('a chart of series', () => {
  // The second parameter catches a caller that passes a place along with the figure: 5 at place 1
  // would come out as "$5.0".
  const dollars = (cost: number, decimals = 0) => `$${cost.toFixed(decimals)}`
  const chart = (
    <SeriesChart
      kind="bars"
      label="Mensajes"
      empty=""
      categories={['lun', 'mar']}
      series={[
        { label: 'Mensajes', values: [1200, 0] },
        { label: 'Costo', kind: 'lines', axis: 'right', values: [null, 5], format: dollars },
      ]}
    />
  )

  it('writes each series in its own unit, and tells gaps from nothing', async () => {
    render(chart)
    await userEvent.click(screen.getByRole('button', { name: 'Ver cifras' }))
    // Cells run together in a row's text. The `null` of Monday becomes a dash, while the 0 of
    // Tuesday stays a figure.
    expect(rows()).toEqual(['MensajesCosto', 'lun1.200—', 'mar0$5'])
    await userEvent.click(screen.getByRole('button', { name: 'Ver gráfico' }))
    expect(screen.getByText('$6')).toBeInTheDocument()
  })

  it('says the figures of each day to those who go through it with arrow keys', async () => {
    render(chart)
    const drawing = screen.getByRole('slider', { name: 'Mensajes' })
    await userEvent.tab()
    // Three presses for two categories are expected to end on the last one.
    await userEvent.keyboard('{ArrowRight}{ArrowRight}{ArrowRight}')
    expect(drawing).toHaveAttribute('aria-valuetext', 'mar: Mensajes 0, Costo $5')
    expect(screen.getByText('$5')).toBeVisible()
    await userEvent.tab()
    // Leaving the chart by keyboard has to take the hint away too.
    expect(screen.queryByText('$5')).toBeNull()
  })
})

// Each inner list of `axes` holds the values of one axis. Where there are two, both must get
// equally many lines with zero at the same place, so -5 to 5 stretches to 12 beside an axis up to
// 100.
it.each([
  { about: 'whole pieces', axes: [[1, 2]], lines: [[0, 1, 2]] },
  { about: 'money', axes: [[410_000, 12_300]], lines: [[0, 200_000, 400_000, 600_000]] },
  { about: 'cents', axes: [[0.25]], lines: [[0, 0.08, 0.16, 0.24, 0.32]] },
  { about: 'losses', axes: [[-30, 50]], lines: [[-40, -20, 0, 20, 40, 60]] },
  {
    about: 'two axes',
    axes: [[100], [-5, 5]],
    lines: [
      [-50, -25, 0, 25, 50, 75, 100],
      [-6, -3, 0, 3, 6, 9, 12],
    ],
  },
  {
    about: 'an axis of zeros',
    axes: [[8], [0, 0]],
    lines: [
      [0, 2, 4, 6, 8],
      [0, 1, 2, 3, 4],
    ],
  },
])('has round lines for $about', ({ axes, lines }) => {
  expect(scalesOf(axes).map(linesOf)).toEqual(lines)
})

it('has words in place of a ring without parts', () => {
  // The single slice of 0 makes a total of 0, which is what brings up the words.
  render(<RingChart label="Estados" empty="Nadie tiene tareas." slices={[{ label: 'Hechas', value: 0 }]} />)
  expect(screen.getByText('Nadie tiene tareas.')).toBeVisible()
})
