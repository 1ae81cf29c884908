import type { CueReceipt } from '@/servicedesk/model/incident'
import { now, nowIso } from '../core/clock'
import { sendMail, sendWhatsApp } from '../core/outbox'
import { type Incident, merchantName, type Visit } from './incidents'
import { storePdf } from './receiptPdf'

/** Makes the receipt for the terminals of a visit and sends it to whoever handed them over. */
export function makeReceipt(incident: Incident, visit: Visit): CueReceipt {
  const number = `CUE-${incident.id}-${now().toString(36).toUpperCase()}`
  const { series = [], entrega, cerrado_por_nombre } = visit
  const pdf_path = storePdf(
    `Comprobante Único de Equipos ${number}`,
    [
      `Incidente ${incident.incidente}`,
      `${merchantName(incident)} (${incident.codigo_comercio})`,
      ...series.map((serial, index) => `Equipo ${index + 1}: ${serial}`),
      `Entrega: ${entrega?.nombre ?? '-'}`,
      `Recibe: ${cerrado_por_nombre ?? '-'}`,
    ],
    'cues',
  )
  const receipt = { numero_cue: number, pdf_path, enviado_email_at: null, enviado_whatsapp_at: null }
  const contact = entrega?.contacto
  if (!contact) return receipt
  const text = `Recibimos ${series.length} equipo(s) de ${merchantName(incident)}. Comprobante: ${number}`
  if (entrega.tipo === 'email') {
    sendMail(contact, `Comprobante ${number}`, text)
    return { ...receipt, enviado_email_at: nowIso() }
  }
  sendWhatsApp(contact, text)
  return { ...receipt, enviado_whatsapp_at: nowIso() }
}
