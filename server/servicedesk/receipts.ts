/*
 * Turns a finished visit into a receipt: a PDF listing the collected serials, then a message to
 * the contact of `entrega`, if there is one. The record is handed back and not saved on the
 * incident here, so that is left to the caller.
 */
import type { CueReceipt } from '@/servicedesk/model/incident'
import { now, nowIso } from '../core/clock'
import { storePdf } from '../core/documents'
import { sendMail, sendWhatsApp } from '../core/outbox'
import { type Incident, merchantName, type Visit } from './incidents'

/** Makes the receipt for the terminals of a visit and sends it to whoever handed them over. */
export function makeReceipt(incident: Incident, visit: Visit): CueReceipt {
  // The clock in base 36 makes later receipts of one incident differ: incident 12 at 1700000000000
  // gives CUE-12-LOYW3V28.
  const number = `CUE-${incident.id}-${now().toString(36).toUpperCase()}`
  const { series = [], entrega, cerrado_por_nombre } = visit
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
  const receipt = { numero_cue: number, pdf_path, enviado_email_at: null, enviado_whatsapp_at: null }
  const contact = entrega?.contacto
  // With no contact both sending times stay null, which marks a receipt that went to nobody.
  if (!contact) return receipt
  const text = `Recibimos ${series.length} equipo(s) de ${merchantName(incident)}. Comprobante: ${number}`
  if (entrega.tipo === 'email') {
    sendMail(contact, `Comprobante ${number}`, text)
    return { ...receipt, enviado_email_at: nowIso() }
  }
  // Every `tipo` other than 'email' ends up here.
  sendWhatsApp(contact, text)
  return { ...receipt, enviado_whatsapp_at: nowIso() }
}
