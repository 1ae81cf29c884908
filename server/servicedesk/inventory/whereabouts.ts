import { inventoryStates } from '@/servicedesk/model/inventory'
import { localDay } from '../../core/days'
import { invalid } from '../../core/refusals'
import { personName } from '../../core/staff'
import { type Incident, incidents } from '../incidents/records'
import { entryOf, inventorySerials } from '../serials/inventory'
import { demandSerial, terminalSerials, wasHandedIn } from '../serials/serials'
import type { Entry } from './states'

/** Where a terminal is that the warehouse needn't receive, or can't. */
export const RECEIVED: Record<string, string> = {
  retirada: 'ya está en bodega',
  rendida: 'ya está en bodega',
  devuelta: 'ya fue devuelta',
  descartada: 'está descartada',
}

/** Put up at a merchant once more, whatever the inventory tells of its last way back. */
const standsAt = (serie: string) => terminalSerials.first({ serie, retirada: false })?.codigo_comercio

/** A terminal has one place in the inventory: what lies in the warehouse, or is expected elsewhere, isn't expected here. */
export function demandFree(serie: string, { id, codigo_comercio }: Incident): Entry | undefined {
  const known = entryOf(serie)
  if (!known || known.estado === 'devuelta') return known
  if (RECEIVED[known.estado] && standsAt(serie) === codigo_comercio) return known
  const elsewhere = known.id_incidente !== id && incidents.find(known.id_incidente)?.incidente
  const where = [inventoryStates.label(known.estado), elsewhere].filter(Boolean).join(', ')
  throw invalid({ serie: `La serie ${serie} ya está en el inventario: ${where}.` })
}

/** A terminal is to be fetched for an incident. */
export function expectTerminal(
  serie: string,
  incident: Incident,
  more: Partial<Pick<Entry, 'modelo' | 'observaciones'>> = {},
): void {
  demandSerial(serie)
  const known = demandFree(serie, incident)
  const terminal = terminalSerials.first({ serie })
  const entry = {
    estado: 'pendiente',
    id_incidente: incident.id,
    codigo_comercio: incident.codigo_comercio,
    ddll: terminal?.ddll ?? null,
    valorizado: terminal?.valorizado ?? 0,
    retirada: false,
    ...more,
  }
  // It was put up once more after its return.
  const anew = { fecha_retiro: null, fecha_devolucion: null, numero_guia_despacho: null, retirada_at: null }
  if (known) inventorySerials.update(known.id, { ...entry, ...anew, tecnico_id: null, fotos: [] })
  else inventorySerials.create({ serie, ...entry })
}

type Doubt = { refusal: string } | { question: string }

/** What speaks against a terminal having been fetched for an incident by somebody who was sent there at a moment. */
export function doubtAbout(serie: string, incident: Incident, since: string): Doubt | undefined {
  const merchant = incident.codigo_comercio
  const standing = standsAt(serie)
  if (standing === merchant) return undefined
  if (standing) return { question: 'Esta serie es de otro comercio.' }
  const entry = entryOf(serie)
  if (!entry || wasHandedIn(entry, incident)) return undefined
  const { estado, fecha_devolucion, codigo_comercio, tecnico_id } = entry
  const wasFreeBefore = estado === 'devuelta' && (fecha_devolucion ?? '') < localDay(since)
  if (RECEIVED[estado] && !wasFreeBefore) return { refusal: `La serie ${serie} ${RECEIVED[estado]}.` }
  if (codigo_comercio !== merchant) return { question: 'Esta serie es de otro comercio.' }
  if (estado !== 'atendida') return undefined
  return { question: `Esta serie ya la retiró ${personName(tecnico_id) ?? 'otra persona'}.` }
}
