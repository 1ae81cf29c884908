/*
 * Holds the checks and labels for company fields, used by both the forms and the spreadsheet
 * import, and works out which values the list filters offer. Catalogues and companies are read
 * again at each call, so a state or industry added while the server runs counts at once. Accepting
 * a state and offering it are separate questions: the built-in states are accepted even when the
 * catalogue no longer has them.
 */
import type { CrmCompany } from '@/crm/model/companies'
import { companyState, companyStates } from '@/crm/model/companies'
import { cities, countries } from '../../accounts/geography/records'
import { email, flag, idOf, image, max, optional, type Rule, required } from '../../core/validation'
import { companyStateEntries } from '../catalogueRecords'
import { companies } from '../records'

/** The five that everybody has, and those that the company added. */
const knownStates = () => [
  ...new Set([
    ...companyStates.options.map(({ value }) => value as string),
    ...companyStateEntries.all().map(({ slug }) => slug),
  ]),
]

/**
 * Gives back the state when it is known and undefined otherwise, which validation reports as an
 * error. The match is exact, so names typed by people have to become slugs first, as the import
 * does.
 */
export const knownState: Rule<string> = {
  read: sent => knownStates().find(state => state === sent),
}

export const companyRules = {
  nombre_empresa: [required, max(255)],
  nombre_legal: [optional, max(255)],
  rut: [optional, max(50)],
  giro: [optional, max(255)],
  industria: [optional, max(100)],
  tamaño: [optional, max(100)],
  estado: [optional, knownState],
  origen: [optional, max(100)],
  id_pais: [optional, idOf(countries)],
  id_ciudad: [optional, idOf(cities)],
  ciudad_texto: [optional, max(150)],
  comuna: [optional, max(150)],
  direccion: [optional, max(255)],
  sitio_web: [optional, max(255)],
  telefono: [optional, max(30)],
  email: [optional, email, max(255)],
  contacto_facturacion: [optional, max(150)],
  habilitado: [flag],
} as const

/**
 * Kept apart from companyRules because the rows of an import carry no image.
 */
export const logoRule = [optional, image, max(5000)] as const

export const companyLabels = {
  nombre_empresa: 'nombre',
  nombre_legal: 'razón social',
  rut: 'RUT',
  id_pais: 'país',
  direccion: 'dirección',
  telefono: 'teléfono',
  email: 'correo',
  sitio_web: 'sitio web',
  contacto_facturacion: 'contacto de facturación',
}

/**
 * Blank and missing values turn into an empty list, which flatMap drops, so the filters never
 * offer an empty choice.
 */
const heldBy = (field: 'origen' | 'industria' | 'tamaño') =>
  new Set(companies.all().flatMap((company: CrmCompany) => company[field] || []))

/** What the filters offer: the catalogue, and what companies hold besides. */
export const valuesOf = (
  field: 'origen' | 'industria' | 'tamaño',
  entries: readonly { nombre: string }[],
): string[] => [...new Set([...entries.map(({ nombre }) => nombre), ...heldBy(field)])]

/** A state that was taken out of the catalogue is gone, save where a company still stands in it. */
export const statesInUse = (): string[] => [
  ...new Set([...companyStateEntries.all().map(({ slug }) => slug), ...companies.all().map(companyState)]),
]
