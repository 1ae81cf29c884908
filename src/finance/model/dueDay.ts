import type { Invoice } from '@/finance/model/invoices'
import { sum } from '@/lib/amounts'

/** So many months after the first one. A day that a month lacks rolls over into the next. */
export function instalmentDay(first: string, months: number): string {
  const [year = 0, month = 1, day = 1] = first.slice(0, 10).split('-').map(Number)
  return new Date(Date.UTC(year, month - 1 + months, day)).toISOString().slice(0, 10)
}

export type Owed = Pick<Invoice, 'fecha_vencimiento'> &
  Partial<
    Pick<
      Invoice,
      'tipo_compra' | 'numero_cuotas' | 'total' | 'tipo_cambio' | 'pagos' | 'retenciones' | 'acreditado'
    >
  >

/** A hundredth of an instalment is what divisions leave over. */
const CRUMB = 0.01

/** How many instalments there are, and how many of them came in or were credited. What is paid at once is one. */
export function instalmentsPaid(invoice: Owed): { count: number; paid: number } {
  const { tipo_compra, numero_cuotas, total, tipo_cambio, pagos = [], retenciones = [] } = invoice
  const count = tipo_compra === 'cuotas' ? Math.max(1, Math.trunc(Number(numero_cuotas) || 1)) : 1
  const rate = Number(tipo_cambio) || 1
  const charged = Number(total) * rate
  const came = sum([
    Math.max(0, invoice.acreditado ?? 0) * rate,
    ...pagos.map(({ monto_pagado }) => monto_pagado),
    ...retenciones.map(({ monto }) => monto),
  ])
  const paid = charged > 0 ? Math.floor((came / charged) * count + CRUMB) : 0
  return { count, paid: Math.min(paid, count - 1) }
}

/** When the next money is due: whoever pays by instalments owes no more than the next one. */
export const dueDay = (invoice: Owed): string | null =>
  invoice.fecha_vencimiento ? instalmentDay(invoice.fecha_vencimiento, instalmentsPaid(invoice).paid) : null
