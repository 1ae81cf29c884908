import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { RingChart } from '@/ui/charts/RingChart'
import { SeriesChart } from '@/ui/charts/SeriesChart'

const rows = () => screen.getAllByRole('row').map(row => row.textContent)

it('writes each series in its own unit, and tells gaps from nothing', async () => {
  render(
    <SeriesChart
      kind="bars"
      label="Mensajes"
      empty=""
      categories={['lun', 'mar']}
      series={[
        { label: 'Mensajes', values: [1200, 0] },
        { label: 'Costo', kind: 'lines', axis: 'right', values: [null, 5], format: cost => `$${cost}` },
      ]}
    />,
  )
  await userEvent.click(screen.getByRole('button', { name: 'Ver cifras' }))
  expect(rows()).toEqual(['MensajesCosto', 'lun1.200—', 'mar0$5'])
})

it('has words in place of a ring without parts', () => {
  render(<RingChart label="Estados" empty="Nadie tiene tareas." slices={[{ label: 'Hechas', value: 0 }]} />)
  expect(screen.getByText('Nadie tiene tareas.')).toBeVisible()
})
