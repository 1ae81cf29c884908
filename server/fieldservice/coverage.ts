/*
 * Keeps which technician covers which region, optionally narrowed to one commune or one service,
 * and serves the screen where that is managed. The collection stores plain ids; the small lookups
 * below turn them into names for the rows, the search and the sorting. Saved input passes the
 * field rules first and then `saving`, which checks what no single field can. A listener on
 * services removes the coverage that depended on a removed one.
 */
import { communes, countries, regions } from '../accounts/geography/records'
import { currentTenant } from '../core/context'
import { collection } from '../core/records'
import { invalid } from '../core/refusals'
import { resource } from '../core/resource'
import { personName, technicians, users } from '../core/staff'
import { flag, idOf, integer, max, min, optional, required } from '../core/validation'
import { MAY } from './permissions'
import { services } from './records'

type Coverage = {
  id: number
  user_id: number
  /**
   * Null means every service, so it can't double as a mark for a service that is gone.
   */
  servicio_id: number | null
  id_region: number
  id_comuna: number | null
  prioridad: number
  activo: boolean
}
export const technicianCoverage = collection<Coverage>('fs_cobertura', {
  defaults: { servicio_id: null, id_comuna: null, prioridad: 1, activo: true },
})

/** Without its service it would cover all of them. */
services.whenSaved(({ action, record: { id } }) => {
  // Creating or editing a service leaves its coverage as it is.
  if (action !== 'removed') return
  for (const coverage of technicianCoverage.where({ servicio_id: id })) technicianCoverage.remove(coverage.id)
})

/**
 * Used for the row, the search and the sort alike, so people find and order by the same name they
 * read.
 */
const nameOf = ({ user_id }: Coverage) => personName(user_id) ?? '—'
const regionOf = ({ id_region }: Coverage) => regions.find(id_region)
const communeOf = ({ id_comuna }: Coverage) => communes.find(id_comuna)?.nombre ?? null

export default resource('fieldservice.cobertura-tecnicos', {
  records: technicianCoverage,
  path: '/fieldservice/{empresa}/cobertura-tecnicos',
  param: 'id',
  props: { list: 'coberturas', record: 'cobertura' },
  permission: MAY.seeCoverage,
  only: ['index', 'store', 'update', 'destroy'],
  screens: { index: 'fieldservice/coverage/CoberturaTecnicosIndex' },
  search: [nameOf, row => regionOf(row)?.nombre, communeOf],
  filters: ['user_id'],
  sort: 'prioridad',
  sortable: { tecnico: nameOf, region: row => regionOf(row)?.nombre },
  show: row => {
    // The raw ids stay in the row beside the names. A region that can't be found gives null
    // instead of failing the whole list.
    const region = regionOf(row)
    return {
      ...row,
      tecnico: nameOf(row),
      servicio: services.find(row.servicio_id)?.nombre ?? null,
      region: region ? { id_pais: region.id_pais, nombre: region.nombre } : null,
      comuna: communeOf(row),
    }
  },
  listProps: () => ({
    paises: countries.all().map(({ id, nombre_pais }) => ({ id, nombre_pais })),
    regiones: [],
    tecnicos: technicians().map(technician => ({ id: technician.id, name: technician.name })),
    servicios: services.where({ activo: true }).map(({ id, nombre }) => ({ id, nombre })),
    isFieldService: true,
    routePrefix: 'fieldservice.cobertura-tecnicos',
    routeParams: { empresa: currentTenant() },
  }),
  rules: {
    user_id: [required, idOf(users)],
    servicio_id: [optional, idOf(services)],
    id_region: [required, idOf(regions)],
    id_comuna: [optional, idOf(communes)],
    prioridad: [required, integer, min(0), max(100)],
    activo: [flag],
  },
  labels: { user_id: 'técnico', servicio_id: 'servicio', id_region: 'región', id_comuna: 'comuna' },
  saving: values => {
    // The rules check region and commune one by one; only here are they compared. With `id_region`
    // 7, a commune whose `region_id` is 13 is refused under `id_comuna`. No commune at all passes.
    const commune = communes.find(values.id_comuna)
    if (commune && commune.region_id !== values.id_region)
      throw invalid({ id_comuna: 'La comuna no pertenece a la región.' })
    return values
  },
  texts: {
    stored: 'Cobertura creada exitosamente.',
    updated: 'Cobertura actualizada exitosamente.',
    destroyed: 'Cobertura eliminada exitosamente.',
  },
})
