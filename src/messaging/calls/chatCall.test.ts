/*
 * Drives a `ChatCall` through whole calls with link, channel, requests, microphone and clock
 * replaced. The tests play the outside world: they whisper through `whispers`, grant the
 * microphone with `grant` and report link states with `peerStates`. What the call does in return
 * is gathered in `steps`, whose order matters as much as its content. Each test has a fresh call,
 * and hanging up after it also checks that other telephones may ring again.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { areOthersCalling } from '@/lib/device/otherCalls'
import type { Subscription } from '@/lib/realtime'
import { ChatCall } from '@/messaging/calls/chatCall'
import type { ChatCall as Ringing } from '@/messaging/model/chatCalls'

/** What happened on the way to the other side, in order. */
let steps: string[]
/**
 * Belongs to the newest link and is unset until a call has built one.
 */
let peerStates: (state: RTCPeerConnectionState) => void
// Vitest lifts this above the imports, so the factory itself must not touch `steps`; the class
// does so only when a link is built.
vi.mock('@/messaging/calls/peerLink', () => ({
  PeerLink: class {
    constructor({ changed }: { changed: typeof peerStates }) {
      steps.push('peer')
      peerStates = changed
    }
    offered = () => void steps.push('offered')
    reached = () => void steps.push('reached')
    end = () => undefined
  },
}))

/**
 * Shares the number 4 with Paula: only number and `tipo` together tell them apart.
 */
const me = { tipo: 'interno', id: 4 } as const
const paula = { tipo: 'portal', id: 4, nombre: 'Paula Reyes' } as const
const ringing = (id: number, more: Partial<Ringing> = {}): Ringing => ({
  id,
  conversacion_id: 1,
  tipo: 'audio',
  caller: paula,
  expira_at: new Date(Date.now() + 45_000).toISOString(),
  ...more,
})

/**
 * One handler for each event: a new call replaces those of the one before.
 */
let whispers: Record<string, (data: object) => void>
const channel = {
  // Returns the channel because `begin` chains its registrations.
  onWhisper: (event: string, hear: (data: object) => void) => {
    whispers[event] = hear
    return channel
  },
  whisper: (event: string) => void steps.push(event),
  ready: () => Promise.resolve(),
  leave: () => undefined,
} as unknown as Subscription

const stop = vi.fn()
/**
 * Has a single track, so each closing of the stream counts as one call of `stop`.
 */
const media = { getTracks: () => [{ stop }], getVideoTracks: () => [], getAudioTracks: () => [] }
/**
 * Overwritten by each request for media: only the latest can be granted.
 */
let grant: (stream: unknown) => void
const requests = {
  start: vi.fn(),
  answer: vi.fn(async (_: number, respuesta: string) => {
    steps.push(respuesta)
    return { data: { success: true as const } }
  }),
  cancel: vi.fn(async () => ({ data: { success: true as const } })),
  ringing: vi.fn(async (): Promise<Ringing | null> => null),
}
let call: ChatCall
const estado = () => call.getView().estado

