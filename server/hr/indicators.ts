import { today } from '../core/days'
import { collection } from '../core/records'

/** The figures of the law by which pay is worked out. */
export type PayIndicators = {
  id: number
  /** First day on which they hold. */
  desde: string
  uf: number
  utm: number
  sueldo_minimo: number
  /** Above so many UF nothing is paid for pension and health, and for unemployment. */
  tope_afp_uf: number
  tope_cesantia_uf: number
  /** Insurance of disability and survivors, in percent. */
  sis: number
}

/** What a company begins with. From then on its people keep the table up to date themselves. */
export const FIRST_INDICATORS: Omit<PayIndicators, 'id'>[] = [
  {
    desde: '2025-01-01',
    uf: 38_420,
    utm: 67_430,
    sueldo_minimo: 510_636,
    tope_afp_uf: 87.8,
    tope_cesantia_uf: 131.9,
    sis: 1.5,
  },
  {
    desde: '2026-01-01',
    uf: 39_735,
    utm: 69_611,
    sueldo_minimo: 539_000,
    tope_afp_uf: 89.9,
    tope_cesantia_uf: 135.1,
    sis: 1.54,
  },
]

export const payIndicators = collection<PayIndicators>('indicadores_sueldos')

export function keptIndicators(): readonly PayIndicators[] {
  if (payIndicators.all().length === 0) for (const row of FIRST_INDICATORS) payIndicators.create(row)
  return payIndicators.all()
}

/** Those of a day; before the first ones, the first. */
export function indicatorsOn(day = today()): PayIndicators {
  const inOrder = keptIndicators().toSorted((one, other) => one.desde.localeCompare(other.desde))
  return inOrder.findLast(({ desde }) => desde <= day) ?? inOrder[0]!
}
