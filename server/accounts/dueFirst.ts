import { currentVisit, wantsJson } from '../core/context'
import { Refusal } from '../core/refusals'

/**
 * What a gate shows for as long as something has to be done first. Whatever else comes meanwhile isn't forbidden: a
 * device keeps its writes and its copies, and asks again later, as it does while a server is being looked after.
 */
export function dueFirst<Reply>(reply: Reply, why: string): Reply {
  const visit = currentVisit()
  if (visit.method === 'GET' && !wantsJson(visit)) return reply
  throw new Refusal(503, why)
}
