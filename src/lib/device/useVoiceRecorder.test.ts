/*
 * Drives the voice recorder hook with a fake microphone, audio context and recorder. The fakes are
 * installed as globals before each test, and one shared track tells by its `stop` calls whether
 * the microphone was turned off. Tests of timing hold back a promise or move a fake clock, to act
 * while the microphone is still opening.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { useVoiceRecorder } from '@/lib/device/useVoiceRecorder'

/** Delivers one piece and stops when told. What real recorders do is for the browser tests. */
class FakeRecorder extends EventTarget {
  /**
   * Accepting only ogg settles the format, hence the `nota.ogg` expected below.
   */
  static isTypeSupported = (type: string) => type.startsWith('audio/ogg')
  state = 'inactive'
  start() {
    this.state = 'recording'
  }
  /**
   * The data must come before the stop event, since the recording is complete once that event
   * fires. The piece `voz` has 3 bytes, the size the note is checked for.
   */
  stop() {
    this.state = 'inactive'
    this.dispatchEvent(Object.assign(new Event('dataavailable'), { data: new Blob(['voz']) }))
    this.dispatchEvent(new Event('stop'))
  }
}

const track = Object.assign(new EventTarget(), { stop: vi.fn() })
const stream = { getTracks: () => [track] }
const getUserMedia = vi.fn()

class FakeAudio {
  createMediaStreamDestination = () => ({ stream })
  createMediaStreamSource = () => ({ connect: () => {} })
  resume = async () => {}
  close = async () => {}
}

beforeEach(() => {
  track.stop.mockReset()
  getUserMedia.mockReset().mockResolvedValue(stream)
  vi.stubGlobal('AudioContext', FakeAudio)
  vi.stubGlobal('MediaRecorder', FakeRecorder)
  vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } })
})
afterEach(() => vi.unstubAllGlobals())

it('keeps a note until it is discarded, also when the device takes the microphone away', async () => {
  const { result } = renderHook(() => useVoiceRecorder({ fileName: extension => `nota.${extension}` }))
  await act(async () => expect(await result.current.start()).toBe('recording'))
  // The ending track stands for a device that takes the microphone away. Nobody calls `stop` here,
  // yet the note must be kept.
  await act(async () => track.dispatchEvent(new Event('ended')))
  expect(result.current).toMatchObject({ state: 'idle', note: { name: 'nota.ogg', size: 3 } })
  expect(track.stop).toHaveBeenCalled()
  act(() => result.current.discard())
  expect(result.current.note).toBeNull()
})

it('turns off a microphone that opens after its person gave up, or left', async () => {
  for (const leave of ['discard', 'unmount']) {
    let open: (media: typeof stream) => void = () => {}
    // Hands the promise's resolver to `open`, so the microphone opens only after the person has
    // discarded or left.
    getUserMedia.mockReturnValueOnce(new Promise(resolve => (open = resolve)))
    const { result, unmount } = renderHook(() => useVoiceRecorder())
    act(() => void result.current.start())
    act(() => (leave === 'discard' ? result.current.discard() : unmount()))
    // Clears earlier calls, so that only a stop after the late opening counts.
    track.stop.mockReset()
    await act(async () => open(stream))
    await vi.waitFor(() => expect(track.stop).toHaveBeenCalled())
    // Discarding sets the state back to idle. After unmounting nothing renders any more, so the
    // last result still says `opening`.
    expect(result.current.state).toBe(leave === 'discard' ? 'idle' : 'opening')
  }
})

it.each([
  ['NotAllowedError', 'denied'],
  ['NotFoundError', 'unavailable'],
])('tells a %s as %s', async (name, outcome) => {
  getUserMedia.mockRejectedValue(new DOMException('', name))
  const { result } = renderHook(() => useVoiceRecorder())
  await act(async () => expect(await result.current.start()).toBe(outcome))
  expect(result.current.state).toBe('idle')
})

it('records the microphone itself where nothing can be played, and keeps it on in a pause', async () => {
  vi.useFakeTimers()
  const onStream = vi.fn()
  // Has its own `getTracks` function, so it doesn't equal the audio context's `stream`, and the
  // check can tell which of the two reached the recorder.
  const microphone = { getTracks: () => [track] }
  getUserMedia.mockResolvedValue(microphone)
  vi.stubGlobal(
    'AudioContext',
    class extends FakeAudio {
      state = 'suspended'
      /**
       * An audio context that never resumes would hold up the start for good, so the second of
       * fake time below has to get past it.
       */
      override resume = () => new Promise<void>(() => undefined)
    },
  )
  vi.stubGlobal(
    'MediaRecorder',
    class extends FakeRecorder {
      constructor(stream: unknown) {
        super()
        onStream(stream)
      }
      pause() {}
      resume() {}
    },
  )
  const { result } = renderHook(() => useVoiceRecorder())
  await act(async () => {
    const started = result.current.start()
    await vi.advanceTimersByTimeAsync(1000)
    expect(await started).toBe('recording')
  })
  expect(onStream).toHaveBeenCalledWith(microphone)
  await act(() => result.current.pause())
  // The microphone is recorded directly here, and a stopped track can't be started again, so the
  // pause has to leave it running for `resume`.
  expect(track.stop).not.toHaveBeenCalled()
  await act(async () => expect(await result.current.resume()).toBe('recording'))
  vi.useRealTimers()
})
