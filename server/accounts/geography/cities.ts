/*
 * Serves the list and the forms for cities, each of which belongs to a region and through it to a
 * country. The rules check both parents, but saving takes the country from the region, and lets
 * only the platform's owner change a city that exists.
 */
import { resource } from '../../core/resource'
import { flag, idOf, max, required } from '../../core/validation'
import { isPlatformOwner } from '../companies/records'
import { MAY } from '../permissions'
import { cities, countries, countryChoices, regionChoices, regions } from './records'
import { additionsOnly, SILENT, uniqueWithin } from './writes'

/**
 * Built anew on each call, so that a country or region added since start-up is offered too.
 */
const choices = () => ({ ...countryChoices(), ...regionChoices() })

export default resource('ciudades', {
  records: cities,
  only: ['index', 'create', 'store', 'edit', 'update'],
  permission: MAY.seeCities,
  screens: 'accounts/geography/City',
  search: ['nombre_ciudad'],
  filters: ['id_pais', 'id_region', 'estado'],
  sort: 'nombre_ciudad',
  sortable: {
    region: city => regions.find(city.id_region)?.nombre,
    pais: city => countries.find(city.id_pais)?.nombre_pais,
  },
  // Null keeps the key in the JSON when a parent isn't found, where undefined would drop it.
  show: city => ({
    ...city,
    region: regions.find(city.id_region) ?? null,
    pais: countries.find(city.id_pais) ?? null,
  }),
  listProps: () => ({ ...choices(), puedeEditar: isPlatformOwner() }),
  formProps: choices,
  rules: {
    id_pais: [required, idOf(countries)],
    id_region: [required, idOf(regions)],
    nombre_ciudad: [required, max(255), uniqueWithin(cities, 'nombre_ciudad', 'id_region')],
    estado: [flag],
  },
  labels: { id_pais: 'país', id_region: 'región', nombre_ciudad: 'nombre de la ciudad' },
  texts: SILENT,
  // The region knows its country better than the form does.
  saving: (city, known) =>
    additionsOnly({ ...city, id_pais: regions.find(city.id_region)?.id_pais ?? city.id_pais }, known),
})
