import { inDays } from '../../core/clock'
import { DEMO_COMPANY } from '../../core/demo'
import { formLinks } from './links'

/** A link that is open, one that was used and one that has expired. */
export default function demo() {
  const link = { id_empresa_pertenece: DEMO_COMPANY, crm_empresa_id: 5 }
  formLinks.create({ ...link, id: 1, token: 'demo-abierto', expira_at: inDays(7), usado_at: null })
  formLinks.create({ ...link, id: 2, token: 'demo-usado', expira_at: inDays(2), usado_at: inDays(-1) })
  formLinks.create({ ...link, id: 3, token: 'demo-expirado', expira_at: inDays(-3), usado_at: null })
}
