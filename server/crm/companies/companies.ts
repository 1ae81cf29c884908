import { ACTIVITY_OWNERS } from '@/crm/model/activities'
import { type CrmCompany, companyState } from '@/crm/model/companies'
import { cities, countryChoices } from '../../accounts/geography/records'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { resource } from '../../core/resource'
import { get, patch } from '../../core/routes'
import { storeFile } from '../../core/storage'
import { required, validate } from '../../core/validation'
import { invoices } from '../../finance/records'
import { customers } from '../../support/portal/customers'
import {
  companyIndustries,
  companyOrigins,
  companySizeEntries,
  companyStateEntries,
} from '../catalogueRecords'
import { activities, companies, contacts, deals, tasks } from '../records'
import { companyPage } from './companyPage'
import { companyLabels, companyRules, knownState, logoRule, statesInUse, valuesOf } from './companyRules'

export const SEE_COMPANIES = 'ver crm empresas'

const catalogues = () => ({
  ...countryChoices(),
  industrias: companyIndustries.all(),
  tamanos: companySizeEntries.all(),
  estados: companyStateEntries.all(),
  origenes: companyOrigins.all(),
})

/** "2 contactos y 1 negocio": what would be left without its company. */
function belongings({ id }: CrmCompany): string {
  const counts: [count: number, one: string, several: string][] = [
    [contacts.count({ crm_empresa_id: id }), 'contacto', 'contactos'],
    [deals.count({ crm_empresa_id: id }), 'negocio', 'negocios'],
    [invoices.count({ crm_empresa_id: id }), 'factura', 'facturas'],
    [customers.count({ crm_empresa_id: id }), 'usuario del portal', 'usuarios del portal'],
  ]
  const named = counts.flatMap(([count, one, several]) =>
    count ? `${count} ${count === 1 ? one : several}` : [],
  )
  return new Intl.ListFormat('es').format(named)
}

export default [
  ...resource('crm.empresas', {
    records: companies,
    screens: {
      index: 'crm/companies/CrmCompaniesIndex',
      create: 'crm/companies/CrmCompanyCreate',
      edit: 'crm/companies/CrmCompanyEdit',
    },
    permission: SEE_COMPANIES,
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
    show: company => ({ ...company, id_region: cities.find(company.id_ciudad)?.id_region ?? null }),
    rules: { ...companyRules, logo: logoRule },
    files: { logo: async file => `/storage/${await storeFile(file, 'crm')}` },
    labels: companyLabels,
    texts: {
      stored: 'Empresa creada exitosamente.',
      updated: 'Empresa actualizada exitosamente.',
      destroyed: 'Empresa eliminada exitosamente.',
    },
    listProps: () => ({
      ...countryChoices(),
      estados: companyStateEntries.all(),
      estadosExistentes: statesInUse(),
      origenesExistentes: valuesOf('origen', companyOrigins.all()),
      industriasExistentes: valuesOf('industria', companyIndustries.all()),
      tamanosExistentes: valuesOf('tamaño', companySizeEntries.all()),
    }),
    formProps: catalogues,
    removing: company => {
      const held = belongings(company)
      if (held) throw refused(`No se puede eliminar ${company.nombre_empresa}: tiene ${held}.`)
    },
    saved: ({ id }, action) => {
      if (action !== 'destroyed') return
      const own = { actividad_type: ACTIVITY_OWNERS.empresa, actividad_id: id }
      for (const activity of activities.where(own)) activities.remove(activity.id)
      for (const task of tasks.where({ crm_empresa_id: id })) tasks.update(task.id, { crm_empresa_id: null })
    },
  }),

  get('crm.empresas.show', { permission: SEE_COMPANIES }, ({ params }) =>
    page('crm/companies/CrmCompanyShow', companyPage(companies.findOrFail(params.empresa))),
  ),

  patch('crm.empresas.change-estado', { path: '{empresa}', permission: SEE_COMPANIES }, ({ params }) => {
    const company = companies.findOrFail(params.empresa)
    companies.update(company.id, validate({ estado: [required, knownState] }))
    return back()
  }),
]
