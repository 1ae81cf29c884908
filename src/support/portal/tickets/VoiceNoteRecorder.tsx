import { Mic, Square, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { voiceFile } from '@/lib/device/voiceFile'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { keepAtOnce, keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { leftVoice } from '@/shell/voice/keptVoice'
import { useKeptVoiceRecorder } from '@/shell/voice/useKeptVoiceRecorder'
import { Button } from '@/ui/Button'

const LONGEST = 5 * 60

type VoiceNote = ReturnType<typeof useVoiceNote>

const notes = keptInput<File | null>('nota de voz', null)

/**
 * For a form that takes a voice note: hand it to the recorder, and ask `take` for the file when sending. Until then it
 * is kept on the device, under the name of its `place`.
 */
export function useVoiceNote(place: string) {
  const recorder = useKeptVoiceRecorder()
  const recorded = recorder.note
  const note = useKeptInput(notes, place) ?? recorded
  const forgetPieces = useEffectEvent(recorder.forgetPieces)
  useEffect(() => {
    if (!recorded) return
    notes.change(place, recorded)
    forgetPieces()
    void keepAtOnce()
  }, [recorded, place])
  useEffect(() => void takeUpLeft(place), [place])
  const { state, seconds, start, stop } = recorder
  const end = useEffectEvent(() => void stop())
  const isTooLong = state === 'recording' && seconds >= LONGEST
  useEffect(() => {
    if (isTooLong) end()
  }, [isTooLong])
  return {
    ...recorder,
    note,
    start: () => start(place),
    discard: () => {
      notes.change(place, null)
      return recorder.discard()
    },
    /** Whoever sends while speaking means what was said. */
    take: async (): Promise<File | null> => {
      if (state === 'idle') return note
      if (state !== 'opening') return stop()
      // Nothing was said yet, and the browser may wait for a permission for long.
      recorder.discard()
      return null
    },
  }
}

/** Its tab was lost while somebody spoke: what was said until then is the note. */
async function takeUpLeft(place: string): Promise<void> {
  await notes.restore(place)
  const left = await leftVoice(place)
  if (!left || notes.read(place)) return
  notes.change(place, voiceFile(left.sound))
  left.forget()
}

const clock = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

export function VoiceNoteRecorder({ voice, disabled }: { voice: VoiceNote; disabled?: boolean }) {
  const { state, seconds, note, start, stop, discard } = voice
  const preview = useObjectUrl(note)
  const begin = async () => {
    if ((await start()) !== 'recording')
      alert('No se pudo acceder al micrófono. Verifica los permisos del dispositivo.')
  }
  if (state === 'recording' || state === 'paused') {
    return (
      <div className="flex items-center gap-3">
        <span className="flex items-center gap-2 font-medium text-error-ink tabular-nums" role="timer">
          <span aria-hidden className="size-2.5 animate-pulse rounded-full bg-error" />
          {clock(seconds)}
        </span>
        <Button variant="outline" onClick={() => void stop()}>
          <Square aria-hidden />
          Detener
        </Button>
        <Button variant="ghost" onClick={() => void discard()}>
          Descartar
        </Button>
      </div>
    )
  }
  if (note && preview) {
    return (
      <div className="flex items-center gap-2">
        {/* biome-ignore lint/a11y/useMediaCaption: the customer's own words */}
        <audio controls src={preview} className="h-10 min-w-0 flex-1" />
        <Button
          variant="ghost"
          size="icon"
          aria-label="Descartar nota de voz"
          disabled={disabled}
          onClick={() => void discard()}
        >
          <Trash2 />
        </Button>
      </div>
    )
  }
  return (
    <Button
      variant="outline"
      disabled={disabled || state === 'opening'}
      onClick={() => void begin()}
      className="self-start"
    >
      <Mic aria-hidden />
      Grabar nota de voz
    </Button>
  )
}
