/*
 * Fills the log of enrichment with three sample attempts, one each for partial, not found and
 * failed, five or six days old. Ids count from 1 in list order.
 */
import { inDays } from '../../core/clock'
import { attempts } from './enrichment'

/** What was tried last week. */
export default function demo() {
  const lines = [
    [{ crm_empresa_id: 3 }, 'partial', 'Completó industria. Falta teléfono.', 6],
    [{ crm_empresa_id: 2 }, 'not_found', 'Apollo no conoce este registro.', 6],
    [{ crm_contacto_id: 7 }, 'failed', 'No quedaban créditos.', 5],
  ] as const
  for (const [index, [record, estado, detalle, days]] of lines.entries())
    attempts.create({ id: index + 1, ...record, estado, detalle, usuario_id: 3, created_at: inDays(-days) })
}
