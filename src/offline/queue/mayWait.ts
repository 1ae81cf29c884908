import type { RequestPayload } from '@inertiajs/core'
import { isConfidential } from '@/offline/queue/confidential'
import { isSensitive } from '@/offline/queue/sensitive'

export const WRITE_KEY = 'Idempotency-Key'

type Write = { url: string; data: RequestPayload; headers?: Record<string, unknown> }

const neverQueued = new Set<unknown>()

/** For the key of a write whose answer somebody has to see, such as a new password. */
export const neverQueue = (key: string): void => void neverQueued.add(key)

/** Whether a write of the page on screen may lie on this device until it can go out. Ask before it is sent. */
export const mayWait = ({ url, data, headers }: Write): boolean =>
  !isConfidential() && !isSensitive(url, data) && !neverQueued.has(headers?.[WRITE_KEY])
