/*
 * Renders the payslip three times in one container: with null, with almost empty data and with a
 * few chosen figures. The steps follow on from each other through rerender, so each expectation
 * speaks of the latest data only.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { PayrollResultView } from '@/hr/payroll/PayrollResultView'

/**
 * Uses the query form so that no headings gives an empty list instead of an error.
 */
const titles = () => screen.queryAllByRole('heading').map(({ textContent }) => textContent)

it('shows what there is, missing figures as nothing, and only the limits that were reached', () => {
  const { container, rerender } = render(<PayrollResultView resultado={null} />)
  expect(container).toBeEmptyDOMElement()

  // With totales empty and most groups absent, the three unconditional parts must still appear.
  rerender(
    <PayrollResultView
      resultado={{ totales: {}, imponibles: { bonos_total: 0 }, indicadores: { uf: 39_800.55 } }}
    />,
  )
  expect(titles()).toEqual(['Haberes Imponibles', 'Descuentos Legales', 'Costos Empleador'])
  expect(screen.queryByText('Bonos')).toBeNull()
  expect(screen.getByText('Cesantía Trabajador (0%)').nextSibling).toHaveTextContent('-$0')
  // 39800.55 is rounded to whole pesos.
  expect(screen.getByText(/UF \$39\.801/)).toBeVisible()
  expect(screen.queryByText('Topes Imponibles Aplicados')).toBeNull()

  rerender(
    <PayrollResultView
      resultado={{
        totales: { sueldo_liquido: 1_234_567.6 },
        descuentos: { afp_nombre: 'Uno', afp_tasa_total: 11.44, apv: 5000, apv_regimen: 'B' },
        topes: { imponible_cesantia_topado: true, cesantia_clp: 5_000_000, cesantia_uf: 131.9 },
      }}
    />,
  )
  expect(screen.getByText('$1.234.568')).toBeVisible()
  expect(screen.getByText('AFP Uno (11,44%)')).toBeVisible()
  expect(screen.getByText('APV (Régimen B)').nextSibling).toHaveTextContent('-$5.000')
  expect(screen.getByText('Cesantía: Tope $5.000.000 (131.9 UF)')).toBeVisible()
  // Only the cesantía flag was set, so the other limits stay out.
  expect(screen.queryByText(/^AFP: Tope/)).toBeNull()
})
