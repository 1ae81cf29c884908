import { fullName } from '@/lib/people'
import { priorities } from '@/lib/priorities'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { currentTenant } from '../../core/context'
import { type StaffUser, users } from '../../core/staff'
import { oneOf, optional, type Rule, required, unique } from '../../core/validation'
import { recordActivity } from '../incidents/activities'
import { agents } from '../incidents/agents'
import { announce } from '../incidents/announce'
import { type Incident, incidents, merchantName } from '../incidents/records'
import { copiedFrom, type merchants } from './records'

/** The company that owns the platform: nobody types the numbers of its incidents. */
const OWNER = 1
const numbersItself = () => currentTenant() === OWNER

const agent: Rule<number> = { read: sent => agents().find(({ id }) => id === Number(sent))?.id }

/** What somebody decides about a new incident; the rest follows from its merchant. */
export const openingRules = {
  prioridad: [required, oneOf(...priorities.values)],
  agente_id: [required, agent],
} as const

/** The number is everybody's: no other company may have it either. */
export const numberRules = () => ({
  incidente: numbersItself() ? [optional] : [required, unique(incidents.everywhere, 'incidente')],
})

export const openingLabels = { incidente: 'número de ticket', agente_id: 'agente' }

/** "KVR124", "KVR125", … after "KVR123" */
export function* freeNumbers(): Generator<string, never> {
  const prefix = numbersItself() ? 'KVR' : 'TK-'
  const own = new RegExp(`^${prefix}(\\d{1,9})$`)
  let last = incidents.everywhere
    .all()
    .reduce((highest, { incidente }) => Math.max(highest, Number(own.exec(incidente)?.[1] ?? 0)), 0)
  while (true) yield `${prefix}${++last}`
}

export const numberFor = (typed: string | null | undefined): string =>
  numbersItself() || !typed ? freeNumbers().next().value : typed

type Opening = { incidente: string; prioridad: IncidentRecord['prioridad']; agente_id: number }

/** A new incident of a merchant's, with its place as it is known today. */
export function openIncident(
  merchant: ReturnType<typeof merchants.findOrFail>,
  opening: Opening,
  author: StaffUser,
): Incident {
  const agent = users.findOrFail(opening.agente_id)
  const incident = incidents.create({
    ...opening,
    ...copiedFrom(merchant),
    creado_por_id: author.id,
    estado: 'abierto',
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: [],
    multimedia: [],
  })
  recordActivity(incident, author, 'cambio_asignacion', `Incidente creado y asignado a ${fullName(agent)}`)
  announce(incident, '.ticket.creado', { comercio_nombre: merchantName(incident) })
  return incident
}
