/*
 * Keeps the last page of companies in storage together with the filters that produced it, and
 * narrows that page down on the device. A list is saved with keepCopy, read back with readCopy and
 * run through passing, which compares only the filters that have changed since.
 */
import { type CrmCompany, companyState } from '@/crm/model/companies'
import type { PaginatedData } from '@/lib/page'
import { plainText } from '@/lib/plainText'
import { readOwn, writeOwn } from '@/lib/storage'
import type { Filters } from '@/shell/lists/useServerList'

const KEY = 'crm_empresas_cache'
/**
 * The state, origin and country are not recorded, so passing finds nothing for them in the copy
 * and tests them whenever they are wanted.
 */
const KEPT_FILTERS = ['search', 'industria', 'habilitado', 'tamaño'] as const

/** The last page of companies that the server sent, for the time without a connection. */
export type CompanyListCache = {
  data: PaginatedData<CrmCompany>
  timestamp: string
  /** The filters that made it. */
  filters: Record<(typeof KEPT_FILTERS)[number], string>
}

export function keepCopy(data: PaginatedData<CrmCompany>, filters: Filters): void {
  // A filter that is not set is stored as an empty string, the same form in which passing receives
  // it.
  const kept = KEPT_FILTERS.map(name => [name, String(filters[name] ?? '')])
  const copy = { data, timestamp: new Date().toISOString(), filters: Object.fromEntries(kept) }
  writeOwn(KEY, copy satisfies CompanyListCache)
}

export const readCopy = () => readOwn<CompanyListCache>(KEY)

const TESTS: Record<string, (company: CrmCompany, value: string) => boolean> = {
  search: ({ nombre_empresa }, text) => plainText(nombre_empresa).includes(plainText(text)),
  industria: (company, value) => company.industria === value,
  tamaño: (company, value) => company.tamaño === value,
  origen: (company, value) => company.origen === value,
  estado: (company, value) => companyState(company) === value,
  // Only "1" asks for enabled companies; any other value that gets here asks for disabled ones. An
  // empty one is dropped before.
  habilitado: (company, value) => Boolean(company.habilitado) === (value === '1'),
  id_pais: (company, value) => String(company.id_pais) === value,
}

/** Which of the copy's companies pass the filters. Those that made it hold already, whatever the server compared. */
export function passing(
  companies: CrmCompany[],
  { filters }: Pick<CompanyListCache, 'filters'>,
  wanted: (name: string) => string,
): CrmCompany[] {
  const made = filters as Record<string, string>
  // With a copy made for "76", wanting "76" again adds no test, wanting "optica" adds the one by
  // name, and an empty search adds none.
  const tests = Object.entries(TESTS).filter(([name]) => wanted(name) && wanted(name) !== made[name])
  return companies.filter(company => tests.every(([name, passes]) => passes(company, wanted(name))))
}
