import { request, serverMessage } from '@/lib/http'
import type { ExpenseReportRecord } from '@/servicedesk/model/expenseReport'
import { appToast } from '@/ui/toast'

type Reply = { success?: boolean; data?: ExpenseReportRecord }

/** Files a report; nothing when it failed, which the technician has been told. The key makes a second try harmless. */
export async function fileExpense(body: FormData, key: string): Promise<ExpenseReportRecord | undefined> {
  const reply = await request<Reply>('POST', '/qpl/rendiciones', {
    body,
    headers: { 'Idempotency-Key': key },
    // Time enough for ten photos on a weak connection; beyond it nothing gets through.
    timeout: 120_000,
  }).catch(() => undefined)
  if (reply?.ok && reply.data.success && reply.data.data) {
    appToast.success('Rendición registrada correctamente')
    return reply.data.data
  }
  appToast.error(serverMessage(reply?.data) ?? 'Error al registrar la rendición')
  return undefined
}
