import type { PermissionModule } from '@/accounts/model/roles'

export type Count = { active: number; total: number }

export function countOf(names: readonly string[], selected: ReadonlySet<string>): Count {
  return { active: names.filter(name => selected.has(name)).length, total: names.length }
}

export const isFull = ({ active, total }: Count) => active === total

/** The names of a category, or of all categories of a module. */
export const namesIn = (...categories: PermissionModule['categorias']): string[] =>
  categories.flatMap(({ permisos }) => permisos.map(({ name }) => name))
