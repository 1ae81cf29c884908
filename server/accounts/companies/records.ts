/*
 * Keeps the collection of companies and decides which of them a visit may reach. What it lets
 * through depends on the current tenant, so its functions have to be called where one is set.
 */
import type { Company } from '@/accounts/model/companies'
import { currentTenant } from '../../core/context'
import { collection, type Saved } from '../../core/records'
import { notFound } from '../../core/refusals'
import type { companies as names } from '../../core/staff'

type Named = NonNullable<ReturnType<typeof names.find>>
export type CompanyRecord = Named & Partial<Omit<Company, 'id' | 'nombre_empresa'>>

export const companies = collection<CompanyRecord>('empresas', {
  shared: true,
  defaults: { estado_empresa: 'Activo' },
})

export const PLATFORM_OWNER = 1
export const isPlatformOwner = () => currentTenant() === PLATFORM_OWNER

/** The platform's owner looks after all companies, the others after themselves. */
export const visibleCompanies = (): readonly Saved<CompanyRecord>[] =>
  isPlatformOwner() ? companies.all() : companies.where({ id: currentTenant() })

export function askedCompany({ empresa }: Record<string, string>): Saved<CompanyRecord> {
  const company = companies.findOrFail(empresa)
  // Another company is reported as not found, since a refusal would confirm that it exists.
  if (!isPlatformOwner() && company.id !== currentTenant()) throw notFound()
  return company
}
