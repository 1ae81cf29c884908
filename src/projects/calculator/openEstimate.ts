import type {
  CostEstimate,
  ImplementationLine,
  InfrastructureLine,
  StaffLine,
} from '@/projects/model/estimates'

/** Lines know each other by a key that only the page has. */
export type Keyed<Line> = Line & { _id: string }
export type OpenEstimate = Pick<
  CostEstimate,
  'id' | 'nombre' | 'descripcion' | 'moneda' | 'meses_proyeccion'
> & {
  recursos_humanos: Keyed<StaffLine>[]
  infraestructura: Keyed<InfrastructureLine>[]
  implementacion: Keyed<ImplementationLine>[]
}
export type SetEstimate = (edit: (now: OpenEstimate) => OpenEstimate) => void
export type Group = 'recursos_humanos' | 'infraestructura' | 'implementacion'

export const newRowKey = () => Date.now().toString(36) + Math.random().toString(36).slice(2, 7).padEnd(5, '0')

const keyed = <Line extends object>(lines: Line[] | null | undefined): Keyed<Line>[] =>
  (lines ?? []).map(line => ({ ...line, _id: newRowKey() }))

export const opened = (estimate: CostEstimate): OpenEstimate => ({
  id: estimate.id,
  nombre: estimate.nombre,
  descripcion: estimate.descripcion,
  moneda: estimate.moneda,
  meses_proyeccion: estimate.meses_proyeccion,
  recursos_humanos: keyed(estimate.recursos_humanos),
  infraestructura: keyed(estimate.infraestructura),
  implementacion: keyed(estimate.implementacion),
})

const bare = <Line extends { _id: string }>(lines: Line[]) => lines.map(({ _id, ...line }) => line)

/** As the server keeps it. */
export const sentEstimate = ({ id: _, ...estimate }: OpenEstimate) => ({
  ...estimate,
  recursos_humanos: bare(estimate.recursos_humanos),
  infraestructura: bare(estimate.infraestructura),
  implementacion: bare(estimate.implementacion),
})
