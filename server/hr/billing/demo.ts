/*
 * Fills the billing collections with sample data for one technician: a receipt for each of the
 * last three months, a bonus in the latest and a payment for the one before it. Dates are counted
 * from today, so the samples stay recent whenever they are made. The month with the approved
 * receipt is also the paid one, and its settled visits are kept on the payment.
 */
import type { BillingVisitRecord } from '@/hr/model/billing'
import { inDays } from '../../core/clock'
import { dayIn, momentOf, today } from '../../core/days'
import { pdf } from '../../core/documents'
import { storePrivateBytes } from '../../core/storage'
import { bonuses, feeReceipts, payments } from './records'

const MATIAS = 5

/** A month so many before the present one. */
function monthBefore(count: number) {
  const [year, month] = today().split('-').map(Number) as [number, number]
  // Date.UTC counts months from 0 and rolls negative ones into the year before: one month before
  // January 2025 is month -1 of 2025, which comes out as December 2024.
  const date = new Date(Date.UTC(year, month - 1 - count, 1))
  return { mes: date.getUTCMonth() + 1, anio: date.getUTCFullYear() }
}

const VISIT_PAY = 15_000

/** The visits of a month that was settled: so many of each shop, a day apart. */
const settledVisits = ({ mes, anio }: { mes: number; anio: number }, count: number): BillingVisitRecord[] =>
  Array.from({ length: count }, (_, index) => {
    // Every second day from the 1st, so index 13 falls on the 27th and fourteen visits fit even in
    // February.
    const day = `${anio}-${String(mes).padStart(2, '0')}-${String(2 * index + 1).padStart(2, '0')}`
    return {
      fecha_cierre: momentOf(day, '11:40'),
      incidente_numero: `QPL-${48_200 + index * 7}`,
      nombre_fantasia: ['Café Las Lilas', 'Ferretería El Roble', 'Panadería San Camilo'][index % 3],
      codigo_comercio: null,
      numero_visita: 1,
      resultado: 'exitoso',
      series: [`T5-${7100 + index * 13}`],
      monto_visita: VISIT_PAY,
    }
  })

/** Receipts in every state. Javiera has handed in none. */
export default function demo() {
  for (const [back, estado, observaciones] of [
    [1, 'pendiente', null],
    [2, 'aprobada', 'Conforme'],
    [3, 'rechazada', 'La boleta está a nombre de otra empresa.'],
  ] as const) {
    const month = monthBefore(back)
    const bytes = pdf({
      title: `Boleta de honorarios ${month.mes}/${month.anio}`,
      facts: [['Prestador', 'Matías Araya Huenchullán']],
    })
    feeReceipts.create({
      tecnico_id: MATIAS,
      ...month,
      archivo: storePrivateBytes(bytes, 'boletas-honorarios', '.pdf'),
      archivo_nombre: `boleta_${month.anio}_${month.mes}.pdf`,
      archivo_size: bytes.length,
      numero_boleta: String(140 - back),
      monto_boleta: 186_000 + back * 12_000,
      estado,
      observaciones,
      subida_at: inDays(-30 * back + 24),
      revisado_por_id: estado === 'pendiente' ? null : 2,
      revisado_at: estado === 'pendiente' ? null : inDays(-30 * back + 26),
    })
  }
  bonuses.create({ tecnico_id: MATIAS, ...monthBefore(1), monto: 25_000, motivo: 'Visitas en feriado' })
  // Fourteen visits at 15.000 make 210.000, the same as the receipt of that month: 186.000 + 2 ×
  // 12.000.
  const visitas = settledVisits(monthBefore(2), 14)
  payments.create({
    tecnico_id: MATIAS,
    ...monthBefore(2),
    monto: visitas.length * VISIT_PAY,
    visitas,
    fecha_pago: dayIn(-32),
    marcado_por_id: 2,
  })
}
