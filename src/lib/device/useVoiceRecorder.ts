import { useEffect, useRef, useState } from 'react'
import { nameOf } from '@/lib/device/failure'
import { recordVoice, VOICE_FORMATS, type VoiceRecording } from '@/lib/device/recordVoice'
import { voiceFile } from '@/lib/device/voiceFile'

export type VoiceOptions = {
  /** The first that the browser can record; the last one in any case. */
  formats?: string[]
  /** `ogg` gives `audio_1741392000000.ogg`, unless this says otherwise. */
  fileName?: (extension: string) => string
  /** Hears each piece as it is recorded. */
  onSound?: (piece: Blob) => void
}

type VoiceState = 'idle' | 'opening' | 'recording' | 'paused'
/** Why nothing is recorded, for the screen's own words. */
type VoiceOutcome = 'recording' | 'denied' | 'unavailable'

/**
 * A voice note: `start`, `pause`, `resume`, then `stop` or `discard`. What was recorded stays in `note` until
 * `discard` is called once more, when the server has it: a failed send can be tried again. The microphone is on only
 * while the state is `recording`, and goes off with the screen.
 */
export function useVoiceRecorder({ formats = VOICE_FORMATS, fileName, onSound }: VoiceOptions = {}) {
  const [state, setState] = useState<VoiceState>('idle')
  const [seconds, setSeconds] = useState(0)
  const [note, setNote] = useState<File | null>(null)
  const recording = useRef<Promise<VoiceRecording> | null>(null)

  useEffect(() => {
    if (state !== 'recording') return
    const timer = setInterval(() => setSeconds(count => count + 1), 1000)
    return () => clearInterval(timer)
  }, [state])
  useEffect(() => () => void drop(recording.current), [])

  const forget = () => {
    recording.current = null
    setState('idle')
  }
  /** Waits for the microphone, which the person may refuse, and goes on if the recording is still wanted then. */
  const listen = async (opening: Promise<unknown>, otherwise: () => void): Promise<VoiceOutcome> => {
    const wanted = recording.current
    setState('opening')
    try {
      await opening
      if (recording.current === wanted) setState('recording')
      return 'recording'
    } catch (failure) {
      if (recording.current === wanted) otherwise()
      return nameOf(failure) === 'NotAllowedError' ? 'denied' : 'unavailable'
    }
  }
  const stop = async (): Promise<File | null> => {
    const running = recording.current
    if (!running) return note
    forget()
    const sound = await (await running).finish()
    if (sound.size === 0) return null
    const file = voiceFile(sound, fileName)
    setNote(file)
    return file
  }

  return {
    state,
    /** Of sound, without the pauses. */
    seconds,
    note,
    start: async (): Promise<VoiceOutcome> => {
      if (recording.current) return 'recording'
      setSeconds(0)
      setNote(null)
      recording.current = recordVoice(formats, () => void stop(), onSound)
      return listen(recording.current, forget)
    },
    pause: async () => {
      setState('paused')
      ;(await recording.current)?.pause()
    },
    resume: async (): Promise<VoiceOutcome> => {
      const running = await recording.current
      return running ? listen(running.resume(), () => setState('paused')) : 'unavailable'
    },
    stop,
    discard: () => {
      void drop(recording.current)
      forget()
      setNote(null)
      setSeconds(0)
    },
  }
}

const drop = async (recording: Promise<VoiceRecording> | null) =>
  (await recording?.catch(() => null))?.discard()
