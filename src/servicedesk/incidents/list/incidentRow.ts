import type { IncidentRecord } from '@/servicedesk/model/incident'
import type { MerchantContactRecord } from '@/servicedesk/model/merchant'

/** An incident as its list shows it. */
export type IncidentRow = IncidentRecord & {
  /** People of the incident's own, beside those of its merchant. */
  contactos?: MerchantContactRecord[]
  /** How many incidents its merchant has. */
  tickets_comercio?: number
  /** In a straight line, while the list looks near a place. */
  distancia_km?: number | null
}
