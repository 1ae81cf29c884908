/*
 * Puts together the live view of the company at hand from two sources: the stored extensions and
 * queues of the call centre, and the telephones and calls that the exchange holds now.
 */
import type { CentralRealtimeSnapshot, LiveAgent } from '@/callcentre/model/live'
import { currentTenant } from '../../core/context'
import { runningCalls } from '../exchange/calls'
import { telephonesOf } from '../exchange/directory'
import { extensions, queues } from '../records'

/** The call centre at this moment: the telephones that are registered here, and those of which it only tells. */
export function snapshot(): CentralRealtimeSnapshot {
  const company = currentTenant()
  const running = runningCalls(company)
  const present = new Map<string, LiveAgent>()
  // Goes in first, so that a telephone registered here replaces the stored state of the same
  // extension below.
  for (const { fullname, internal, status } of extensions.where(({ status }) => status !== 'offline'))
    present.set(internal, { name: fullname, extension: internal, status })
  for (const { extension = '', name } of telephonesOf(company)) {
    // A call between two extensions makes both of them busy, though it counts as one running call.
    const isBusy = running.some(({ src, dst }) => src === extension || dst === extension)
    present.set(extension, { name, extension, status: isBusy ? 'busy' : 'online' })
  }
  const agents = [...present.values()].sort((a, b) => a.extension.localeCompare(b.extension))
  const shown = queues.where({ active: true })
  // A queue without a figure counts as 0: waiting 2, null and 3 gives 5.
  const sum = (field: 'waiting' | 'active_calls') =>
    shown.reduce((total, queue) => total + (queue[field] ?? 0), 0)
  return {
    agents_online: agents.filter(({ status }) => status === 'online').length,
    agents_paused: agents.filter(({ status }) => status === 'paused').length,
    active_calls: sum('active_calls') + running.length,
    waiting_calls: sum('waiting'),
    agents,
    queues: shown.map(({ name, members_count, waiting, active_calls }) => ({
      name,
      members_count,
      waiting,
      active: active_calls,
    })),
  }
}
