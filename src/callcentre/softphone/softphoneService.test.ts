/*
 * Runs SoftphoneService against a scripted call centre, so no SIP library, socket or microphone
 * takes part. Tests push events in through the fake's lines and sessions, as a real kit would,
 * then read the outcome from `getState()` and from what the fake recorded. `centre` and `phone`
 * are shared but made anew before each test. Time is faked as well: retries and call durations
 * move on when a test advances the clock, and an advance by 0 lets pending promises finish.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { fakeCallCentre, fakeSession } from '@/callcentre/softphone/fakeSipKit'
import { SoftphoneService } from '@/callcentre/softphone/softphoneService'
import { holdOtherCalls } from '@/lib/device/otherCalls'

const ACCOUNT = { extension: 201, server: 'pbx.cl/ws', realm: 'pbx.cl', password: 'secret' }

let centre: ReturnType<typeof fakeCallCentre>
let phone: SoftphoneService

beforeEach(() => {
  // Has to come before the service is made and connected, so that its timers land on the fake
  // clock.
  vi.useFakeTimers()
  vi.stubGlobal('MediaStream', class {})
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  centre = fakeCallCentre()
  // The kit comes through a promise, so even a call centre that answers at once is reached a few
  // microtasks later.
  phone = new SoftphoneService(async () => centre.kit)
})
afterEach(() => {
  // Ends a call that a test left open while the fake clock still stands; after `useRealTimers` its
  // timers would belong to a clock that is gone.
  phone.hangup()
  vi.useRealTimers()
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

/**
 * Changing the property fires nothing by itself, so the event is sent by hand. `restoreAllMocks`
 * brings the real getter back.
 */
const hide = (hidden: boolean) => {
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(hidden)
  document.dispatchEvent(new Event('visibilitychange'))
}

// Each row spoils one field of a good account. The realm is a blank rather than an empty string,
// so blanks have to count as missing too.
it.each([
  [{ ...ACCOUNT, extension: '' }, 'Configuración incompleta: falta extensión o servidor WSS'],
  [{ ...ACCOUNT, server: '' }, 'Configuración incompleta: falta extensión o servidor WSS'],
  [
    { ...ACCOUNT, password: '' },
    'Falta la contraseña SIP. Configúrela desde la administración de extensiones.',
  ],
  [{ ...ACCOUNT, realm: ' ' }, 'URI SIP inválida: extensión o dominio vacíos.'],
])('says what an account lacks instead of trying it: %o', async (account, error) => {
  await phone.connect(account)
  expect(phone.getState()).toMatchObject({ status: 'error', error })
  // No account got as far as the kit: the check comes before any connection.
  expect(centre.accounts).toEqual([])
})

it.each([
  ['pbx.cl/ws', 'wss://pbx.cl/ws'],
  ['wss://pbx.cl/ws', 'wss://pbx.cl/ws'],
  ['ws://localhost:5066', 'ws://localhost:5066'],
])('reaches %s at %s', async (server, address) => {
  await phone.connect({ ...ACCOUNT, server })
  expect(centre.accounts).toMatchObject([{ server: address, address: 'sip:201@pbx.cl', displayName: '201' }])
  expect(phone.isConnected()).toBe(true)
})

it('registers again only for another extension', async () => {
  await phone.connect(ACCOUNT)
  // 201 as a number and '201' as a string are the same extension, and a call without an account
  // keeps the present one. Neither opens a second line.
  await phone.connect({ ...ACCOUNT, extension: '201' })
  await phone.connect()
  expect(centre.lines).toHaveLength(1)
  await phone.connect({ ...ACCOUNT, extension: '202' })
  expect(centre.lines[0]!.stop).toHaveBeenCalled()
  // The replaced line still speaks up. Its news must not touch the state of the line that took
  // over.
  centre.lines[0]!.events.registration('unregistered')
  expect(phone.isConnected()).toBe(true)
})

// Counted from the loss, the tries fall at 5, 15, 35 and 95 seconds. The second round would start
// with a longer wait if a registration didn't reset the delays.
it('tries again after 5, 10 and 20 seconds, then every minute, and afresh after each registration', async () => {
  await phone.connect(ACCOUNT)
  for (const _ of ['first outage', 'second outage']) {
    centre.reach = async () => Promise.reject(new Error('unreachable'))
    // The fake notes an account even when the connection then fails, so from here the length
    // counts the tries of this outage.
    centre.accounts.length = 0
    centre.lines.at(-1)!.events.connectionLost()
    expect(phone.getState().status).toBe('disconnected')
    for (const [index, delay] of [5_000, 10_000, 20_000].entries()) {
      // One millisecond short of the delay there must be no new try yet; the next millisecond
      // brings it.
      await vi.advanceTimersByTimeAsync(delay - 1)
      expect(centre.accounts).toHaveLength(index)
      await vi.advanceTimersByTimeAsync(1)
      expect(centre.accounts).toHaveLength(index + 1)
    }
    // The message speaks of exhausted retries, yet the slower tries go on: a minute later the
    // phone is registered again.
    expect(phone.getState().error).toMatch(/Se agotaron los 3 reintentos/)
    centre.reach = async () => undefined
    await vi.advanceTimersByTimeAsync(60_000)
    expect(phone.getState()).toMatchObject({ status: 'registered', error: null })
  }
})

