import { USUAL_PARAMETERS } from '@/servicedesk/model/prices'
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
    uf: USUAL_PARAMETERS.valor_uf_clp,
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
export function indicatorsOn(day = today()): Omit<PayIndicators, 'id'> {
  const kept = payIndicators.all()
  const inOrder = (kept.length > 0 ? kept : FIRST_INDICATORS).toSorted((one, other) =>
    one.desde.localeCompare(other.desde),
  )
  return inOrder.findLast(({ desde }) => desde <= day) ?? inOrder[0]!
}

/** From today on one UF is worth so much: for pay, prices and documents alike. Days before keep theirs. */
export function changeUf(uf: number) {
  const { desde } = indicatorsOn()
  const present = keptIndicators().find(one => one.desde === desde)!
  if (present.uf === uf) return
  if (desde === today()) payIndicators.update(present.id, { uf })
  else
    payIndicators.create({
      ...present,
      id: undefined,
      created_at: undefined,
      updated_at: undefined,
      desde: today(),
      uf,
    })
}
