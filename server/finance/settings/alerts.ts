/*
 * Reminds customers of invoices that are about to fall due or are overdue, and lets the company
 * set how. A daily job reads the settings, picks approved invoices by their next due day, sends
 * mail or WhatsApp messages, and keeps a record for each invoice it sent something about. Those
 * records are counted on the next run to stop at the company's limit. The routes at the end read
 * and change the same settings, so a change holds from the next run on.
 */
import type { OverdueInvoiceAlertConfig } from '@/finance/model/alerts'
import { dueDay, instalmentsPaid } from '@/finance/model/dueDay'
import { formatMonto } from '@/finance/model/money'
import { companies as tenants } from '../../accounts/companies/records'
import { currentTenant } from '../../core/context'
import { dayIn, shownDay, today } from '../../core/days'
import { daily } from '../../core/due'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { collection } from '../../core/records'
import { page } from '../../core/replies'
import { get, put } from '../../core/routes'
import { flag, integer, max, min, oneOf, required, validate } from '../../core/validation'
import { companies } from '../../crm/records'
import { collectedIn, dueBy, leftToCollect, type StoredInvoice } from '../invoices/records'
import { MAY } from '../permissions'
import { invoices } from '../records'

/**
 * Holds one row at most for a company: the route below updates the first one if it exists and
 * creates one only if it doesn't.
 */
const settings = collection<OverdueInvoiceAlertConfig & { id: number }>('alertas_facturas')
const permission = MAY.configureAlerts

const USUAL: OverdueInvoiceAlertConfig = {
  notificar_facturas_vencidas: false,
  canal_facturas_vencidas: 'gmail',
  dias_antes_vencimiento: 0,
  tipo_contacto_factura: 'comercial',
  cantidad_notificaciones: 10,
}

/**
 * What was saved goes over the usual values. Before anything is saved there is no row, and
 * spreading undefined adds nothing, so reminders are off until a company turns them on.
 */
const stored = () => ({ ...USUAL, ...settings.all()[0] })

/** One for each reminder, with the due day that it spoke of: another due day begins anew. */
const reminders = collection<{ id: number; factura_id: number; vence: string }>('avisos_facturas')

/**
 * These become part of field names such as `contacto_admin_email`, so they must match the
 * company's fields letter by letter.
 */
const PEOPLE = ['comercial', 'admin', 'tecnico']

/** Of the people who were asked for; whoever has none of their own is reached at the company's. */
function addressesOf({ crm_empresa_id, email }: StoredInvoice, field: 'email' | 'telefono', kind: string) {
  const company = companies.find(crm_empresa_id) as Record<string, unknown> | undefined
  const own = PEOPLE.filter(one => kind === 'todos' || kind === one).map(
    one => company?.[`contacto_${one}_${field}`],
  )
  const usual = company?.[field] || (field === 'email' && email)
  // One address among the people asked for is enough to leave out the company's; those without one
  // are simply skipped. For mail, the invoice's own address is the last resort.
  const known = own.some(Boolean) ? own : [usual]
  // Two contacts who share an address get one message between them.
  return new Set(known.filter(Boolean).map(String))
}

/**
 * Tells whether there was anybody to write to. The daily job counts a reminder only then, so an
 * invoice without any address doesn't use up its limit.
 */
