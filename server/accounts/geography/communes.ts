/*
 * Serves the list and the forms for communes, which hang from a region and carry no country of
 * their own. List and form offer the regions of Chile, and a name has to be unique only inside its
 * region.
 */
import { resource } from '../../core/resource'
import { flag, idOf, max, optional, required } from '../../core/validation'
import { isPlatformOwner } from '../companies/records'
import { MAY } from '../permissions'
import { chileanRegionChoices, communes, regions } from './records'
import { additionsOnly, SILENT, uniqueWithin } from './writes'

export default resource('comunas', {
  records: communes,
  only: ['index', 'create', 'store', 'edit', 'update'],
  permission: MAY.seeCommunes,
  screens: 'accounts/geography/Commune',
  search: ['nombre', 'codigo'],
  filters: ['region_id', 'estado'],
  sort: 'nombre',
  sortable: { region: commune => regions.find(commune.region_id)?.nombre },
  show: commune => ({ ...commune, region: regions.find(commune.region_id) ?? null }),
  // puedeEditar only informs the screen; what refuses a change by anyone but the platform's owner
  // is additionsOnly, on saving.
  listProps: () => ({ ...chileanRegionChoices(), puedeEditar: isPlatformOwner() }),
  formProps: chileanRegionChoices,
  rules: {
    region_id: [required, idOf(regions)],
    nombre: [required, max(255), uniqueWithin(communes, 'nombre', 'region_id')],
    codigo: [optional, max(20)],
    estado: [flag],
  },
  labels: { region_id: 'región', codigo: 'código' },
  texts: SILENT,
  saving: additionsOnly,
})
