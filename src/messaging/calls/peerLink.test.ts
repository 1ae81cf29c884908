import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { PeerLink } from '@/messaging/calls/peerLink'

let steps: string[]
let peer: FakePeer

/** Notes what is asked of it; a description called "broken" fails. */
class FakePeer {
  signalingState = 'stable'
  remoteDescription: object | null = null
  localDescription: { toJSON: () => object } | null = null
  onnegotiationneeded = () => undefined
  constructor() {
    peer = this
  }
  createDataChannel = () => ({})
  addTrack = () => undefined
  close = () => undefined
  createAnswer = async () => ({ sdp: 'answer' })
  setLocalDescription = async (description?: object) => {
    if (!description) this.signalingState = 'have-local-offer'
    this.localDescription = { toJSON: () => description ?? { sdp: 'offer' } }
  }
  setRemoteDescription = async (description: { sdp: string }) => {
    if (description.sdp === 'broken') throw new Error()
    this.remoteDescription = description
    steps.push(description.sdp)
  }
  addIceCandidate = async ({ candidate }: { candidate: string }) => {
    steps.push(candidate)
    if (candidate === 'b') throw new Error()
  }
}

const failed = vi.fn()
const link = (isCaller: boolean) =>
  new PeerLink({
    iceServers: [],
    media: { getTracks: () => [] } as unknown as MediaStream,
    isCaller,
    send: whisper => void steps.push(whisper),
    heard: () => undefined,
    changed: () => undefined,
    left: () => undefined,
    failed,
  })

beforeEach(() => {
  steps = []
  failed.mockClear()
  vi.stubGlobal('RTCPeerConnection', FakePeer)
})
afterEach(() => vi.unstubAllGlobals())

it('adds candidates that came early right after the description, in their order', async () => {
  const called = link(false)
  for (const candidate of ['a', 'b', 'c']) void called.reached({ candidate })
  await called.offered({ type: 'offer', sdp: 'theirs' })
  await called.reached({ candidate: 'd' })
  expect(steps).toEqual(['theirs', 'a', 'b', 'c', 'webrtc-answer', 'd'])
})

it('lets the caller have his way when both offer at once', async () => {
  for (const [isCaller, heard] of [
    [true, false],
    [false, true],
  ] as const) {
    const one = link(isCaller)
    peer.remoteDescription = {}
    peer.onnegotiationneeded()
    await vi.waitFor(() => expect(steps.at(-1)).toBe('webrtc-offer'))
    await one.offered({ type: 'offer', sdp: 'theirs' })
    expect(steps.includes('theirs')).toBe(heard)
  }
})

it('ends the call over an offer that nobody can use, but not over an answer', async () => {
  const one = link(false)
  await one.answered({ type: 'answer', sdp: 'broken' })
  await one.offered({ type: 'offer', sdp: 'broken' })
  expect(failed.mock.calls).toEqual([
    ['Error al procesar la respuesta', false],
    ['Error al negociar la conexión', true],
  ])
})
