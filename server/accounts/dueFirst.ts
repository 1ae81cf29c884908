import { currentVisit } from '../core/context'
import { Refusal } from '../core/refusals'

/**
 * What a gate shows for as long as something has to be done first. A write that comes meanwhile isn't forbidden: the
 * device keeps it and sends it again later, as it does while a server is being looked after.
 */
export function dueFirst<Reply>(reply: Reply, why: string): Reply {
  if (currentVisit().method === 'GET') return reply
  throw new Refusal(503, why)
}
