/*
 * Declares the screens for positions, each of which points to an area, and leaves the carrying out
 * to the shared resource helper. A position stores only the id of its area, so searching, sorting
 * and showing look the area up through one function. List and form receive the same area choices.
 */
import type { Position } from '@/accounts/model/positions'
import { collection } from '../core/records'
import { resource } from '../core/resource'
import { users } from '../core/staff'
import { flag, idOf, max, optional, required } from '../core/validation'
import { areas } from './areas'
import { MAY } from './permissions'

export const positions = collection<Position>('cargos', { defaults: { estado: true } })

/**
 * Undefined when the area isn't found, which is why the callers use optional chaining or fall back
 * to null.
 */
const areaOf = (position: Position) => areas.find(position.id_area)
const areaChoices = () => ({ areas: areas.all().map(({ id, nombre_area }) => ({ id, nombre_area })) })

export default resource('cargos', {
  records: positions,
  permission: MAY.seePositions,
  screens: 'accounts/positions/Position',
  search: ['nombre_cargo', 'descripcion_cargo', position => areaOf(position)?.nombre_area],
  filters: ['estado', 'id_area'],
  sort: 'nombre_cargo',
  sortable: { area: position => areaOf(position)?.nombre_area },
  // People in state 'Borrar' don't count: with five holders, one of them in that state, the screen
  // says four.
  show: position => ({
    ...position,
    area: areaOf(position) ?? null,
    personas_count: users.count(
      ({ id_cargo, estado_usuario }) => id_cargo === position.id && estado_usuario !== 'Borrar',
    ),
  }),
  listProps: areaChoices,
  formProps: areaChoices,
  rules: {
    id_area: [required, idOf(areas)],
    nombre_cargo: [required, max(255)],
    descripcion_cargo: [optional, max(1000)],
    estado: [flag],
  },
  labels: { nombre_cargo: 'nombre', descripcion_cargo: 'descripción', id_area: 'área' },
  texts: {
    stored: 'Cargo creado exitosamente.',
    updated: 'Cargo actualizado exitosamente.',
    destroyed: 'Cargo eliminado exitosamente.',
  },
  event: 'Cargo',
})
