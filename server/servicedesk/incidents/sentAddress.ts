/*
 * Validates the checked address that was sent for an incident and returns it as changes for the
 * caller to save; nothing is written here.
 */
import { max, optional, required, validate } from '../../core/validation'
import type { Incident } from './records'

const text = [optional, max(255)] as const
const needed = [required, max(255)] as const

/** The address that somebody has checked. The coordinates of the former one would lead technicians there. */
export function sentAddress(incident: Incident) {
  const address = validate(
    {
      region_validada: needed,
      comuna_validada: needed,
      ciudad_validada: text,
      direccion_validada: needed,
      numero_validado: needed,
      local_validado: text,
    },
    {
      labels: {
        region_validada: 'región',
        comuna_validada: 'comuna',
        direccion_validada: 'dirección',
        numero_validado: 'número',
      },
      record: incident,
    },
  )
  // Street, number and commune decide whether the place has moved. A new region, city or unit
  // alone keeps the coordinates, and then the result doesn't mention them at all, so saving it
  // leaves them as they are.
  const hasMoved =
    address.direccion_validada !== incident.direccion_validada ||
    address.numero_validado !== incident.numero_validado ||
    address.comuna_validada !== incident.comuna_validada
  return { ...address, ...(hasMoved && { latitud: null, longitud: null }) }
}
