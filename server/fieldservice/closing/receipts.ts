/*
 * Puts the equipment collected on a visit into a PDF receipt and tells the contact about it.
 * `issueReceipt` makes the number, stores the PDF and passes both to `sendReceipt`, which can also
 * be called alone with a receipt that already exists. Neither function saves the receipt on the
 * ticket or the visit, so the caller has to keep what `issueReceipt` returns.
 */
import type { FieldServiceVisitRecord } from '@/fieldservice/model/visits'
import { storageUrl } from '@/lib/storageUrl'
import { now } from '../../core/clock'
import { storePdf } from '../../core/documents'
import { signedAddress } from '../../core/guardedFiles'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import type { Saved } from '../../core/records'
import { type FieldTicket, shownTicket } from '../records'

/**
 * `pdf_path` may be absent: the number alone is enough for `sendReceipt`.
 */
export type FieldReceipt = { numero_cue: string; pdf_path?: string }

/** Makes the receipt for the equipment of a visit, and sends it to whoever handed it over. */
export function issueReceipt(ticket: Saved<FieldTicket>, visit: FieldServiceVisitRecord): FieldReceipt {
  // The clock reading in base 36 follows the ticket id, so a later receipt for the same ticket
  // gets another number.
  const numero_cue = `FS-${ticket.id}-${now().toString(36).toUpperCase()}`
  const { cliente, punto_servicio } = shownTicket(ticket)
  const pdf_path = storePdf(
    {
      title: 'Comprobante Único de Equipos',
      subtitle: numero_cue,
      facts: [
        ['Ticket', ticket.numero_ticket],
        ['Cliente', cliente?.razon_social || cliente?.nombre || '-'],
        ['Lugar', visit.direccion_retiro || punto_servicio?.nombre || '-'],
        ['Entrega', visit.nombre_entrega || '-'],
        ['Recibe', visit.tecnico_datos?.nombre || '-'],
      ],
      table: {
        columns: [{ title: 'Equipo' }, { title: 'Serie', share: 4 }, { title: 'Modelo', share: 3 }],
        rows: (visit.series ?? []).map(({ serie, modelo }, index) => [
          String(index + 1),
          serie ?? '',
          modelo ?? '',
        ]),
      },
    },
    'cues',
  )
  const receipt = { numero_cue, pdf_path }
  // The result is not looked at: a visit without a contact still gets its receipt.
  sendReceipt(ticket, visit, receipt)
  return receipt
}

/** Whoever handed something over has no session here. */
const HOURS_TO_READ = 30 * 24

/** By mail or WhatsApp, whichever the contact is. False when the visit names none. */
export function sendReceipt(
  { numero_ticket }: Pick<FieldTicket, 'numero_ticket'>,
  { contacto_entrega, tipo_contacto }: FieldServiceVisitRecord,
  { numero_cue, pdf_path }: FieldReceipt,
): boolean {
  if (!contacto_entrega) return false
  // The space belongs to the link, so without a PDF the text ends right after the receipt number.
  const link = pdf_path ? ` ${signedAddress(storageUrl(pdf_path), HOURS_TO_READ)}` : ''
  const text = `Recibimos los equipos del ticket ${numero_ticket}. Comprobante ${numero_cue}.${link}`
  // Whatever isn't 'email', a missing type included, goes out by WhatsApp.
  if (tipo_contacto === 'email') sendMail(contacto_entrega, `Comprobante ${numero_cue}`, text)
  else sendWhatsApp(contacto_entrega, text)
  return true
}
