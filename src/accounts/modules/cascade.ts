import type { TenantModule } from '@/accounts/model/modules'

type Module = Pick<TenantModule, 'id' | 'modulo_slug' | 'modulo_padre_id'>

export const isMainModule = ({ modulo_slug, modulo_padre_id }: Module) =>
  modulo_padre_id === null && !modulo_slug.includes('.')

/** Also the deeper levels: their keys begin with the main module's. */
export const isWithin = (main: Module, { modulo_slug, modulo_padre_id }: Module) =>
  modulo_padre_id === main.id || modulo_slug.startsWith(`${main.modulo_slug}.`)

/** A sub-module's parent, by its id or else by the first part of the key. */
function parentOf(modules: readonly Module[], { modulo_padre_id, modulo_slug }: Module): Module | undefined {
  const [key] = modulo_slug.split('.')
  return (
    modules.find(({ id }) => id === modulo_padre_id) ??
    modules.find(other => other.modulo_slug === key && other.modulo_slug !== modulo_slug)
  )
}

/**
 * The switches that turn when one does, each with its new state. A main module takes all that lies within it
 * along; a sub-module that goes on needs its parent, and one that goes off leaves it alone.
 */
export function cascade(modules: readonly Module[], turned: Module, active: boolean): Map<number, boolean> {
  const changes = new Map([[turned.id, active]])
  if (isMainModule(turned)) {
    for (const module of modules) if (isWithin(turned, module)) changes.set(module.id, active)
    return changes
  }
  const parent = active ? parentOf(modules, turned) : undefined
  if (parent) changes.set(parent.id, true)
  return changes
}
