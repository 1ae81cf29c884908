/*
 * Runs VentanaTimer against a faked clock, route and fetch, so that a test decides when time
 * passes and when a request is answered. The wrapper component feeds what the timer reports back
 * into its props, and hands out its setter so that a test can change the expiry from outside.
 * Requests collect in `asked`; enough time must pass for one to be made before a test can answer
 * it by its index.
 */
import { act, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { VentanaTimer } from '@/messaging/officialInbox/actions/VentanaTimer'
import type { WindowInfo } from '@/messaging/officialInbox/actions/ventana'

/**
 * Counts from the faked clock, so it has to be called inside a test: six hours from 12:00 gives
 * 18:00 UTC.
 */
const inHours = (hours: number) => new Date(Date.now() + hours * 3_600_000).toISOString()

/** Requests in the order in which they were made; each is answered when the test says so. */
let asked: ((info: WindowInfo | Error) => Promise<void>)[]
let setWindow: (info: WindowInfo) => void

beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2025-03-05T12:00:00Z') })
  asked = []
  vi.stubGlobal('route', () => '/ventana-info')
  vi.stubGlobal(
    'fetch',
    (_url: string, { signal }: RequestInit) =>
      new Promise<Response>((resolve, reject) => {
        // An aborted request rejects as it does with the real fetch. A promise settles once, so
        // answering it afterwards has no effect.
        signal?.addEventListener('abort', () => reject(signal.reason))
        asked.push(async info => {
          if (info instanceof Error) reject(info)
          else resolve(Response.json(info))
          // Lets the promises behind the answer run and React render before the test looks at the
          // page.
          await act(() => vi.advanceTimersByTimeAsync(10))
        })
      }),
  )
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

function Conversation({ start }: { start: WindowInfo }) {
  const [info, setInfo] = useState(start)
  setWindow = setInfo
  return (
    <VentanaTimer
      conversacionId={1}
      ventanaActiva={info.ventana_activa}
      ventanaExpira={info.ventana_expira}
      onVentanaUpdate={setInfo}
    />
  )
}

const pass = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms))

it('counts down, asks every minute, and lives through a lost answer', async () => {
  render(<Conversation start={{ ventana_activa: true, ventana_expira: inHours(6) }} />)
  expect(document.body).toHaveTextContent('Ventana activa · 6h 0m')
  // One second leaves 5 h 59 m 59 s, just under the six hours that count as active. The first
  // request has gone out by then as well.
  await pass(1000)
  expect(document.body).toHaveTextContent('Ventana por expirar · 5h 59m')
  await asked[0]!(new Error('lost'))
  expect(screen.getByText(/^Ventana por expirar/)).toBeVisible()
  // Polling counts from mounting, so the second request is made at 60 seconds, whatever became of
  // the first.
  await pass(60_000)
  await asked[1]!({ ventana_activa: false, ventana_expira: inHours(-1) })
  expect(screen.getByText('Ventana expirada')).toBeVisible()
})

it('shows at once what the page knows, and asks the server two seconds later', async () => {
  render(<Conversation start={{ ventana_activa: false, ventana_expira: inHours(-1) }} />)
  // The first request waits on a timeout without delay, so advancing by nothing is enough to send
  // it.
  await pass(0)
  const late = asked[0]!
  act(() => setWindow({ ventana_activa: true, ventana_expira: inHours(24) }))
  // What was asked before knows nothing of it.
  await late({ ventana_activa: false, ventana_expira: inHours(-1) })
  expect(screen.getByText(/^Ventana activa/)).toBeVisible()
  // The late answer moved the clock by 10 ms, far short of the two seconds after which the change
  // is confirmed.
  expect(asked).toHaveLength(1)
  await pass(2000)
  await asked[1]!({ ventana_activa: false, ventana_expira: inHours(-1) })
  expect(screen.getByText('Ventana expirada')).toBeVisible()
})
