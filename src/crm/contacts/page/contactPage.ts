/*
 * Describes the data the contact page hands to its parts: the contact with its deals and
 * purchases, and the lists to choose from. The lists declared here are optional, so a reader such
 * as PurchaseDialog brings its own fallback.
 */
import type { Assignee, ContactCatalogues, ContactRow } from '@/crm/contacts/contactRow'
import type { CrmCampoCustom, CrmRolDecision } from '@/crm/model/catalogues'
import type { ContactPurchase } from '@/crm/model/contacts'
import type { Deal } from '@/crm/model/deals'

export type PurchaseRow = ContactPurchase & { producto?: { nombre: string } | null }
type ProductChoice = {
  id: number
  nombre: string
  codigo?: string | null
  /**
   * PurchaseDialog shows a missing price as an empty field.
   */
  precio_unitario?: number | null
  /**
   * PurchaseDialog takes a missing currency as CLP.
   */
  moneda?: string | null
}

/** A contact with all that stands on its page. */
type WholeContact = ContactRow & {
  usuario_asignado?: Assignee | null
  deals?: Deal[]
  contacto_productos?: PurchaseRow[]
}

export type ContactPageProps = ContactCatalogues & {
  contacto: WholeContact
  rolesDecision?: CrmRolDecision[]
  camposCustom?: CrmCampoCustom[]
  productosDisponibles?: ProductChoice[]
  /** Codes of the company's currencies. */
  monedas?: string[]
}
