/*
 * Turns a stored estimate into what the page edits, and back. `estimateFields` fills the gaps,
 * `newKeys` and `withKeys` give every line its `_id`, and `withoutKeys` takes it off again. Keys
 * and lines are matched by position alone, so what `keysOf` reads has to be in the same order as
 * the lines that `withKeys` gets later.
 */
import {
  type CostEstimate,
  type ImplementationLine,
  type InfrastructureLine,
  monthsOf,
  type StaffLine,
} from '@/projects/model/estimates'

const GROUPS = ['recursos_humanos', 'infraestructura', 'implementacion'] as const
export type Group = (typeof GROUPS)[number]

/** What can be changed, as the server keeps it. */
export type EstimateFields = {
  nombre: string
  descripcion: string
  moneda: string
  meses_proyeccion: number
  recursos_humanos: StaffLine[]
  infraestructura: InfrastructureLine[]
  implementacion: ImplementationLine[]
}

/** Lines know each other by a key that only the page has. */
type Keyed<Line> = Line & { _id: string }
export type OpenEstimate = Omit<EstimateFields, Group> & {
  recursos_humanos: Keyed<StaffLine>[]
  infraestructura: Keyed<InfrastructureLine>[]
  implementacion: Keyed<ImplementationLine>[]
}
export type SetEstimate = (edit: (now: OpenEstimate) => OpenEstimate) => void
export type RowKeys = Record<Group, string[]>

/**
 * The time in base 36, then five random characters. A random fraction can be short in base 36, so
 * it is padded: 0.5 is written 0.i there and gives "i0000".
 */
export const newRowKey = () => Date.now().toString(36) + Math.random().toString(36).slice(2, 7).padEnd(5, '0')

export const estimateFields = (estimate: CostEstimate): EstimateFields => ({
  nombre: estimate.nombre,
  descripcion: estimate.descripcion ?? '',
  moneda: estimate.moneda,
  meses_proyeccion: monthsOf(estimate.meses_proyeccion),
  recursos_humanos: estimate.recursos_humanos ?? [],
  infraestructura: estimate.infraestructura ?? [],
  implementacion: estimate.implementacion ?? [],
})

/**
 * Runs `of` once for each group. The cast is needed because Object.fromEntries forgets the names
 * of its keys.
 */
const ofGroups = <Value>(of: (group: Group) => Value) =>
  Object.fromEntries(GROUPS.map(group => [group, of(group)])) as Record<Group, Value>

export const newKeys = (fields: EstimateFields): RowKeys =>
  ofGroups(group => fields[group].map(() => newRowKey()))

/** A colleague may have added lines meanwhile: those are known by their place. */
export const withKeys = (fields: EstimateFields, keys: RowKeys) =>
  ({
    ...fields,
    ...ofGroups(group =>
      fields[group].map((line, place) => ({ ...line, _id: keys[group][place] ?? `${group} ${place}` })),
    ),
  }) as OpenEstimate

/**
 * Destructuring leaves `_id` out of a new object, so the lines of the open estimate stay as they
 * are.
 */
export const withoutKeys = (open: OpenEstimate) =>
  ({ ...open, ...ofGroups(group => open[group].map(({ _id, ...line }) => line)) }) as EstimateFields
export const keysOf = (open: OpenEstimate): RowKeys => ofGroups(group => open[group].map(({ _id }) => _id))
