import { writeJson } from '@/shell/forms/write'
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'

/**
 * Files a report; nothing when it failed, which the technician has been told. By its `filling` a second try is known, also
 * where an amount was put right between the two.
 */
export async function fileExpense(body: FormData, filling: string): Promise<ExpenseReportRecord | undefined> {
  const outcome = await writeJson<{ data?: ExpenseReportRecord }>('POST', '/qpl/rendiciones', body, {
    filling,
    // Time enough for ten photos on a weak connection; beyond it nothing gets through.
    timeout: 120_000,
    success: 'Rendición registrada correctamente',
    failed: 'Error al registrar la rendición',
  })
  return outcome.kind === 'recorded' ? outcome.data.data : undefined
}
