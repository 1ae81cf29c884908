import { now, nowIso } from '../../core/clock'
import { storePdf } from '../../core/documents'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { type Handover, type Incident, merchantName, type Receipt } from '../incidents/records'

/** Makes the receipt for the terminals of a visit and sends it to whoever handed them over. */
export function makeReceipt(
  incident: Incident,
  { numero_visita, series = [], entrega, cerrado_por_nombre }: Handover,
): Receipt {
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
  const receipt = { numero_cue: number, pdf_path, numero_visita, series, entrega, cerrado_por_nombre }
  return entrega?.contacto ? send(receipt, entrega.contacto, incident) : receipt
}

/** By mail or WhatsApp, whichever the contact is. */
export function send(receipt: Receipt, contact: string, incident: Incident): Receipt {
  const { numero_cue } = receipt
  const text = `Recibimos los equipos de ${merchantName(incident)}. Comprobante: ${numero_cue}`
  if (contact.includes('@')) {
    sendMail(contact, `Comprobante ${numero_cue}`, text)
    return { ...receipt, enviado_email_at: nowIso() }
  }
  sendWhatsApp(contact, text)
  return { ...receipt, enviado_whatsapp_at: nowIso() }
}