it.each([
  ['unauthorized', /^Error de autenticación SIP \(401\)/],
  ['unregistered', /^Fallo en el registro SIP/],
] as const)('does not repeat a registration that came back %s', async (result, error) => {
  centre.onRegister = events => events.registration(result)
  await phone.connect(ACCOUNT)
  expect(phone.getState()).toMatchObject({ status: 'error', error: expect.stringMatching(error) })
  centre.lines[0]!.events.connectionLost()
  // Even a connection lost afterwards schedules no retry: the same account would get the same
  // answer.
  expect(vi.getTimerCount()).toBe(0)
})

it('comes back by itself after a broken registration, and at once with the network, but never after a goodbye', async () => {
  await phone.connect(ACCOUNT)
  centre.lines[0]!.events.registration('unavailable')
  expect(phone.getState().status).toBe('disconnected')
  await vi.advanceTimersByTimeAsync(5_000)
  expect(phone.getState().status).toBe('registered')

  // The page is hidden here, so the return of the network has to be enough without anybody looking
  // at it.
  hide(true)
  centre.lines[1]!.events.connectionLost()
  window.dispatchEvent(new Event('online'))
  // No time passes, so it's the `online` event that brought the phone back and not the 5 second
  // retry.
  await vi.advanceTimersByTimeAsync(0)
  expect(phone.getState().status).toBe('registered')

  await phone.signOff()
  centre.lines[2]!.events.connectionLost()
  expect(vi.getTimerCount()).toBe(0)
  await phone.connect()
  // After `signOff` there is no account left to fall back on: `connect()` without one ends in an
  // error, and the count of lines stays at 3.
  expect([phone.getState().status, centre.lines.length]).toEqual(['error', 3])
})

it('keeps a call whose connection is cut, and finds the way back to it', async () => {
  const session = await callSomeone()
  session.established()
  const [line] = centre.lines
  // `true` is `isKept`: the call outlives its connection, so the service has to use `resume` on
  // this line instead of opening another.
  line!.events.connectionLost(true)
  // Fails once, for the automatic try after 5 seconds. The `connect` below then finds a `resume`
  // that works.
  line!.resume.mockRejectedValueOnce(new Error('unreachable'))
  await vi.advanceTimersByTimeAsync(5_000)
  expect(phone.getState()).toMatchObject({ status: 'disconnected', callStatus: 'active' })
  await phone.connect(ACCOUNT)
  expect(phone.getState()).toMatchObject({ status: 'registered', callStatus: 'active' })
  expect(centre.lines).toHaveLength(1)
})

it.each(['unavailable', 'unregistered'] as const)(
  'keeps a call whose registration comes back %s',
  async result => {
    const session = await callSomeone()
    session.established()
    const [line] = centre.lines
    line!.events.registration(result)
    await phone.connect(ACCOUNT)
    expect(phone.getState()).toMatchObject({ status: 'registered', callStatus: 'active' })
    expect(line!.stop).not.toHaveBeenCalled()

    // Its agent may use it no longer, but there is somebody on the line.
    phone.signOffAfterCall()
    // The sign-off waits for the call: still registered now, disconnected as soon as the session
    // ends.
    expect(phone.getState()).toMatchObject({ status: 'registered', callStatus: 'active' })
    session.ended()
    expect(phone.getState()).toMatchObject({ status: 'disconnected', callStatus: 'idle' })
  },
)

it('is busy while another call of this window has the microphone', async () => {
  await phone.connect(ACCOUNT)
  const release = holdOtherCalls()
  const caller = fakeSession()
  centre.lines[0]!.events.incoming(caller)
  // `true` is `isBusy`, which the real kit turns into status 486 instead of 603.
  expect(caller.end).toHaveBeenCalledWith(true)
  release()
  centre.lines[0]!.events.incoming(fakeSession())
  expect(phone.getState().callStatus).toBe('ringing')
})

it('drops a connection that comes too late', async () => {
  let arrive = (_?: unknown) => {}
  // Keeps the resolver, so that the test decides when the connection stands.
  centre.reach = () => new Promise(resolve => (arrive = resolve))
  const slow = phone.connect(ACCOUNT)
  // Lets `connect` get as far as waiting for `reach`; before that, `arrive` is still the empty
  // function.
  await vi.advanceTimersByTimeAsync(0)
  await phone.disconnect()
  arrive()
  await slow
  expect(centre.lines[0]!.stop).toHaveBeenCalled()
  expect(phone.getState().status).toBe('disconnected')
})

