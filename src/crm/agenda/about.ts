export type CompanyChoice = { id: number; nombre_empresa: string }
export type ContactChoice = { id: number; nombre: string; crm_empresa_id?: number | null }
export type DealChoice = { id: number; titulo: string; crm_empresa_id?: number | null }

type Id = number | string | null | undefined
type Linked = { id: number; crm_empresa_id?: Id }

type About = { crm_empresa_id: string; crm_contacto_id: string; crm_deal_id: string }

/** The contacts or deals that can go with a company; without one, all of them. `chosen` stays among them. */
export const ofCompany = <Row extends Linked>(rows: readonly Row[], company: Id, chosen?: string): Row[] =>
  rows.filter(
    ({ id, crm_empresa_id }) =>
      !company || String(crm_empresa_id) === String(company) || String(id) === chosen,
  )

/** What a task is about once another company is chosen: a contact or deal of the former one no longer belongs there. */
export function withCompany(
  now: About,
  company: string,
  contacts: readonly Linked[],
  deals: readonly Linked[],
): About {
  const kept = (rows: readonly Linked[], id: string) =>
    company && ofCompany(rows, company).some(row => String(row.id) === id) ? id : ''
  return {
    crm_empresa_id: company,
    crm_contacto_id: kept(contacts, now.crm_contacto_id),
    crm_deal_id: kept(deals, now.crm_deal_id),
  }
}
