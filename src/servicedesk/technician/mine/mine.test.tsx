/*
 * Checks the report column through the screen, and the standing and CSV rows through their plain
 * functions. The column test is one long session whose steps build on each other: grow, search,
 * open, search in vain, clear. The CSV test runs the cells of reports and serials through the real
 * csvText, so quoting is covered too.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Receipt } from 'lucide-react'
import { expect, it, vi } from 'vitest'
import { csvText } from '@/lib/csv'
import { RendicionColumn } from '@/servicedesk/technician/mine/reportCards'
import { reportCells, standingOf } from '@/servicedesk/technician/mine/reportTexts'
import { serialCells } from '@/servicedesk/technician/mine/serialTexts'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'

/**
 * `changes` is spread last, so it wins over the defaults. The fixed 1000 makes sums easy to
 * foresee.
 */
const report = (id: number, changes: Partial<ExpenseReportRecord> = {}): ExpenseReportRecord => ({
  id,
  numero_visita: 1,
  tipo_rendicion: 'atencion',
  tipo_transporte: 'auto',
  valor_total: 1000,
  estado: 'pendiente',
  pagado: false,
  created_at: '2025-03-05T14:30:00',
  ...changes,
})

it('grows on request, and begins anew with each search', async () => {
  const user = userEvent.setup()
  // Ids 0 and 1 are 'bodega' and the other ten 'atencion', so a search for the former finds
  // exactly two.
  const items = Array.from({ length: 12 }, (_, id) => report(id, id < 2 ? { tipo_rendicion: 'bodega' } : {}))
  const open = vi.fn()
  // The total differs on purpose from the real sum, 12 × 1000, which shows that the column prints
  // the given total while nothing is searched.
  render(
    <RendicionColumn
      title="Pendientes"
      icon={Receipt}
      color="amber"
      items={items}
      total={99_000}
      onCardClick={open}
      expanded
      onToggle={() => {}}
      isMobile={false}
    />,
  )
  const cards = () => screen.getAllByRole('button', { name: /Visita #1/ })
  expect(cards()).toHaveLength(5)
  expect(screen.getByText('$99.000')).toBeVisible()
  // 12 reports less the first 5 leave 7; one click raises the limit to 15, enough for all.
  await user.click(screen.getByRole('button', { name: 'Cargar más (7 restantes)' }))
  expect(cards()).toHaveLength(12)

  const search = screen.getByRole('textbox', { name: 'Buscar en Pendientes' })
  // Capitals show that case is ignored, and the amount becomes the sum of the two hits, 2 × 1000.
  await user.type(search, 'BODEGA')
  expect(cards()).toHaveLength(2)
  expect(screen.getByText('$2.000')).toBeVisible()
  await user.click(cards()[1]!)
  expect(open).toHaveBeenCalledWith(items[1])
  await user.type(search, ' x')
  expect(screen.getByText('Sin resultados')).toBeVisible()
  // Five cards and not twelve: typing had set the limit back from 15.
  await user.click(screen.getByRole('button', { name: 'Limpiar búsqueda' }))
  expect(cards()).toHaveLength(5)
})

// Payment beats a rejection, and a decision that is not known counts as pending.
it.each([
  [{ estado: 'rechazado', pagado: true }, 'pagado'],
  [{ estado: 'rechazado', pagado: false }, 'rechazado'],
  [{ estado: 'otra', pagado: false }, 'pendiente'],
])('says where the money of %j stands', (state, standing) => expect(standingOf(state)).toBe(standing))

it('writes every column of both files, and names that look like formulas as text', () => {
  const ticket = { id: 42, servicio: { nombre: 'Mantención "A"' } }
  const rows = [
    reportCells(report(1, { field_service_ticket: ticket, kilometros: 4.5, estado: 'aprobado' })),
    reportCells(report(2, { incidente: { id: 3, nombre_fantasia: '=HYPERLINK("x")' }, valor_total: null })),
    serialCells({ id: 1, serie: 'PX1', estado: 'rendida', fecha_retiro: '05/03/2025' }),
  ]
  // The heading is cut off, as only the rows matter here. The apostrophe before "=" keeps a
  // spreadsheet from running the name as a formula.
  expect(csvText(['a'], rows).split('\n').slice(1)).toEqual([
    '"05/03/2025 14:30";"Atención";"Auto";"FS-42";"Mantención ""A""";"1";"4.5";"1000";"Aprobado"',
    `"05/03/2025 14:30";"Atención";"Auto";"";"'=HYPERLINK(""x"")";"1";"0";"0";"Pendiente"`,
    '"PX1";"";"";"";"";"rendida";"05/03/2025";"";""',
  ])
})
