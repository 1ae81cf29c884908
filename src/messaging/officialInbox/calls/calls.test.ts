/*
 * Drives WhatsAppCall through its races and timeouts, with the server requests replaced by fakes
 * and the clock moved by hand. The tests decide when the answer to startCall arrives, so reports
 * can be slipped in before it. What counts is the view, the ringtone and the calls to endCall.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { partyOf } from '@/messaging/calls/callView'
import type { InboxCall } from '@/messaging/model/inboxCall'
import { endCall, type StartedCall, startCall } from '@/messaging/officialInbox/calls/callRequests'
import { WhatsAppCall } from '@/messaging/officialInbox/calls/whatsAppCall'

// Vitest hoists this above the imports, so the store under test gets the fakes as well.
vi.mock('@/messaging/officialInbox/calls/callRequests', () => ({ startCall: vi.fn(), endCall: vi.fn() }))

const PHONE = '56981234410'
/**
 * Set anew by each startCall; calling it settles the request that is pending.
 */
let answer: (started: StartedCall) => void
let call: WhatsAppCall
const report = (status: InboxCall['status'], more: Partial<InboxCall> = {}) =>
  call.hear({ call_id: 'a', direction: 'outbound', status, to: PHONE, ...more })
const estado = () => call.getView().estado
const isRinging = () => Boolean(globalThis.__whatsappCallRingtone)

beforeEach(() => {
  // The fake clock covers Date too, which the call's duration is measured by.
  vi.useFakeTimers()
  vi.stubGlobal(
    'Audio',
    class {
      play = () => Promise.resolve()
      pause = () => undefined
    },
  )
  vi.mocked(endCall).mockClear()
  vi.mocked(startCall).mockReset()
  vi.mocked(startCall).mockImplementation(() => new Promise(resolve => (answer = resolve)))
  call = new WhatsAppCall()
})
afterEach(() => {
  // Runs while the clock is still fake, so that the timers it clears are the ones that were set.
  call.resetear()
  vi.useRealTimers()
})

/**
 * iniciarLlamada runs up to its request at once, so answer is already set when meanwhile runs, and
 * whatever that reports comes before the call has its id.
 */
async function place(started: StartedCall = { call_id: 'a' }, meanwhile: () => void = () => {}) {
  const placed = call.iniciarLlamada(PHONE, 1, { nombre: 'Rosa' })
  meanwhile()
  answer(started)
  await placed
}

it('does not ring for a number that was busy before the answer came', async () => {
  await place({ call_id: 'a' }, () => report('busy'))
  expect(call.getView()).toMatchObject({ estado: 'failed', error: 'El número está ocupado' })
  expect(isRinging()).toBe(false)
  // As long as a failed call stays on screen.
  vi.advanceTimersByTime(4000)
  expect(estado()).toBe('idle')
})

it('leaves a call alone that was answered early, whatever comes late', async () => {
  await place({ call_id: 'a' }, () => report('connected'))
  // Were this to bring back the ringing state, its limit of 60 seconds would end the call within
  // the 75 that follow.
  report('ringing')
  vi.advanceTimersByTime(75_000)
  expect(call.getView()).toMatchObject({ estado: 'connected', duracion: 75 })
  expect(endCall).not.toHaveBeenCalled()
  // The server's 74 seconds replace the 75 counted here.
  report('ended', { duration_seconds: 74 })
  report('connected')
  expect(call.getView()).toMatchObject({
    estado: 'ended',
    duracion: 74,
    llamadaActiva: { contactName: 'Rosa' },
  })
})

it('ends on the server what was hung up before it began, and what nobody answers', async () => {
  // Without an id there is nothing to end yet: the start is marked as hung up, and endCall follows
  // when the answer brings the id.
  await place({ call_id: 'a' }, call.finalizarLlamada)
  expect(endCall).toHaveBeenCalledExactlyOnceWith('a')
  expect([estado(), isRinging()]).toEqual(['idle', false])

  await place({ call_id: 'b' })
  expect(isRinging()).toBe(true)
  vi.advanceTimersByTime(60_000)
  expect(endCall).toHaveBeenLastCalledWith('b')
  expect([estado(), isRinging()]).toEqual(['ended', false])
})

it('goes on with the same call after a lost answer', async () => {
  await place({ error: 'Error de conexión al iniciar la llamada', isLost: true })
  // Lets the failure leave the screen, since a new call needs the idle state. The lost start and
  // its key outlast that reset.
  vi.advanceTimersByTime(4000)
  await place()
  const [first, second] = vi.mocked(startCall).mock.calls.map(([, key]) => key)
  expect(second).toBe(first)
  call.finalizarLlamada()
  // An ended call stays for three seconds. The next one must get a new key, as the lost start was
  // used up by the second.
  vi.advanceTimersByTime(3000)
  await place({ call_id: 'b' })
  expect(vi.mocked(startCall).mock.calls[2]![1]).not.toBe(first)
})

it('rings once for whoever calls, and sends nothing when it gives up', () => {
  const incoming = { direction: 'inbound', from: PHONE, to: '56220000000' } as const
  // Only ringing or calling makes an unknown incoming call new, so this end is passed over.
  report('ended', incoming)
  expect(estado()).toBe('idle')
  report('ringing', incoming)
  expect(partyOf(call.getView().llamadaActiva!)).toMatchObject({ name: PHONE, number: '', initials: '' })
  // Giving up on an incoming call only resets it here; its id is remembered as past, which keeps
  // the second report from ringing again.
  vi.advanceTimersByTime(60_000)
  report('ringing', incoming)
  expect([estado(), isRinging()]).toEqual(['idle', false])
  expect(endCall).not.toHaveBeenCalled()
})

// Two names give their first letters and a third is ignored, a single name gives its first two,
// and a bare number gives none.
it.each([
  ['Rosa Henríquez Soto', 'RH'],
  [' Rosa ', 'RO'],
  [`+${PHONE}`, ''],
])('shows %s as “%s”', (contactName, initials) => {
  const shown = { direction: 'outbound', status: 'ringing', to: PHONE, contactAvatar: null } as const
  expect(partyOf({ ...shown, contactName }).initials).toBe(initials)
})
