/*
 * Checks a site contact sent by a form and stores it, new or changed. The main contact is kept
 * unique after the save, by clearing the mark on the site's others.
 */
import type { ContactDatum } from '@/fieldservice/model/sites'
import { flag, max, optional, required, validate } from '../../core/validation'
import { servicePointContacts } from '../records'

const RULES = {
  nombre_completo: [required, max(150)],
  cargo: [optional, max(100)],
  es_principal: [flag],
  activo: [flag],
  'datos.*.tipo': [required, max(20)],
  'datos.*.valor': [optional, max(150)],
  'datos.*.etiqueta': [optional, max(60)],
  'datos.*.es_principal': [flag],
} as const
const LABELS = { nombre_completo: 'nombre', 'datos.*.valor': 'dato' }

/** Forms begin with an empty row, and not everybody has a telephone. */
export const filledData = (rows?: readonly { valor?: string | null }[] | null) =>
  (rows ?? [])
    .filter(({ valor }) => valor)
    .map((datum, index) => ({ ...datum, id: index + 1 }) as ContactDatum)

/** Staff and the site's own people write contacts in one way. A site has one main contact. */
export function keepContact(point: number, id?: number) {
  // An unknown id fails here, before anything is validated or written.
  const record = id ? servicePointContacts.findOrFail(id) : undefined
  const sent = validate(RULES, { labels: LABELS, record })
  // Empty rows are dropped and the rest numbered anew from 1, so a datum's id isn't stable between
  // saves.
  const values = {
    ...sent,
    es_principal: sent.es_principal ?? false,
    activo: sent.activo ?? true,
    datos: filledData(sent.datos),
  }
  const kept = record
    ? servicePointContacts.update(record.id, values as never)
    : servicePointContacts.create({ ...values, punto_servicio_id: point } as never)
  // Runs after the save because a new contact has no id before it, and that id keeps it from
  // clearing itself.
  if (kept.es_principal)
    for (const other of servicePointContacts.where({ punto_servicio_id: point, es_principal: true }))
      if (other.id !== kept.id) servicePointContacts.update(other.id, { es_principal: false })
  return kept
}
