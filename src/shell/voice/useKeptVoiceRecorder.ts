import { useEffect, useRef } from 'react'
import { useVoiceRecorder, type VoiceOptions } from '@/lib/device/useVoiceRecorder'
import { type KeptVoice, keepVoice } from '@/shell/voice/keptVoice'

/**
 * `useVoiceRecorder` for notes that outlive their tab: `start` is told where they belong. Call `discard` once the note was
 * sent, or is given up; until then `LeftVoiceNote` offers there what was said.
 */
export function useKeptVoiceRecorder(options: VoiceOptions = {}) {
  const kept = useRef<KeptVoice>(undefined)
  const recorder = useVoiceRecorder({ ...options, onSound: sound => kept.current?.add(sound) })
  useEffect(() => () => kept.current?.leave(), [])
  const forgetPieces = () => {
    kept.current?.forget()
    kept.current = undefined
  }
  return {
    ...recorder,
    start: (place: string) => {
      if (recorder.state !== 'idle') return recorder.start()
      forgetPieces()
      kept.current = keepVoice(place)
      return recorder.start()
    },
    /** For screens that keep the whole note themselves. */
    forgetPieces,
    discard: () => {
      forgetPieces()
      recorder.discard()
    },
  }
}
