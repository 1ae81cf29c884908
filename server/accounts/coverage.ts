/*
 * Shows and saves the communes in which a company works. Both routes go through askedCompany
 * first, so only the platform's owner reaches the coverage of others. The record is created on the
 * first save; until then the page gets an empty list.
 */
import { collection } from '../core/records'
import { back, page } from '../core/replies'
import { get, put } from '../core/routes'
import { type Rule, validate } from '../core/validation'
import { askedCompany } from './companies/records'
import { CHILE_ID, communes, communesOf, regionsOf } from './geography/records'
import { MAY } from './permissions'

/** The communes in which a company works, under the company's own id. */
const coverage = collection<{ id: number; comunas: number[] }>('coberturas', { shared: true })

const path = '/empresas/{empresa}/cobertura'

/**
 * Reading turns ['5', '12'] into [5, 12], and anything but a list into undefined. The check gives
 * false when all ids are known, which means no error; an empty list passes too.
 */
const communeIds: Rule<number[]> = {
  read: sent => (Array.isArray(sent) ? sent.map(Number) : undefined),
  check: ids => (ids as number[]).some(id => !communes.find(id)) && 'Alguna de las comunas ya no existe.',
}

export default [
  get('empresas.cobertura.edit', { path, permission: MAY.seeCompanies }, ({ params }) => {
    const { id, nombre_empresa } = askedCompany(params)
    return page('accounts/coverage/Cobertura', {
      empresa: { id, nombre_empresa },
      regiones: regionsOf(CHILE_ID).map(region => ({
        id: region.id,
        numero_romano: region.numero_romano,
        nombre: region.nombre,
        comunas: communesOf(region.id).map(({ id, nombre }) => ({ id, nombre })),
      })),
      comunasAsignadas: coverage.find(id)?.comunas ?? [],
    })
  }),

  put('empresas.cobertura.update', { path, permission: MAY.editCompanies }, ({ params }) => {
    const { id } = askedCompany(params)
    const record = coverage.find(id) ?? coverage.create({ id, comunas: [] })
    const { comunas } = validate({ comunas: [communeIds] }, { record })
    // The new list replaces the old one as a whole, so communes left out are removed.
    coverage.update(id, { comunas: comunas ?? [] })
    return back().with({ success: 'Cobertura actualizada exitosamente.' })
  }),
]
