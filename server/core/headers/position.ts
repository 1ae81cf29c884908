import { number, optional, validate } from '../validation'

/** Where the phone was; it often doesn't know. */
export function sentPosition() {
  const { latitud, longitud } = validate({ latitud: [optional, number], longitud: [optional, number] })
  return { latitud: latitud ?? null, longitud: longitud ?? null }
}
