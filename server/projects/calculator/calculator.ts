/*
 * Keeps the cost estimates: lists, saves, changes and removes them, all under one permission. A
 * form goes through sentEstimate, which validates the head and the three lists of lines and brings
 * the months into range. Totals aren't part of what the form saves; shownEstimate works them out
 * each time an estimate is shown, so they follow from the lines.
 */
import {
  type CostEstimate,
  type CostEstimateRecord,
  ESTIMATE_CURRENCIES,
  monthsOf,
  PAYMENT_FREQUENCIES,
  totalsOf,
} from '@/projects/model/estimates'
import { shownMoment } from '../../core/days'
import type { New, Saved } from '../../core/records'
import { forbidden } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { list, max, number, oneOf, optional, type Rule, required, validate } from '../../core/validation'
import { accessTo } from '../access'
import { MAY } from '../permissions'
import { estimates, projects } from '../records'

/**
 * Also used for the estimates on a project's own page, so both places show the same totals.
 */
export function shownEstimate(estimate: Saved<CostEstimate>): CostEstimateRecord {
  const { rrhh, infra, impl } = totalsOf(estimate)
  return {
    ...estimate,
    total_rrhh: rrhh,
    total_infra: infra,
    total_impl: impl,
    updated_at: shownMoment(estimate.updated_at),
  }
}

/**
 * The months need only be a number here; monthsOf brings them into range later, so 500 becomes 120
 * instead of an error.
 */
const HEAD = {
  nombre: [required, max(150)],
  descripcion: [optional, max(500)],
  moneda: [required, oneOf(...ESTIMATE_CURRENCIES.map(({ value }) => value))],
  meses_proyeccion: [optional, number],
} as const

const text: readonly Rule<unknown>[] = [optional, max(255)]
/**
 * Gives a message when the value is refused and false when it passes. The range is written as a
 * negation on purpose: text that is no number becomes NaN, fails both comparisons and is refused,
 * where a test for below 0 or above 1e12 would let it through. Both ends are allowed.
 */
const amount: Rule = {
  check: (value, { label }) =>
    !(Number(value) >= 0 && Number(value) <= 1e12) && `El campo ${label} debe ser un número desde 0.`,
}
// As numbers: a line that nobody touched is the same one after each save.
const figure: readonly Rule<unknown>[] = [optional, number, amount]

/**
 * The star stands for each line of its list. Every part of a line is optional, so a half-filled
 * one can be saved.
 */
const LINES = {
  recursos_humanos: [optional, list, max(500)],
  'recursos_humanos.*.cargo': text,
  'recursos_humanos.*.sueldo_liquido': figure,
  'recursos_humanos.*.costo_empresa': figure,
  'recursos_humanos.*.cantidad': figure,
  infraestructura: [optional, list, max(500)],
  'infraestructura.*.item': text,
  'infraestructura.*.cantidad': figure,
  'infraestructura.*.precio_unitario': figure,
  'infraestructura.*.frecuencia_pago': [optional, oneOf(...PAYMENT_FREQUENCIES.map(({ value }) => value))],
  implementacion: [optional, list, max(500)],
  'implementacion.*.item': text,
  'implementacion.*.descripcion': text,
  'implementacion.*.cantidad': figure,
  'implementacion.*.precio_unitario': figure,
} as const

const labels = { descripcion: 'descripción', meses_proyeccion: 'meses' }

function sentEstimate(held?: Saved<CostEstimate>): Partial<CostEstimate> {
  // With the held estimate as record, lists that the page names as untouched keep their stored
  // lines. Only after that do missing lists become empty, so the totals have something to add up.
  const sent = validate({ ...HEAD, ...LINES }, { labels, record: held }) as unknown as Partial<CostEstimate>
  return {
    ...sent,
    meses_proyeccion: monthsOf(sent.meses_proyeccion),
    recursos_humanos: sent.recursos_humanos ?? [],
    infraestructura: sent.infraestructura ?? [],
    implementacion: sent.implementacion ?? [],
  }
}

const permission = MAY.calculate

/**
 * The newest change comes first. A missing or unreadable estimacion in the address gives null, so
 * no estimate is opened; '7' gives 7.
 */
export default [
  get('proyectos.calculadora.index', { path: '/proyectos/calculadora', permission }, ({ query }) =>
    page('projects/calculator/ProjectCostCalculator', {
      estimaciones: estimates
        .all()
        .toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))
        .map(shownEstimate),
      abierta: Number(query.estimacion) || null,
    }),
  ),

  post('proyectos.calculadora.store', { path: '/proyectos/calculadora', permission }, ({ input, user }) => {
    // The project is optional, but one that is named must exist.
    const project = input.proyecto_id ? projects.findOrFail(input.proyecto_id as number) : undefined
    // The right to calculate isn't enough to attach an estimate to a project; the user has to be
    // inside it.
    if (project && !accessTo(project, user).isInside) throw forbidden()
    estimates.create({ ...sentEstimate(), proyecto_id: project?.id ?? null } as New<CostEstimate>)
    return back().with({ success: 'Estimación creada exitosamente' })
  }),

  put(
    'proyectos.calculadora.update',
    { path: '/proyectos/calculadora/{estimacion}', permission },
    ({ params }) => {
      const estimate = estimates.findOrFail(params.estimacion)
      estimates.update(estimate.id, sentEstimate(estimate))
      return back().with({ success: 'Estimación guardada exitosamente' })
    },
  ),

  del(
    'proyectos.calculadora.destroy',
    { path: '/proyectos/calculadora/{estimacion}', permission },
    ({ params }) => {
      estimates.remove(estimates.findOrFail(params.estimacion).id)
      return back().with({ success: 'Estimación eliminada exitosamente' })
    },
  ),
]
