/*
 * Stores travel expense reports and holds the routes by which technicians file and delete them.
 * Filing validates the form, asks `madeTrip` whether the user made the visit, stores the photos,
 * and then creates a pending report whose worth `worthOf` computes. Reports are stored with ids
 * alone; `withPeople` adds the names, the incident and the ticket when one is sent out. Deleting
 * depends on who asks and on how far the report has been judged, and takes the photos along.
 */
import type { ExpenseReportRecord } from '@/shell/visits/expenses/expenseReport'
import { TRANSPORTS, type Transport } from '@/shell/visits/expenses/expenseReport'
import { collection } from '../../core/records'
import { refused } from '../../core/refusals'
import { del, post } from '../../core/routes'
import { permissionsOf, personName, type StaffUser } from '../../core/staff'
import { removePrivate, storePrivate } from '../../core/storage'
import {
  flag,
  image,
  integer,
  list,
  max,
  min,
  number,
  oneOf,
  optional,
  required,
  validate,
} from '../../core/validation'
import { MAY as FIELD } from '../../fieldservice/permissions'
import { fieldTickets, services } from '../../fieldservice/records'
import { parameters } from '../dashboards/financial/parameters'
import { incidents } from '../incidents/records'
import { MAY } from '../permissions'
import { fieldTasks } from '../tasks/fieldTasks'
import { providerTickets } from '../tickets/records'

/**
 * Leaves out the parts that `withPeople` looks up for each answer, so the stored record keeps only
 * ids for them.
 */
export type StoredReport = Omit<
  ExpenseReportRecord,
  'usuario' | 'incidente' | 'field_service_ticket' | 'created_at'
> & {
  user_id: number
}

export const expenseReports = collection<StoredReport>('qpl_rendiciones', {
  defaults: { estado: 'pendiente', pagado: false, motivo_rechazo: null, evidencias: [], observaciones: '' },
})

export function worthOf({
  tipo_transporte,
  kilometros,
  monto_peaje,
  monto_viaje,
}: Pick<StoredReport, 'tipo_transporte' | 'kilometros' | 'monto_peaje' | 'monto_viaje'>): number {
  // Without `usaKm`, or for an unknown transport, the amount given for the trip counts and the
  // toll is ignored. Otherwise only the distance part is rounded: 12.5 km at a rate of 125 is
  // 1562.5, rounded to 1563, and a toll of 800 makes 2363.
  if (!TRANSPORTS[tipo_transporte as Transport]?.usaKm) return monto_viaje ?? 0
  return Math.round((kilometros ?? 0) * parameters().valor_km_rendicion) + (monto_peaje ?? 0)
}

/** The incident for which somebody went out, also for a task or as a provider. */
const incidentOf = ({ qpl_incidente_id, qpl_tarea_id, qpl_ticket_proveedor_id }: StoredReport) =>
  incidents.find(
    qpl_incidente_id ??
      fieldTasks.find(qpl_tarea_id)?.qpl_incidente_id ??
      providerTickets.find(qpl_ticket_proveedor_id)?.qpl_incidente_id,
  )

export function withPeople(report: StoredReport) {
  const name = personName(report.user_id) ?? 'Usuario'
  // An incident reached through a task or a provider's ticket also fills `qpl_incidente_id` in the
  // answer, while the stored report keeps its own value.
  const incident = incidentOf(report)
  const ticket = fieldTickets.find(report.field_service_ticket_id)
  return {
    ...report,
    qpl_incidente_id: report.qpl_incidente_id ?? incident?.id ?? null,
    usuario: { id: report.user_id, nombre: name, name },
    incidente: incident && {
      id: incident.id,
      ticket_qpl_interno: incident.ticket_qpl_interno,
      nombre_fantasia: incident.nombre_fantasia,
    },
    field_service_ticket: ticket && {
      id: ticket.id,
      servicio: { nombre: services.find(ticket.servicio_id)?.nombre ?? '' },
    },
  }
}

type Trip = Pick<
  ExpenseReportRecord,
  'qpl_incidente_id' | 'qpl_tarea_id' | 'qpl_ticket_proveedor_id' | 'field_service_ticket_id'
>

/**
 * A visit without a number, or with 0, goes by its place in the list. If the first has none and
 * the second has 5, then 1 finds the first, 5 finds the second and 2 finds nothing.
 */
const numbered = <Visit extends { numero_visita?: number | null }>(
  visits: readonly Visit[] = [],
  number: number,
) => visits.find(({ numero_visita }, place) => (numero_visita || place + 1) === number)

