import type { RequestPayload } from '@inertiajs/core'
import { useEffect } from 'react'
import { isConfidential } from '@/offline/queue/confidential'
import { isSensitive } from '@/offline/queue/sensitive'

export const WRITE_KEY = 'Idempotency-Key'

type Write = { url: string; data: RequestPayload; headers?: Record<string, unknown> }

const forbidden = new Set<unknown>()

/** For the key of a write whose answer somebody has to see, such as a new password. */
export const forbidWaiting = (key: string): void => void forbidden.add(key)

/** Whether a write of the page on screen may lie on this device until it can go out. Ask before it is sent. */
export const mayWait = ({ url, data, headers }: Write): boolean =>
  !isConfidential() && !isSensitive(url, data) && !forbidden.has(headers?.[WRITE_KEY])

let screens = 0

/** For a screen on which no change can wait for the connection: nobody is promised there that it does. */
export function useNeverWaits(): void {
  useEffect(() => {
    screens++
    return () => void screens--
  }, [])
}

export const neverWaitsHere = (): boolean => screens > 0
