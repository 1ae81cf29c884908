import type { ArgentineVoucher } from '@/finance/model/expenses'
import { product, round, sum } from '@/lib/amounts'

type Figure = number | string | null | undefined

/** VAT of Argentina: each rate has an amount of its own on the voucher. */
export const VAT_RATES = [
  { value: '21', label: '21%', rate: 0.21, field: 'iva_21' },
  { value: '10.5', label: '10,5%', rate: 0.105, field: 'iva_10_5' },
  { value: '27', label: '27%', rate: 0.27, field: 'iva_27' },
  { value: '5', label: '5%', rate: 0.05, field: 'iva_5' },
] as const
export type VatRate = (typeof VAT_RATES)[number]
export type VatField = VatRate['field']

export const SUPPLIER_CONDITIONS = [
  { value: 'responsable_inscripto', label: 'Responsable Inscripto' },
  { value: 'monotributista', label: 'Monotributista' },
  { value: 'exento', label: 'Exento' },
  { value: 'no_responsable', label: 'No Responsable' },
  { value: 'consumidor_final', label: 'Consumidor Final' },
]

/** With the codes by which their tax offices know each other. */
export const PROVINCES = [
  ['Buenos Aires', '902'],
  ['CABA', '901'],
  ['Catamarca', '903'],
  ['Chaco', '906'],
  ['Chubut', '907'],
  ['Córdoba', '904'],
  ['Corrientes', '905'],
  ['Entre Ríos', '908'],
  ['Formosa', '909'],
  ['Jujuy', '910'],
  ['La Pampa', '911'],
  ['La Rioja', '912'],
  ['Mendoza', '913'],
  ['Misiones', '914'],
  ['Neuquén', '915'],
  ['Río Negro', '916'],
  ['Salta', '917'],
  ['San Juan', '918'],
  ['San Luis', '919'],
  ['Santa Cruz', '920'],
  ['Santa Fe', '921'],
  ['Santiago del Estero', '922'],
  ['Tierra del Fuego', '923'],
  ['Tucumán', '924'],
] as const

/** The taxed net, by which VAT, `subtotal_gravado` and the total all go. */
export const netOf = (monto: Figure, descuento_monto: Figure) =>
  Math.max(0, round(sum([monto, -(Number(descuento_monto) || 0)]), 2))

export const discountOf = (monto: Figure, percentage: Figure) => round(product(monto, percentage) / 100, 2)

export const percentageOf = (monto: Figure, discount: Figure) =>
  Number(monto) > 0 ? round((Number(discount) / Number(monto)) * 100, 2) : 0

export const vatOn = (net: Figure, { rate }: Pick<VatRate, 'rate'>) => round(product(net, rate), 2)

const BESIDE_THE_NET = [
  'subtotal_no_gravado',
  'subtotal_exento',
  'iva_21',
  'iva_10_5',
  'iva_27',
  'iva_5',
  'percepciones_iva',
  'percepciones_iibb',
  'percepcion_ganancias',
  'percepcion_suss',
  'imp_internos',
] as const

type Figures = Partial<Record<Exclude<keyof ArgentineVoucher, 'percepciones_iibb_detalle'>, Figure>>

/** What the supplier is paid. */
export const voucherTotal = (net: Figure, voucher: Figures) =>
  round(sum([net, ...BESIDE_THE_NET.map(name => voucher[name])]), 2)

/** Nothing on it is taxed, as on an exempt one: such an expense is worth what its parts add up to. */
export const isUntaxed = (voucher: Figures) =>
  !Number(voucher.subtotal_gravado) &&
  [voucher.subtotal_no_gravado, voucher.subtotal_exento].some(part => Number(part) > 0)

/** The taxed net as the form has it: of the amount and its discount, or as typed where there is no amount. */
export const taxedNet = (fields: Figures & { monto: Figure }) =>
  isUntaxed(fields) || !Number(fields.monto)
    ? Number(fields.subtotal_gravado) || 0
    : netOf(fields.monto, fields.descuento_monto)

/** With taxes, where a voucher tells them apart from the amount. */
export const payable = (expense: Figures & { monto: number }) =>
  Number(expense.subtotal_gravado) > 0 ? voucherTotal(expense.subtotal_gravado, expense) : expense.monto