/**
 * Leaves the call unanswered; a test that needs a conversation calls `established()` on the
 * returned session.
 */
async function callSomeone() {
  await phone.connect(ACCOUNT)
  await phone.call('202')
  return centre.sessions.at(-1)!
}

it('counts a call from its answer, and holds, mutes and ends it', async () => {
  const session = await callSomeone()
  await vi.advanceTimersByTimeAsync(4_000)
  expect(phone.getState()).toMatchObject({ callStatus: 'calling', callDuration: 0 })
  session.established()
  await vi.advanceTimersByTimeAsync(2_000)
  // Takes the microphone for another call and gives it back at once. The phone's call goes on hold
  // and stays there until `toggleHold`.
  holdOtherCalls()()
  await vi.advanceTimersByTimeAsync(0)
  phone.toggleMute()
  // The 4 seconds of ringing don't count, only the 2 after the answer.
  expect(phone.getState()).toMatchObject({ callStatus: 'held', callDuration: 2, isHeld: true, isMuted: true })
  await phone.toggleHold()
  expect(phone.getState().callStatus).toBe('active')
  phone.hangup()
  expect(session.end).toHaveBeenCalled()
  expect(phone.getState()).toMatchObject({
    callStatus: 'idle',
    callInfo: null,
    callDuration: 0,
    isMuted: false,
  })
  // The clock that counts the duration has to stop with the call.
  expect(vi.getTimerCount()).toBe(0)
})

it('keeps to one call: a second caller finds it busy, and an old call has no say in a new one', async () => {
  const old = await callSomeone()
  const second = fakeSession({ remoteUser: '203' })
  centre.lines[0]!.events.incoming(second)
  await phone.call('204')
  expect(second.end).toHaveBeenCalled()
  // One session in the centre shows that the call to 204 was never placed, and 202 is still the
  // one on screen.
  expect([centre.sessions.length, phone.getState().callInfo?.remoteId]).toEqual([1, '202'])

  phone.hangup()
  const next = fakeSession({ remoteName: 'Rosa' })
  centre.lines[0]!.events.incoming(next)
  // The end of the former call arrives while the next one rings, and must not clear it.
  old.ended()
  expect(phone.getState()).toMatchObject({
    callStatus: 'ringing',
    callInfo: { direction: 'incoming', remoteId: 'Desconocido', remoteName: 'Rosa' },
  })
  await phone.answer()
  expect(next.accept).toHaveBeenCalled()
  next.established()
  const party = { remoteUser: '205', remoteName: 'Ana' }
  old.identified({ ...party, remoteName: 'Luis' })
  next.identified(party)
  expect(phone.getState().callInfo).toMatchObject({ remoteId: '205', remoteName: 'Ana' })
})

it('says why a call failed', async () => {
  await phone.connect(ACCOUNT)
  // An address that can't exist costs the call but not the registration.
  await phone.call('not a number')
  expect(phone.getState()).toMatchObject({
    status: 'registered',
    callStatus: 'idle',
    error: 'Número inválido',
  })
  await phone.call('202')
  // The browser's technical wording is exchanged for a message that an agent can read.
  centre.sessions[0]!.ended(new Error('Called with SDP without DTLS fingerprint'))
  expect(phone.getState()).toMatchObject({
    callStatus: 'idle',
    error: expect.stringMatching(/^WebRTC no está habilitado/),
  })
})

it('lets go of a call only once its transfer is accepted', async () => {
  const session = await callSomeone()
  session.established()
  await phone.transfer('nobody there')
  expect(phone.getState()).toMatchObject({ callStatus: 'active', error: 'Destino inválido' })
  // Refuses the first transfer alone; the second goes to the same place and is accepted.
  session.refer.mockRejectedValueOnce(new Error('refused'))
  await phone.transfer('203')
  expect(phone.getState()).toMatchObject({ callStatus: 'active', error: 'refused' })
  await phone.transfer('203')
  expect(session.refer).toHaveBeenLastCalledWith('sip:203@pbx.cl')
  expect(phone.getState().callStatus).toBe('idle')
  // Once the transfer is accepted, this side hangs up its own leg.
  expect(session.end).toHaveBeenCalled()
})

it('asks before the page closes on a call', async () => {
  // `dispatchEvent` gives false when a listener prevented the default, so `leave()` is true when
  // the page would ask. Without `cancelable`, preventing would have no effect.
  const leave = () => !window.dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(leave()).toBe(false)
  await callSomeone()
  expect(leave()).toBe(true)
  phone.hangup()
  expect(leave()).toBe(false)
})
