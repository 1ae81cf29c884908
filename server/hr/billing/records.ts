import {
  type BillingPeriod,
  type BillingVisitRecord,
  type FeeReceiptRecord,
  type TechnicianBonusRecord,
  type TechnicianPaymentRecord,
  visitWorth,
} from '@/hr/model/billing'
import { storageUrl } from '@/lib/storageUrl'
import { people } from '../../accounts/users/records'
import { dayIn, localDay, today } from '../../core/days'
import { collection, type Saved } from '../../core/records'
import { personName } from '../../core/staff'
import { parameters } from '../../servicedesk/dashboards/financial/parameters'
import { pricer } from '../../servicedesk/dashboards/financial/prices'
import { communeOf, incidents, merchantName, regionOf } from '../../servicedesk/incidents/records'
import { resultOf } from '../../servicedesk/visit/resultOf'

type Month = { mes: number; anio: number }
type OfTechnician = { tecnico_id: number }

/** The visits as they stood when HR approved or paid the month: later corrections leave them alone. */
type Settled = { visitas?: BillingVisitRecord[] | null }

type ReceiptFile = {
  /** Path of a private file. */
  archivo: string
  archivo_nombre?: string | null
  estado: string
  subida_at: string
}
type StoredReceipt = Omit<
  FeeReceiptRecord,
  'archivo_url' | 'revisado_por_nombre' | 'created_at' | 'anteriores'
> &
  OfTechnician &
  Settled &
  ReceiptFile & { revisado_por_id?: number | null; anteriores?: ReceiptFile[] }
export const feeReceipts = collection<StoredReceipt>('boletas_honorarios', {
  defaults: { estado: 'pendiente' },
})
export const bonuses = collection<TechnicianBonusRecord & OfTechnician>('bonos_tecnicos')
export const payments = collection<
  Omit<TechnicianPaymentRecord, 'pagado' | 'marcado_por_nombre'> &
    Month &
    Settled &
    OfTechnician & { id: number; marcado_por_id: number }
>('pagos_tecnicos')

/** What a successful visit pays where its place has no price. */
export const flatVisit = () => parameters().valor_visita_fallback

/** The month that a query names; the present one without it. */
export function askedMonth({ mes, anio }: { mes?: unknown; anio?: unknown }): BillingPeriod {
  const [year, month] = today().split('-').map(Number) as [number, number]
  const isIn = (value: number, low: number, high: number) =>
    Number.isInteger(value) && value >= low && value <= high
  const asked = {
    mes: isIn(Number(mes), 1, 12) ? Number(mes) : month,
    anio: isIn(Number(anio), 2000, 2100) ? Number(anio) : year,
  }
  const first = (number: number) =>
    `${asked.anio + Math.floor(number / 12)}-${String((number % 12) + 1).padStart(2, '0')}-01`
  return { ...asked, fecha_desde: first(asked.mes - 1), fecha_hasta: dayIn(-1, first(asked.mes)) }
}

/** The visits of a month by whoever closed them, in their order, with what the desk has corrected since. */
export function visitsOf(month: BillingPeriod): Map<number, BillingVisitRecord[]> {
  const { fecha_desde, fecha_hasta } = month
  const visits = new Map<number, BillingVisitRecord[]>()
  const priceOf = pricer()
  for (const incident of incidents.all())
    for (const [index, visit] of incident.historial_visitas.visitas.entries()) {
      const { cerrado_por_id, fecha_cierre } = visit
      // What has to be repeated isn't closed yet.
      if (!cerrado_por_id || !fecha_cierre || visit.resultado === 'en_espera') continue
      const day = localDay(fecha_cierre)
      if (day < fecha_desde || day > fecha_hasta) continue
      const isLast = index === incident.historial_visitas.visitas.length - 1
      const resultado = (isLast && resultOf(incident, visit)) || visit.resultado
      const { pay } = priceOf({
        region: regionOf(incident) ?? '',
        commune: communeOf(incident) ?? '',
        day,
      })
      const shown = {
        fecha_cierre,
        incidente_numero: incident.incidente,
        nombre_fantasia: merchantName(incident),
        codigo_comercio: incident.codigo_comercio ?? null,
        numero_visita: visit.numero_visita ?? index + 1,
        resultado,
        series: visit.series ?? [],
        monto_visita: resultado === 'exitoso' ? pay : null,
      }
      const own = visits.get(cerrado_por_id)
      if (own) own.push(shown)
      else visits.set(cerrado_por_id, [shown])
    }
  for (const [person, settled] of settledVisits(month)) {
    const names = new Set(settled.map(nameOf))
    const late = visits.get(person)?.filter(visit => !names.has(nameOf(visit))) ?? []
    visits.set(person, [...settled, ...late])
  }
  for (const own of visits.values())
    own.sort((one, other) => String(other.fecha_cierre).localeCompare(String(one.fecha_cierre)))
  return visits
}

