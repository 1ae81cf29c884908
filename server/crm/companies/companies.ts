/*
 * Defines the staff routes for companies: the usual list, form and delete actions come from the
 * shared resource helper, and two routes of its own show a company and change its state. Before a
 * deletion, the records linked to the company are counted and, if some of them matter, the request
 * is refused with a sentence that names them. The rules and labels are shared with the spreadsheet
 * import. Loading the module also connects the company records to the screens that are open.
 */
import { type CrmCompany, companyState } from '@/crm/model/companies'
import { cities, countryChoices } from '../../accounts/geography/records'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { required, validate } from '../../core/validation'
import { customers } from '../../support/portal/customers'
import {
  companyIndustries,
  companyOrigins,
  companySizeEntries,
  companyStateEntries,
} from '../catalogueRecords'
import { countLinks } from '../merge'
import { tellOpenScreens } from '../openScreens'
import { MAY } from '../permissions'
import { companies } from '../records'
import { companyPage } from './companyPage'
import { companyLabels, companyRules, knownState, logoRule, statesInUse, valuesOf } from './companyRules'

const catalogues = () => ({
  ...countryChoices(),
  industrias: companyIndustries.all(),
  tamanos: companySizeEntries.all(),
  estados: companyStateEntries.all(),
  origenes: companyOrigins.all(),
})

/** What a deleted company takes along, and what only remembers it. */
const DISPENSABLE = [
  'crm_actividades',
  'crm_tareas',
  'crm_formularios_empresa',
  'soporte_portal_roles_empresa',
]
/**
 * The order here is the order in the message. A kind of link that is neither here nor in
 * DISPENSABLE still blocks the deletion, counted under others, so a new table that points to
 * companies is protected until somebody lists it.
 */
const NAMES: Record<string, [one: string, several: string]> = {
  crm_contactos: ['contacto', 'contactos'],
  crm_deals: ['negocio', 'negocios'],
  facturaciones: ['factura', 'facturas'],
  soporte_usuarios_portal: ['usuario activo del portal', 'usuarios activos del portal'],
  others: ['registro más', 'registros más'],
}

/** "2 contactos y 1 negocio": what would be left without its company. */
function belongings({ id }: CrmCompany): string {
  // The order of the spread matters: the count of portal users among the links is overwritten by
  // that of the active ones, so a company with nothing but deactivated users can be deleted.
  const counts = {
    others: 0,
    ...countLinks('empresa').get(id),
    // Nobody enters by the others any more.
    soporte_usuarios_portal: customers.count({ crm_empresa_id: id, activo: true }),
  }
  // With 2 contacts, 4 crm_tareas and 1 link of an unlisted kind, the tasks are passed over and
  // others becomes 1, which reads "2 contactos y 1 registro más".
  for (const [name, count] of Object.entries(counts))
    if (!(name in NAMES) && !DISPENSABLE.includes(name)) counts.others += count
  // Kinds with a count of zero are left out. If none remains the text is empty, and the check
  // before a deletion takes that as permission to go on.
  const said = Object.entries(NAMES).flatMap(([name, [one, several]]) => {
    const count = (counts as Record<string, number>)[name]
    return count ? `${count} ${count === 1 ? one : several}` : []
  })
  return new Intl.ListFormat('es').format(said)
}

/**
 * The state filter goes through companyState instead of the stored field, so that companies with a
 * blank state are found too. The plain names in the list of filters are fields of the record.
 */
export default [
  ...resource('crm.empresas', {
    records: companies,
    screens: {
      index: 'crm/companies/CrmCompaniesIndex',
      create: 'crm/companies/CrmCompanyCreate',
      edit: 'crm/companies/CrmCompanyEdit',
    },
    permission: MAY.seeCompanies,
    search: ['nombre_empresa', 'nombre_legal', 'rut', 'email'],
    filters: [
      'industria',
      'habilitado',
      'tamaño',
      'id_pais',
      'origen',
      { estado: (company, state) => companyState(company) === state },
    ],
    sort: '-created_at',
    // The company stores its city but no region; the region is looked up from the city for the
    // form, and is null when the city is unset or not found.
    show: company => ({ ...company, id_region: cities.find(company.id_ciudad)?.id_region ?? null }),
    rules: { ...companyRules, logo: logoRule },
    files: { logo: async file => `/storage/${await storeFile(file, 'crm')}` },
    labels: companyLabels,
    texts: {
      stored: 'Empresa creada exitosamente.',
      updated: 'Empresa actualizada exitosamente.',
      destroyed: 'Empresa eliminada exitosamente.',
    },
    // The list offers values that companies still hold although the catalogue has dropped them,
    // since they could not be filtered otherwise. The forms get the bare catalogues.
    listProps: () => ({
      ...countryChoices(),
      estados: companyStateEntries.all(),
      estadosExistentes: statesInUse(),
      origenesExistentes: valuesOf('origen', companyOrigins.all()),
      industriasExistentes: valuesOf('industria', companyIndustries.all()),
      tamanosExistentes: valuesOf('tamaño', companySizeEntries.all()),
    }),
    formProps: catalogues,
    // Throwing is what stops the deletion; returning lets it go ahead.
    removing: company => {
      const held = belongings(company)
      if (held) throw refused(`No se puede eliminar ${company.nombre_empresa}: tiene ${held}.`)
    },
  }),

  get('crm.empresas.show', { permission: MAY.seeCompanies }, ({ params }) =>
    page('crm/companies/CrmCompanyShow', companyPage(companies.findOrFail(params.empresa))),
  ),

  patch('crm.empresas.change-estado', { path: '{empresa}', permission: MAY.seeCompanies }, ({ params }) => {
    const company = companies.findOrFail(params.empresa)
    // Validation throws before the update, and its result holds nothing but estado, so other
    // fields in the request cannot reach the record.
    companies.update(company.id, validate({ estado: [required, knownState] }, { record: company }))
    return back()
  }),
]

tellOpenScreens(companies, '.CrmEmpresaEvent')
