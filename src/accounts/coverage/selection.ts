type CoveredCommune = { id: number; nombre: string }
export type CoverageRegion = {
  id: number
  numero_romano?: string | null
  nombre: string
  comunas: CoveredCommune[]
}

/** The ids of chosen communes, in the order in which they were chosen. */
type Selection = readonly number[]

const idsOf = ({ comunas }: CoverageRegion) => comunas.map(({ id }) => id)

export const allCommunes = (regions: CoverageRegion[]): number[] => regions.flatMap(idsOf)

export const chosenIn = (region: CoverageRegion, selection: Selection): number =>
  idsOf(region).filter(id => selection.includes(id)).length

export const isWhole = (region: CoverageRegion, selection: Selection): boolean =>
  region.comunas.length > 0 && chosenIn(region, selection) === region.comunas.length

/** Completes a region, or clears a complete one. */
export function toggleRegion(region: CoverageRegion, selection: Selection): number[] {
  const ids = idsOf(region)
  if (isWhole(region, selection)) return selection.filter(id => !ids.includes(id))
  return [...selection, ...ids.filter(id => !selection.includes(id))]
}

export const toggleCommune = (id: number, selection: Selection): number[] =>
  selection.includes(id) ? selection.filter(other => other !== id) : [...selection, id]

export const holds = (text: string, search: string): boolean =>
  text.toLowerCase().includes(search.toLowerCase())

/** The regions whose name, or a commune's name, holds the text. */
export const matchingRegions = (regions: CoverageRegion[], search: string): CoverageRegion[] =>
  regions.filter(({ nombre, comunas }) => [nombre, ...comunas.map(c => c.nombre)].some(n => holds(n, search)))
