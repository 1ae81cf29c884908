import type {
  CueReceipt,
  IncidentChangeEntry,
  IncidentRecord,
  IncidentVisitRecord,
  WhatsAppMediaItem,
} from '@/servicedesk/model/incident'
import { getEtapaVisita } from '../../../src/servicedesk/model/visitStage'
import { broadcast } from '../../core/broadcast'
import { currentTenant } from '../../core/context'
import { collection } from '../../core/records'
import { permissionsOf, users } from '../../core/staff'
import { syncTable } from '../../offline/syncSources'

/** What a visit left behind, besides what every list of visits shows. */
export type Visit = IncidentVisitRecord & {
  cerrado_por_id?: number
  observaciones?: string
  fotos?: string[]
  series?: string[]
  direccion_retiro?: string
  entrega?: { nombre: string | null; contacto: string | null; tipo: string | null }
  firmas?: string[]
}

/** What a receipt says of its visit, which may be one of a task. */
export type Handover = Pick<Visit, 'numero_visita' | 'series' | 'entrega' | 'cerrado_por_nombre'>
export type Receipt = CueReceipt & Handover

export type Incident = Omit<IncidentRecord, 'historial_visitas' | 'cues'> & {
  historial_visitas: { visitas: Visit[] }
  cues: Receipt[]
  cambios: IncidentChangeEntry[]
  multimedia: WhatsAppMediaItem[]
}

export const incidents = collection<Incident>('qpl_incidentes', {
  defaults: {
    estado: 'abierto',
    prioridad: 'media',
    estado_tecnico: 'pendiente_asignacion',
    historial_visitas: { visitas: [] },
    cues: [],
    cambios: [],
    multimedia: [],
  },
})

/** Phones know an incident's number and technician by shorter names. It changes step by step, on its screens. */
syncTable('qpl_incidentes', {
  records: incidents,
  permission: ['ver incidentes', 'ver mi panel'],
  toRow: ({ id, incidente, tecnico_qpl_id, agente_id, estado, prioridad, created_at, updated_at }) => ({
    id,
    numero: incidente,
    tecnico_id: tecnico_qpl_id ?? null,
    usuario_id: agente_id ?? null,
    estado,
    prioridad,
    fecha_reporte: created_at,
    created_at,
    updated_at,
  }),
})

export const stageOf = ({ estado_tecnico, cambios }: Incident) => getEtapaVisita(estado_tecnico, cambios)

export const merchantName = ({ nombre_fantasia, razon_social }: Incident) =>
  nombre_fantasia || razon_social || 'comercio'

/** Whoever has an incident open sees it as it now is, whatever changed it. */
incidents.whenSaved(({ action, record: { id, incidente, estado, prioridad, updated_at } }) => {
  if (action === 'removed') return
  const changed = { id, incidente, estado, prioridad, updated_at }
  broadcast(`empresa.${currentTenant()}`, '.incidente.actualizado', { incidente: changed })
})

/** For what hangs from an incident but stands in records of its own. */
export const touch = ({ id }: { id: number }) => void incidents.update(id, {})

type TicketEvent =
  | '.ticket.creado'
  | '.ticket.cerrado'
  | '.ticket.actualizado'
  | '.tecnico.asignado'
  | '.fechas.actualizadas'
  | '.ticket.qpl.registrado'

let isBulk = false

/** For what changes many incidents at once: nobody reads two hundred notices. Open pages follow all the same. */
export function withoutNotices<Result>(work: () => Result): Result {
  const wasBulk = isBulk
  isBulk = true
  try {
    return work()
  } finally {
    isBulk = wasBulk
  }
}

const FOLLOWS = ['ver incidentes', 'ver mi panel', 'ver terreno']

/** Tells the bells of those who may open incidents that one went on. */
export function announce(incident: Incident, event: TicketEvent, words: Record<string, unknown>): void {
  if (isBulk) return
  const { id, incidente } = incident
  const listeners = users.where(user => permissionsOf(user).some(name => FOLLOWS.includes(name)))
  const news = { incidente_id: id, numero_ticket: incidente, ...words }
  broadcast(`empresa.${currentTenant()}`, event, news, { only: listeners.map(user => user.id) })
}
