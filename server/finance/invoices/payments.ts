/*
 * Records what came in for approved invoices, as payments or withholdings, and takes it back.
 * Every route starts at askedToMark, which checks the approval and the user's right to mark. New
 * entries are added to a copy of the invoice, settled derives the collection state from that copy,
 * and lists and state are stored in one update beside a note in the approval history. Amounts are
 * rounded to the currency that collectedIn gives.
 */
import { type PagoFactura, paymentMethods } from '@/finance/model/invoices'
import { roundMoney } from '@/finance/model/money'
import { round, sum } from '@/lib/amounts'
import { today } from '../../core/days'
import { requireRead } from '../../core/headers/edits'
import { invalid, refused } from '../../core/refusals'
import { back } from '../../core/replies'
import { post } from '../../core/routes'
import type { StaffUser } from '../../core/staff'
import { transaction } from '../../core/transaction'
import { date, max, min, number, oneOf, optional, required, validate } from '../../core/validation'
import { pastDay } from '../days'
import { MAY } from '../permissions'
import { invoices } from '../records'
import {
  collectedIn,
  invoiceApprovals,
  leftToCollect,
  pesosOf,
  received,
  type StoredInvoice,
  settled,
} from './records'

/**
 * Asks just for the reading permission, because askedToMark decides who may record money.
 */
const on = (name: string) => ({
  path: `/finanzas/facturaciones/{facturacion}/${name}`,
  permission: MAY.seeInvoices,
})

/** For whoever may say that its money has moved. */
function askedToMark(id: string | undefined, user: StaffUser): StoredInvoice {
  const invoice = invoices.findOrFail(id)
  if (invoice.estado_aprobacion !== 'aprobado') throw refused('Solo se cobran facturas aprobadas.')
  // The right to mark depends on what the invoice is worth in pesos, whatever its own currency.
  if (!invoiceApprovals.mayMark(user, { pesos: pesosOf(invoice) }))
    throw refused('Registrar cobros le corresponde a otra persona.')
  return invoice
}

/** Half of one is a month's wages. */
const UNITS = new Set(['UF', 'CLF', 'UTM'])

/**
 * These rules apply to each row and none demands the list itself, so both routes fall back to an
 * empty one.
 */
const retentionRules = {
  'retenciones.*.nombre': [required, max(100)],
  'retenciones.*.monto': [required, number, min(0)],
  'retenciones.*.fecha_pago': [required, date, pastDay],
} as const

function pay(
  invoice: StoredInvoice,
  user: StaffUser,
  sent: Omit<PagoFactura, 'monto_pago'> & { monto_pago?: number | null },
) {
  const money = (amount: number) => roundMoney(amount, collectedIn(invoice))
  // Rounded before they are added up, so the sum that is checked is the sum that is stored.
  const kept = sent.retenciones.map(one => ({ ...one, monto: money(one.monto) }))
  // What the payment can still cover: with 1000 left and 100 withheld, 900. Exactly zero passes,
  // and a full payment then adds an entry of 0.
  const open = sum([leftToCollect(invoice), -sum(kept.map(({ monto }) => monto))])
  if (open < 0) throw invalid({ retenciones: 'Las retenciones son más que lo que falta cobrar.' })
  // A full payment ignores monto_pagado and takes all that is open. A partial one without an
  // amount becomes 0 and is refused below.
  const typed = sent.tipo_pago === 'parcial' ? money(Number(sent.monto_pagado || 0)) : open
  // Customers read whole amounts in their portal, in dollars too, and pay those.
  const isWhole = typed === round(open) && open >= 1 && !UNITS.has(collectedIn(invoice))
  // With 1234.56 open, a typed 1235 settles it as 1234.56 instead of being refused as too much;
  // with 100.40 open, a typed 100 leaves no 0.40 behind.
  const amount = isWhole ? open : typed
  if (sent.tipo_pago === 'parcial' && !(amount > 0))
    throw invalid({ monto_pagado: 'Escribe cuánto se cobró.' })
  if (amount > open) throw invalid({ monto_pagado: 'Es más que lo que falta cobrar.' })
  // Withholdings are left out of the payment because they go to the invoice's own list, where
  // received adds them up.
  const { retenciones: _, ...payment } = sent
  // When the typed amount was replaced and no monto_pago was sent, the typed one is kept there:
  // 1235 beside 1234.56. Ids go on from the highest, and the 0 makes the first one 1.
  const next = {
    ...invoice,
    pagos: [
      ...(invoice.pagos ?? []),
      {
        ...payment,
        monto_pago: payment.monto_pago ?? (amount === typed ? null : typed),
        monto_pagado: amount,
        id: Math.max(0, ...(invoice.pagos ?? []).map(({ id }) => id)) + 1,
        user_id: user.id,
      },
    ],
    retenciones: [...(invoice.retenciones ?? []), ...kept],
  }
  transaction(() => {
    // Writes the two lists and what settled returns, not the whole copy. settled needs the copy
    // because the stored invoice doesn't have this payment yet.
    invoices.update(invoice.id, { pagos: next.pagos, retenciones: next.retenciones, ...settled(next) })
    invoiceApprovals.note(user, invoice.id, 'cobrado', payment.comentario || null)
  })
}