/** A trip is paid to whoever made its visit; while that is under way, to whoever has it. */
function madeTrip(
  { id }: StaffUser,
  { numero_visita: number, ...trip }: Trip & { numero_visita: number },
): boolean {
  const incident = incidents.find(trip.qpl_incidente_id)
  const ticket = fieldTickets.find(trip.field_service_ticket_id)
  const task = fieldTasks.find(trip.qpl_tarea_id)
  // If visit 1 was closed by user 7 and the incident is now with user 9, a trip for visit 1
  // belongs to 7. Visit 2, not yet in the history, falls back to 9. Sources that yield nothing
  // leave undefined or false here, which equals no user's id, and a cancelled task does the same.
  return [
    numbered(incident?.historial_visitas.visitas, number)?.cerrado_por_id ?? incident?.tecnico_qpl_id,
    numbered(ticket?.historial_visitas, number)?.tecnico_datos?.id ?? ticket?.tecnico_id,
    task?.estado !== 'cancelado' && task?.tecnico_id,
    providerTickets.find(trip.qpl_ticket_proveedor_id)?.tecnico_id,
  ].includes(id)
}

const place = { address: [optional, max(500)], degrees: [optional, number] } as const

export default [
  post('qpl.rendiciones.store', { permission: [MAY.work, FIELD.work] }, async ({ user }) => {
    // The photos are split off because the record keeps their stored paths, not the files.
    const { evidencias, ...sent } = validate(
      {
        qpl_incidente_id: [optional, integer],
        qpl_tarea_id: [optional, integer],
        qpl_ticket_proveedor_id: [optional, integer],
        field_service_ticket_id: [optional, integer],
        numero_visita: [required, integer],
        tipo_rendicion: [required, oneOf('bodega', 'atencion', 'retorno', 'otro')],
        tipo_otro_descripcion: [optional, max(255)],
        tipo_transporte: [required, oneOf('auto', 'moto', 'bus', 'taxi', 'taxi_app', 'barcasa', 'otro')],
        direccion_inicio: place.address,
        latitud_inicio: place.degrees,
        longitud_inicio: place.degrees,
        direccion_fin: place.address,
        latitud_fin: place.degrees,
        longitud_fin: place.degrees,
        tiene_peaje: [flag],
        monto_peaje: [optional, integer, min(0)],
        uso_autopista: [flag],
        kilometros_google: [optional, number, min(0)],
        tiempo_estimado_minutos: [optional, number],
        monto_viaje: [optional, integer, min(0)],
        observaciones: [optional, max(2000)],
        evidencias: [optional, list, max(10)],
        'evidencias.*': [image],
      },
      { labels: { numero_visita: 'número de visita', 'evidencias.*': 'evidencia' } },
    )
    // Checked before any photo is stored, so a refused trip leaves no files behind.
    if (!madeTrip(user, sent)) throw refused('Solo quien hizo la visita puede rendir su viaje.')
    const photos = (evidencias ?? []).filter(photo => photo instanceof File)
    // The photos come before the record: if storing one fails, no report is created that points to
    // a missing file.
    const paths = await Promise.all(photos.map(photo => storePrivate(photo, 'rendiciones')))
    // `worthOf` reads `kilometros`, which the form doesn't send, so it is filled from
    // `kilometros_google`.
    const trip = {
      ...sent,
      tiene_peaje: sent.tiene_peaje ?? false,
      uso_autopista: sent.uso_autopista ?? false,
      kilometros: sent.kilometros_google ?? null,
    }
    // The owner, the worth and the state stand after the spread, so they win over whatever the
    // trip holds. The worth is stored, and keeps the rate that held at filing.
    const report = expenseReports.create({
      ...trip,
      user_id: user.id,
      valor_total: worthOf(trip),
      evidencias: paths,
      estado: 'pendiente',
      pagado: false,
    })
    return { success: true, data: withPeople(report), message: 'Rendición registrada correctamente' }
  }),

  del(
    'qpl.rendiciones.destroy',
    { path: '/qpl/rendiciones/{id}', permission: [MAY.work, FIELD.work, MAY.approveReports] },
    ({ user, params }) => {
      const report = expenseReports.findOrFail(params.id)
      const isJudge = permissionsOf(user).includes(MAY.approveReports)
      // A judge may delete other people's reports and judged ones; a technician only their own
      // while pending. A paid report stays, whoever asks.
      if (!isJudge && report.user_id !== user.id) throw refused('La rendición es de otra persona.')
      if (!isJudge && report.estado !== 'pendiente') throw refused('La rendición ya fue revisada.')
      if (report.pagado) throw refused('La rendición ya fue pagada.')
      expenseReports.remove(report.id)
      // Runs after the record is gone, so no remaining report refers to a deleted photo.
      for (const path of report.evidencias ?? []) removePrivate(path)
      return { success: true, message: 'Rendición eliminada correctamente' }
    },
  ),
]
