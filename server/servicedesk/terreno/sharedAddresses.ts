import type { Visit } from '../../core/context'
import { forbidden, notFound } from '../../core/refusals'
import { get } from '../../core/routes'
import { permissionsOf } from '../../core/staff'

type Pages = {
  permission: string
  index: (visit: Visit) => unknown
  /** The record's id is the parameter `ticket`. */
  show: (visit: Visit) => unknown
}

const families = new Map<'incidents' | 'tasks', Pages>()

/**
 * Incidents in the field and field tasks have their lists and pages at the same addresses, and their ids overlap. Links
 * and filters of the tasks' pages carry `tareas=1`: `route('qpl.terreno.tickets.show', { ticket: 7, tareas: 1 })`.
 */
export const answerTickets = (family: 'incidents' | 'tasks', pages: Pages) => void families.set(family, pages)

const answer = (screen: 'index' | 'show') => (visit: Visit) => {
  const pages = families.get(visit.query.tareas === '1' ? 'tasks' : 'incidents')
  if (!pages) throw notFound()
  if (!permissionsOf(visit.user).includes(pages.permission)) throw forbidden()
  return pages[screen](visit)
}

export default [
  get('qpl.terreno.tickets.index', answer('index')),
  get('qpl.terreno.tickets.show', answer('show')),
]