export default [
  post('finanzas.facturaciones.marcar-cobrado', on('marcar-cobrado'), ({ params, user }) => {
    const invoice = askedToMark(params.facturacion, user)
    // Void invoices stop here too, since leftToCollect is 0 for them.
    if (leftToCollect(invoice) <= 0) throw refused('La factura ya está cobrada.')
    requireRead(invoice)
    pay(invoice, user, {
      comentario: '',
      fecha_pago: today(),
      tipo_pago: 'total',
      metodo_pago: '',
      monto_pagado: null,
      moneda_pago: collectedIn(invoice),
      retenciones: [],
    })
    return back().with({ success: 'Factura marcada como cobrada' })
  }),

  post('finanzas.facturaciones.registrar-pago', on('registrar-pago'), ({ params, user }) => {
    const invoice = askedToMark(params.facturacion, user)
    if (leftToCollect(invoice) <= 0) throw refused('La factura ya está cobrada.')
    requireRead(invoice)
    // monto_pagado is optional because only a partial payment needs it; pay checks that it is
    // above zero and no more than what is open.
    const sent = validate(
      {
        comentario: [optional, max(1000)],
        fecha_pago: [required, date, pastDay],
        tipo_pago: [required, oneOf('total', 'parcial')],
        metodo_pago: [optional, oneOf(...paymentMethods.options.map(({ value }) => value))],
        monto_pagado: [optional, number],
        moneda_pago: [required, max(10)],
        monto_pago: [optional, number, min(0)],
        ...retentionRules,
      },
      {
        labels: {
          fecha_pago: 'fecha',
          metodo_pago: 'método',
          moneda_pago: 'moneda',
          monto_pago: 'monto en esa moneda',
        },
      },
    )
    pay(invoice, user, {
      ...sent,
      comentario: sent.comentario ?? '',
      metodo_pago: sent.metodo_pago ?? '',
      monto_pagado: sent.monto_pagado ?? null,
      retenciones: sent.retenciones ?? [],
    })
    return back().with({ success: 'Pago registrado correctamente' })
  }),

  post('finanzas.facturaciones.registrar-retenciones', on('registrar-retenciones'), ({ params, user }) => {
    const invoice = askedToMark(params.facturacion, user)
    requireRead(invoice)
    const { retenciones = [] } = validate(retentionRules)
    const kept = (retenciones ?? []).map(one => ({
      ...one,
      monto: roundMoney(one.monto, collectedIn(invoice)),
    }))
    const amount = sum(kept.map(({ monto }) => monto))
    // An empty list adds up to 0 and is refused here. A row of 0 passes if another row has an
    // amount.
    if (!(amount > 0)) throw invalid({ retenciones: 'Escribe el monto de al menos una retención.' })
    // Covers collected invoices as well: nothing is left on them, so any amount is too much.
    if (amount > leftToCollect(invoice))
      throw invalid({ retenciones: 'Las retenciones son más que lo que falta cobrar.' })
    const next = { ...invoice, retenciones: [...(invoice.retenciones ?? []), ...kept] }
    transaction(() => {
      invoices.update(invoice.id, { retenciones: next.retenciones, ...settled(next) })
      invoiceApprovals.note(user, invoice.id, 'cobrado', kept.map(({ nombre }) => nombre).join(', '))
    })
    return back().with({ success: 'Retenciones registradas' })
  }),

  post('finanzas.facturaciones.revertir-pago', on('revertir-pago'), ({ params, user }) => {
    const invoice = askedToMark(params.facturacion, user)
    const { motivo } = validate({ motivo: [required, max(1000)] })
    // Withholdings count as received, so an invoice with nothing but those can be reverted. One
    // marked as collected with neither has nothing to take back.
    if (received(invoice) <= 0) throw refused('La factura no tiene pagos que revertir.')
    requireRead(invoice)
    transaction(() => {
      // settled gets emptied lists, as the old ones would still count as paid. The state becomes
      // 'pendiente' without a collection date, unless notes leave nothing owed or the invoice is
      // void.
      invoices.update(invoice.id, {
        pagos: [],
        retenciones: [],
        ...settled({ ...invoice, pagos: [], retenciones: [] }),
      })
      invoiceApprovals.note(user, invoice.id, 'revertido', motivo)
    })
    return back().with({ success: 'Pago revertido' })
  }),
]
