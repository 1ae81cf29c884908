import type { CrmCompany } from '@/crm/model/companies'
import type { CrmContact } from '@/crm/model/contacts'
import type { Deal } from '@/crm/model/deals'
import type { Invoice } from '@/finance/model/invoices'

type Text = string | null

/** A company as its own page shows it, with what belongs to it. */
export type CompanyWithAll = CrmCompany & {
  /** What the company calls its state, where that is one of its own. */
  nombre_estado?: Text
  pais?: { nombre_pais: string } | null
  ciudad?: { nombre_ciudad: string } | null
  contactos?: CrmContact[]
  deals?: Deal[]
  facturaciones?: Invoice[]
}

/** What was invoiced in one currency, credit and debit notes counted in, and what is still to come. */
export type CompanyBalance = {
  moneda: string
  facturado: number
  cobrado: number
  por_cobrar: number
  vencido: number
  /** Paid before a note took it off the invoice. */
  a_favor?: number
}

export type CompanyAccount = {
  saldos: CompanyBalance[]
  /** The nearest date of payment first. */
  pendientes: (Invoice & { vencida: boolean; por_cobrar?: number })[]
}

/** Somebody of the company with an account of the support portal. */
export type CompanyPortalUser = {
  id: number
  nombre: string
  apellido?: Text
  email: string
  telefono?: Text
  cargo?: Text
  activo: boolean
  /** Who this is among the company's contacts. */
  id_contacto_crm?: number | null
  soporte_rol_portal_id?: number | null
}
