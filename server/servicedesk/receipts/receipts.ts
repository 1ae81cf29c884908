import { storageUrl } from '@/lib/storageUrl'
import { pickupData, storedPickup } from '@/servicedesk/model/fieldTask'
import { now, nowIso } from '../../core/clock'
import { storePdf } from '../../core/documents'
import { signedAddress } from '../../core/guardedFiles'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { removePrivate } from '../../core/storage'
import { type Handover, type Incident, incidents, merchantName, type Receipt } from '../incidents/records'
import { fieldTasks } from '../tasks/fieldTasks'

/** Makes the receipt for the terminals of a visit and sends it to whoever handed them over. */
export function makeReceipt(incident: Incident, handover: Handover): Receipt {
  const receipt = write(incident, handover)
  const contact = handover.entrega?.contacto
  return contact ? send(receipt, contact, incident) : receipt
}

function write(incident: Incident, handover: Handover): Receipt {
  const { numero_visita, tarea_id, ticket_id, series = [], entrega, cerrado_por_nombre } = handover
  const number = `CUE-${incident.id}-${now().toString(36).toUpperCase()}`
  const pdf_path = storePdf(
    {
      title: 'Comprobante Único de Equipos',
      subtitle: number,
      facts: [
        ['Incidente', String(incident.incidente)],
        ['Comercio', `${merchantName(incident)} (${incident.codigo_comercio})`],
        ['Entrega', entrega?.nombre ?? '-'],
        ['Recibe', cerrado_por_nombre ?? '-'],
      ],
      table: {
        columns: [{ title: 'Equipo' }, { title: 'Serie', share: 5 }],
        rows: series.map((serial, index) => [String(index + 1), serial]),
      },
    },
    'cues',
  )
  const origin = { numero_visita, tarea_id, ticket_id }
  return { numero_cue: number, pdf_path, ...origin, series, entrega, cerrado_por_nombre }
}

/** Whoever handed terminals over has no session here. */
const HOURS_TO_READ = 30 * 24

/** By mail or WhatsApp, whichever the contact is. */
export function send(receipt: Receipt, contact: string, incident: Incident): Receipt {
  const { numero_cue, pdf_path } = receipt
  const link = pdf_path ? ` ${signedAddress(storageUrl(pdf_path), HOURS_TO_READ)}` : ''
  const text = `Recibimos los equipos de ${merchantName(incident)}. Comprobante: ${numero_cue}.${link}`
  if (contact.includes('@')) {
    sendMail(contact, `Comprobante ${numero_cue}`, text)
    return { ...receipt, enviado_email_at: nowIso() }
  }
  sendWhatsApp(contact, text)
  return { ...receipt, enviado_whatsapp_at: nowIso() }
}

type Origin = Pick<Handover, 'numero_visita' | 'tarea_id' | 'ticket_id'>

/** The visits of an incident, its tasks and its providers' tickets are each numbered from 1. */
export const isFrom =
  ({ numero_visita, tarea_id, ticket_id }: Origin) =>
  (receipt: Origin): boolean => {
    if (receipt.tarea_id !== tarea_id || receipt.ticket_id !== ticket_id) return false
    return Boolean(tarea_id || ticket_id) || receipt.numero_visita === numero_visita
  }

/** What a receipt certifies, as its visit or task says by now. */
function handoverOf(incident: Incident, receipt: Receipt): Handover {
  const task = fieldTasks.find(receipt.tarea_id)
  if (task) {
    const { entrega = receipt.entrega } = storedPickup(task) as Partial<Handover>
    return { ...receipt, entrega, series: pickupData(task).series.map(({ serie }) => serie) }
  }
  const { visitas } = incident.historial_visitas
  const visit = receipt.ticket_id
    ? undefined
    : visitas.find(({ numero_visita }, index) => (numero_visita ?? index + 1) === receipt.numero_visita)
  return { ...receipt, ...(visit && { series: visit.series, entrega: visit.entrega }) }
}

/** The same receipt anew, in its place. The old document goes. */
function replace(
  { id }: Pick<Incident, 'id'>,
  old: Receipt,
  make: (incident: Incident, handover: Handover) => Receipt,
) {
  const incident = incidents.findOrFail(id)
  const receipt = make(incident, handoverOf(incident, old))
  incidents.update(id, {
    cues: incident.cues.map(cue => (cue.numero_cue === old.numero_cue ? receipt : cue)),
  })
  if (old.pdf_path) removePrivate(old.pdf_path)
}

export const remakeReceipt = (incident: Incident, receipt: Receipt) => replace(incident, receipt, makeReceipt)

/** After a correction. It isn't sent by itself, since corrections come in several steps; the answer says what's left to do. */
export function correctReceipt(incident: number, origin: Origin): string | undefined {
  const receipt = incidents.findOrFail(incident).cues.find(isFrom(origin))
  if (!receipt) return undefined
  replace({ id: incident }, receipt, write)
  return 'El comprobante se rehízo: falta reenviarlo.'
}