function remind(invoice: StoredInvoice, vence: string, config: OverdueInvoiceAlertConfig): boolean {
  const { numero_factura } = invoice
  // An invoice that falls due today isn't late yet.
  const isOver = vence < today()
  const { count, paid } = instalmentsPaid(invoice)
  // With one of four instalments paid, the next one is named: "La cuota 2 de 4".
  const name = count > 1 ? `La cuota ${paid + 1} de ${count} de la factura` : 'La factura'
  // Once late, everything that has fallen due up to today is asked for, which can be more than one
  // instalment. Before that, it is what will be due on that day.
  const open = dueBy(invoice, isOver ? today() : vence)
  // A credit note can cover what is due by now while later instalments remain open, so the job's
  // own check on what is left doesn't catch this.
  if (open === 0) return false
  const text = [
    `${name} ${numero_factura} ${isOver ? 'venció' : 'vence'} el ${shownDay(vence)}.`,
    `Queda por pagar: ${formatMonto(open, collectedIn(invoice))}.`,
    'Si ya la pagaste, no hace falta que respondas.',
    tenants.find(currentTenant())?.nombre_empresa,
  ].join('\n')
  const { canal_facturas_vencidas: channel, tipo_contacto_factura: kind } = config
  // 'gmail' leaves out phones and 'textmebot' leaves out mails; 'ambos' passes both tests.
  const mails = channel === 'textmebot' ? [] : [...addressesOf(invoice, 'email', kind)]
  const phones = channel === 'gmail' ? [] : [...addressesOf(invoice, 'telefono', kind)]
  for (const to of mails) sendMail(to, `Factura ${numero_factura} ${isOver ? 'vencida' : 'por vencer'}`, text)
  for (const to of phones) sendWhatsApp(to, text)
  return mails.length + phones.length > 0
}

/** From Monday to Friday, until an invoice is paid or its customer has had as many as the company wants. */
daily('finanzas.facturas-vencidas', '08:00', () => {
  const config = stored()
  const weekday = new Date(`${today()}T12:00:00Z`).getUTCDay()
  if (!config.notificar_facturas_vencidas || weekday === 0 || weekday === 6) return
  // The latest due day to write about. With 2 days of notice on the 10th, this is the 12th; there
  // is no earliest day, so old debts stay in.
  const last = dayIn(config.dias_antes_vencimiento)
  const keyOf = (id: number, vence: string) => `${id} ${vence}`
  const counts = new Map<string, number>()
  // Counted once before the loop and not brought up to date in it, which is enough because a run
  // comes to each invoice once.
  for (const { factura_id, vence } of reminders.all()) {
    const key = keyOf(factura_id, vence)
    counts.set(key, (counts.get(key) ?? 0) + 1)
  }
  const open = invoices.where(
    ({ estado_aprobacion, estado_cobro }) => estado_aprobacion === 'aprobado' && estado_cobro !== 'rechazado',
  )
  for (const invoice of open) {
    const vence = dueDay(invoice)
    if (!vence || vence > last || leftToCollect(invoice) <= 0) continue
    if ((counts.get(keyOf(invoice.id, vence)) ?? 0) >= config.cantidad_notificaciones) continue
    // Written after sending, and under the due day of the message. When an instalment is paid and
    // the next due day takes its place, the count starts from 0 again.
    if (remind(invoice, vence, config)) reminders.create({ factura_id: invoice.id, vence })
  }
})

export default [
  get('finanzas.configuracion.notificaciones.index', { permission }, () =>
    page('finance/settings/NotificacionesIndex'),
  ),
  get(
    'finanzas.configuracion.notificaciones.show',
    { path: '/finanzas/configuracion/notificaciones/actual', permission },
    () => ({ success: true, configuracion: stored() }),
  ),
  put(
    'finanzas.configuracion.notificaciones.update',
    { path: '/finanzas/configuracion/notificaciones', permission },
    () => {
      const known = settings.all()[0]
      const values = validate(
        {
          notificar_facturas_vencidas: [required, flag],
          canal_facturas_vencidas: [required, oneOf('textmebot', 'gmail', 'ambos')],
          dias_antes_vencimiento: [required, integer, min(0), max(365)],
          tipo_contacto_factura: [required, oneOf('comercial', 'admin', 'tecnico', 'todos')],
          cantidad_notificaciones: [required, integer, min(1), max(50)],
        },
        {
          record: known,
          labels: {
            dias_antes_vencimiento: 'días de anticipación',
            cantidad_notificaciones: 'cantidad de notificaciones',
          },
        },
      )
      // `known` was read before validating, and it decides between changing the row and making the
      // first one.
      if (known) settings.update(known.id, values)
      else settings.create(values)
      return { success: true, configuracion: stored() }
    },
  ),
]
