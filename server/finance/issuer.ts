import { companies as tenants } from '../accounts/companies/records'
import { currentTenant } from '../core/context'

/** Whose document it is, for whoever receives it: "Servicios Andes SpA · 76.118.204-3". */
export function issuer(): string {
  const company = tenants.find(currentTenant())
  return [company?.razon_social || company?.nombre_empresa, company?.ruc_empresa].filter(Boolean).join(' · ')
}
