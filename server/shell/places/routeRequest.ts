import {
  integer,
  list,
  max,
  number,
  oneOf,
  optional,
  record,
  required,
  validate,
} from '../../core/validation'
import { planRoute } from './routePlan'

const text = [optional, max(500)] as const

/**
 * The way through the places that a technician chose, from where he is. Every stop comes back under the names that
 * stand with it: `askedRoute('numero_ticket', 'punto_servicio_nombre')`
 */
export function askedRoute(...names: string[]) {
  const { origen, destinos, modo } = validate({
    origen: [required, record],
    'origen.lat': [required, number],
    'origen.lng': [required, number],
    destinos: [required, list, max(200)],
    'destinos.*.id': [required, integer],
    'destinos.*.direccion': [required, max(500)],
    'destinos.*.latitud': [optional, number],
    'destinos.*.longitud': [optional, number],
    modo: [required, oneOf('driving', 'walking', 'bicycling')],
    ...(Object.fromEntries(names.map(name => [`destinos.*.${name}`, text])) as object),
  })
  return planRoute(origen, destinos, modo)
}