const closers = new WeakMap<readonly unknown[], Set<number>>()

/** Who has ever closed a visit. Every page asks, so it is counted anew only when some incident has changed. */
function whoClosedVisits(): Set<number> {
  const all = incidents.all()
  const known = closers.get(all)
  if (known) return known
  const made = new Set<number>()
  for (const { historial_visitas } of all)
    for (const { cerrado_por_id } of historial_visitas.visitas) if (cerrado_por_id) made.add(cerrado_por_id)
  closers.set(all, made)
  return made
}

/** Whoever was a technician hands in the receipt of their last month too, whatever their role is by then. */
export const wasPaidByVisit = (user: number) =>
  people.find(user)?.tipo_usuario !== 'externo' &&
  (whoClosedVisits().has(user) || feeReceipts.first({ tecnico_id: user }) !== undefined)

const nameOf = ({ incidente_numero, numero_visita }: BillingVisitRecord) =>
  `${incidente_numero} ${numero_visita}`

/** What was paid counts before what was approved. */
function settledVisits({ mes, anio }: Month): Map<number, BillingVisitRecord[]> {
  const approved = feeReceipts.where({ mes, anio, estado: 'aprobada' })
  return new Map(
    [...approved, ...payments.where({ mes, anio })].flatMap(({ tecnico_id, visitas }) =>
      visitas ? [[tecnico_id, visitas] as const] : [],
    ),
  )
}

/** For a month that is being approved or paid, with what each visit is worth today. */
export const settle = (tecnico_id: number, month: BillingPeriod): BillingVisitRecord[] =>
  (visitsOf(month).get(tecnico_id) ?? []).map(visit => ({
    ...visit,
    monto_visita: visitWorth(visit, flatVisit()),
  }))

export function shownReceipt(receipt: Saved<StoredReceipt>): FeeReceiptRecord {
  const {
    archivo,
    subida_at,
    revisado_por_id,
    tecnico_id: _,
    visitas: _settled,
    updated_at: _changed,
    anteriores = [],
    ...shown
  } = receipt
  return {
    ...shown,
    created_at: subida_at,
    archivo_url: storageUrl(archivo),
    anteriores: anteriores.map(({ archivo, archivo_nombre, estado, subida_at }) => ({
      archivo_nombre,
      archivo_url: storageUrl(archivo),
      estado,
      created_at: subida_at,
    })),
    revisado_por_nombre: personName(revisado_por_id),
  }
}

/** Bonuses, receipt and payment of one technician in one month. */
export function accountOf(tecnico_id: number, { mes, anio }: Month) {
  const own = { tecnico_id, mes, anio }
  const receipt = feeReceipts.first(own)
  const payment = payments.first(own)
  return {
    bonos: bonuses.where(own).map(({ id, monto, motivo }) => ({ id, mes, anio, monto, motivo })),
    boleta: receipt ? shownReceipt(receipt) : null,
    pago: payment
      ? {
          pagado: true as const,
          monto: payment.monto,
          fecha_pago: payment.fecha_pago,
          marcado_por_nombre: personName(payment.marcado_por_id),
        }
      : null,
  }
}
