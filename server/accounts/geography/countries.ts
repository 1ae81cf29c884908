/*
 * Serves the list and the forms for countries, the top of the catalogue. With no parent to look
 * inside, a name is compared with all other countries, and additionsOnly keeps existing entries
 * for the platform's owner.
 */
import { resource } from '../../core/resource'
import { flag, max, optional, required, unique } from '../../core/validation'
import { isPlatformOwner } from '../companies/records'
import { MAY } from '../permissions'
import { countries } from './records'
import { additionsOnly, SILENT } from './writes'

export default resource('paises', {
  records: countries,
  only: ['index', 'create', 'store', 'edit', 'update'],
  permission: MAY.seeCountries,
  screens: 'accounts/geography/Country',
  search: ['nombre_pais', 'abreviatura', 'codigo_telefonico'],
  filters: ['estado'],
  sort: 'nombre_pais',
  rules: {
    nombre_pais: [required, max(100), unique(countries, 'nombre_pais')],
    abreviatura: [optional, max(3)],
    codigo_telefonico: [optional, max(10)],
    estado: [flag],
  },
  labels: { nombre_pais: 'nombre del país', codigo_telefonico: 'código telefónico' },
  texts: SILENT,
  // The form needs no choices from other collections, so only the list has props.
  listProps: () => ({ puedeEditar: isPlatformOwner() }),
  saving: additionsOnly,
})
