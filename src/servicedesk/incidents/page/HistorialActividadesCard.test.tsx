/*
 * Checks how the history card unfolds its entries and fetches more, through the buttons and row
 * counts a user sees. The HTTP call is replaced by a mock, so each test sets the server's answer
 * before it presses the loading button.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it, vi } from 'vitest'
import { HistorialActividadesCard } from '@/servicedesk/incidents/page/HistorialActividadesCard'

/**
 * `vi.mock` is moved above the imports, so the mock has to be hoisted too or it wouldn't exist
 * yet.
 */
const call = vi.hoisted(() => vi.fn())
vi.mock('@/lib/http', () => ({ call }))

/**
 * Ids run upward from `from`: `entries(50, 51)` gives 50 to 100.
 */
const entries = (from: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: from + index,
    usuario: { nombre: 'Ana' },
    tipo: 'comentario',
    descripcion: `Nota ${from + index}`,
    created_at: '2025-03-07T12:00:00Z',
  }))

const incident = (count: number, total: number) => ({
  id: 7,
  actividades: entries(1, count),
  actividades_count: total,
})
const shown = () => screen.getAllByRole('listitem').length
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

beforeEach(() => {
  // The card calls a global `route`, which doesn't exist in the test.
  vi.stubGlobal('route', (name: string) => name)
  call.mockReset()
})

it('shows what came with the incident step by step, then asks the server for more', async () => {
  const { rerender } = render(<HistorialActividadesCard incidente={incident(50, 120)} />)
  expect(shown()).toBe(5)
  await press('Ver más (45 cargadas)')
  // The limit goes from 15 to 55, past the 50 entries at hand, which brings up the server button.
  for (let step = 0; step < 4; step++) await press(/^Ver más/)
  expect(shown()).toBe(50)
  screen.getByText('Mostrando 50 de 120 actividades')

  // The page begins with an entry that is there already.
  call.mockResolvedValueOnce({ data: entries(50, 51) })
  await press('Cargar más (70 restantes en servidor)')
  expect(call.mock.lastCall?.[2]).toMatchObject({ query: { page: 2, per_page: 50 } })
  // Entry 50 is dropped as a duplicate, so 100 are at hand and the limit is 55 + 10.
  expect(shown()).toBe(65)
  await press('Ver más (35 cargadas)')

  // The same entries once more, as any reload brings them, don't take the loaded ones away; a new one does.
  rerender(<HistorialActividadesCard incidente={incident(50, 120)} />)
  expect(shown()).toBe(75)
  rerender(<HistorialActividadesCard incidente={{ ...incident(50, 121), actividades: entries(0, 50) }} />)
  // The limit is still 75, but the loaded page is gone and 50 entries remain.
  expect(shown()).toBe(50)
})

it('keeps what is there when the server fails, and folds what fits', async () => {
  const { rerender } = render(<HistorialActividadesCard incidente={incident(6, 9)} />)
  await press('Ver más (1 cargadas)')
  call.mockRejectedValueOnce(new Error('offline'))
  await press(/^Cargar más/)
  expect(shown()).toBe(6)
  rerender(<HistorialActividadesCard incidente={incident(9, 9)} />)
  await press('Ver menos')
  expect(shown()).toBe(5)
  // Three entries are fewer than the first five, so there is nothing to fold or unfold.
  rerender(<HistorialActividadesCard incidente={incident(3, 3)} />)
  expect(screen.queryByRole('button')).toBeNull()
})
