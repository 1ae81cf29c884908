/*
 * Serves the list and the forms for regions, the middle level between a country and its cities or
 * communes. A name may return in another country but not in the same one, and additionsOnly lets
 * companies add regions while existing ones are left to the platform's owner.
 */
import { resource } from '../../core/resource'
import { flag, idOf, max, optional, required } from '../../core/validation'
import { isPlatformOwner } from '../companies/records'
import { MAY } from '../permissions'
import { countries, countryChoices, regions } from './records'
import { additionsOnly, SILENT, uniqueWithin } from './writes'

export default resource('regiones', {
  records: regions,
  only: ['index', 'create', 'store', 'edit', 'update'],
  permission: MAY.seeRegions,
  screens: 'accounts/geography/Region',
  search: ['nombre', 'codigo', 'numero_romano'],
  filters: ['id_pais', 'estado'],
  sort: 'nombre',
  sortable: { pais: region => countries.find(region.id_pais)?.nombre_pais },
  // Adds the whole country record beside id_pais, or null if none is found.
  show: region => ({ ...region, pais: countries.find(region.id_pais) ?? null }),
  listProps: () => ({ ...countryChoices(), puedeEditar: isPlatformOwner() }),
  formProps: countryChoices,
  rules: {
    id_pais: [required, idOf(countries)],
    nombre: [required, max(255), uniqueWithin(regions, 'nombre', 'id_pais')],
    codigo: [optional, max(10)],
    numero_romano: [optional, max(10)],
    tipo_nombre: [optional, max(50)],
    estado: [flag],
  },
  labels: { id_pais: 'país', codigo: 'código', numero_romano: 'número romano', tipo_nombre: 'tipo' },
  texts: SILENT,
  saving: additionsOnly,
})
