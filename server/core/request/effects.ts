/*
 * Keeps a list in memory of what succeeded on the server: `noteEffect` adds each writing visit,
 * `recordedEffects` hands the list out. Until `recordEffects` has run, nothing is kept, and every
 * further call of it starts from an empty list.
 */
import { isSecretName } from '@/offline/queue/sensitive'
import { nowIso } from '../clock'
import type { Visit } from '../context'

type Effect = { method: string; path: string; body: unknown; user: number | null; at: string }

let effects: Effect[] | undefined

/** Tests ask what really happened on the server; nobody else pays for the record. */
export function recordEffects() {
  effects = []
}

export const recordedEffects = () => effects ?? []

export function noteEffect({ method, url, input, session }: Visit<unknown>) {
  if (method === 'GET' || 'socket_id' in input) return
  effects?.push({ method, path: url.pathname, body: readable(input), user: session.user, at: nowIso() })
}

function readable(value: unknown, name = ''): unknown {
  // Must come before the look at the type: a list under a secret name is masked whole, while its
  // parts are passed on without a name.
  if (isSecretName(name)) return '***'
  if (value instanceof File) return { name: value.name, type: value.type, size: value.size }
  if (Array.isArray(value)) return value.map(part => readable(part))
  if (typeof value !== 'object' || value === null) return value
  return Object.fromEntries(Object.entries(value).map(([key, part]) => [key, readable(part, key)]))
}