beforeEach(() => {
  vi.useFakeTimers()
  vi.clearAllMocks()
  vi.stubGlobal(
    'Audio',
    class {
      play = () => Promise.resolve()
      pause = () => undefined
    },
  )
  vi.stubGlobal('navigator', {
    mediaDevices: { getUserMedia: vi.fn(() => new Promise(resolve => (grant = resolve))) },
  })
  steps = []
  whispers = {}
  // The caller is `me`, which confirms one's own call; anybody else would lead into `cross`.
  requests.start.mockResolvedValue({ data: { llamada: ringing(7, { caller: { ...me, nombre: 'Felipe' } }) } })
  call = new ChatCall({ me, requests, iceServers: [], join: () => channel })
})
afterEach(() => {
  call.stop()
  // The telephone would be busy for ever.
  expect(areOthersCalling()).toBe(false)
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

/**
 * Lets waiting promises go on without moving the clock.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
/**
 * `iniciarLlamada` asks for the microphone before its first wait, so `grant` is already there on
 * the next line.
 */
async function place() {
  void call.iniciarLlamada(1, 'audio')
  grant(media)
  await settle()
}

it('is ready for the offer before the caller learns of the acceptance', async () => {
  // A customer with one's own number is somebody else.
  call.suena(ringing(7))
  expect(call.getView()).toMatchObject({ estado: 'ringing', llamadaEntrante: { caller: paula } })
  // Comes before there is a link, so it has to be kept and handed over later.
  whispers['webrtc-ice']!({ candidate: {}, from: 4, from_tipo: 'portal' })
  void call.aceptarLlamada()
  grant(media)
  await settle()
  // `splice` runs first and takes 'reached' from second place. What remains shows that the link
  // stood before the server was told.
  expect([steps.splice(1, 1), steps, estado()]).toEqual([['reached'], ['peer', 'aceptada'], 'connecting'])
  // Right number, wrong kind: ignored, so a single 'offered' follows.
  whispers['webrtc-offer']!({ sdp: {}, from: 4, from_tipo: 'interno' })
  whispers['webrtc-offer']!({ sdp: {}, from: 4, from_tipo: 'portal' })
  expect(steps).toEqual(['peer', 'aceptada', 'offered'])
  peerStates('connected')
  // Goes beyond the 30 seconds allowed for connecting, whose timer must be cleared by now. The
  // last tick gives floor(75000 / 1000) = 75.
  await vi.advanceTimersByTimeAsync(75_000)
  expect(call.getView()).toMatchObject({ estado: 'connected', duracion: 75 })
  expect(areOthersCalling()).toBe(true)
  whispers['call-end']!({ from: 4, from_tipo: 'portal' })
  expect([estado(), stop.mock.calls.length]).toEqual(['idle', 1])
})

it('tells the caller why nothing came of it', async () => {
  for (const [motivo, text] of [
    ['rechazada', 'Llamada rechazada'],
    ['sin_respuesta', 'Sin respuesta'],
    ['sin_microfono', 'No se pudo acceder al micrófono.'],
  ] as const) {
    // Works again only if the failure before it has cleared the call.
    await place()
    call.terminada({ llamada_id: 7, conversacion_id: 1, motivo })
    expect(call.getView()).toMatchObject({ estado: 'idle', errorLlamada: text })
  }
})

it('ends what was hung up before it began', async () => {
  void call.iniciarLlamada(1, 'video')
  // The microphone is still being asked for: the late grant is closed and the server hears
  // nothing.
  call.finalizarLlamada()
  grant(media)
  await settle()
  expect([stop.mock.calls.length, requests.start.mock.calls.length]).toEqual([1, 0])

  let answer: (value: unknown) => void = () => undefined
  requests.start.mockReturnValueOnce(new Promise(resolve => (answer = resolve)))
  await place()
  // There is no id to cancel yet; `iniciarLlamada` cancels 9 once the answer brings it.
  call.finalizarLlamada()
  answer({ data: { llamada: ringing(9, { caller: { ...me, nombre: 'Felipe' } }) } })
  await settle()
  expect(requests.cancel).toHaveBeenCalledExactlyOnceWith(9)
})

it('connects two who call each other, and tells of a third who calls meanwhile', async () => {
  // The answer names Paula's call, so `cross` drops one's own and accepts 7 with the microphone
  // already granted.
  requests.start.mockResolvedValueOnce({ data: { llamada: ringing(7) } })
  void call.iniciarLlamada(1, 'audio')
  call.suena(ringing(7))
  expect(estado()).toBe('calling')
  grant(media)
  await settle()
  expect(steps).toEqual(['peer', 'aceptada'])
  peerStates('connected')

  // Answers the question that `end` asks after a call during which somebody else rang.
  requests.ringing.mockResolvedValueOnce(ringing(8, { conversacion_id: 2 }))
  call.suena(ringing(8, { conversacion_id: 2 }))
  expect(estado()).toBe('connected')
  call.finalizarLlamada()
  await settle()
  expect(estado()).toBe('ringing')
})

it('stops ringing when somebody else of the group took the call', () => {
  call.suena(ringing(7))
  // `por` plays no part for an incoming call: the matching id ends the ringing.
  call.aceptada({ llamada_id: 7, conversacion_id: 1, por: { tipo: 'interno', id: 9 } })
  expect(estado()).toBe('idle')
})
