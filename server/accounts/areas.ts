/*
 * Defines the areas of a company and hands their list, forms and changes to the shared resource
 * helper, which gets the rules, labels and texts from here. The list also shows how many positions
 * each area has.
 */
import type { Area, Position } from '@/accounts/model/positions'
import { collection } from '../core/records'
import { resource } from '../core/resource'
import { flag, max, optional, required, unique } from '../core/validation'
import { MAY } from './permissions'

/**
 * An area saved without estado counts as active.
 */
export const areas = collection<Area>('areas', { defaults: { estado: true } })

/** Their own file needs this one first. */
const positions = collection<Position>('cargos')

export default resource('areas', {
  records: areas,
  permission: MAY.seeAreas,
  screens: 'accounts/areas/Area',
  search: ['nombre_area', 'descripcion_area'],
  filters: ['estado'],
  sort: 'nombre_area',
  // Counts by id_area for each area, so one without positions is there with 0 and the screen need
  // not handle a gap. The keys of the object are the ids as text.
  listProps: () => ({
    cargosPorArea: Object.fromEntries(areas.all().map(({ id }) => [id, positions.count({ id_area: id })])),
  }),
  rules: {
    nombre_area: [required, max(255), unique(areas, 'nombre_area')],
    descripcion_area: [optional, max(1000)],
    estado: [flag],
  },
  labels: { nombre_area: 'nombre', descripcion_area: 'descripción' },
  texts: {
    stored: 'Área creada exitosamente.',
    updated: 'Área actualizada exitosamente.',
    destroyed: 'Área eliminada exitosamente.',
  },
  event: 'Area',
})
