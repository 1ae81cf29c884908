/*
 * Records a voice note in place of the text field and sends or discards it. Mounting starts the
 * recorder, and the screen shows a waiting text until it is recording or has a note to show. From
 * there the user cancels, which discards the sound, or sends, which stops the recorder first and
 * hands the sound to `sendVoice`. Cancelling, sending and a failed start all end with `onClose`.
 */
import clsx from 'clsx'
import { SendHorizontal, Trash2 } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { lineOf, sendVoice } from '@/messaging/officialInbox/state/sendMessage'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { useBusy } from '@/shell/forms/useBusy'
import { useKeptVoiceRecorder } from '@/shell/voice/useKeptVoiceRecorder'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

const FORMATS = ['audio/webm;codecs=opus']

/** "01:15" */
const clockOf = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map(part => String(part).padStart(2, '0')).join(':')

/** Records as soon as it is on screen; the microphone goes off with it. */
export function AudioRecorder({ conversation, onClose }: ToolProps) {
  const store = useInboxStore()
  const { state, seconds, note, start, stop, discard } = useKeptVoiceRecorder({ formats: FORMATS })
  const { busy, run } = useBusy<void>()
  useUnsavedInput(true)

  // A ref, because `begin` reads it after waiting for the microphone and needs the value of that
  // moment, not of the render it started in.
  const isHere = useRef(true)
  // As an effect event it sees the latest conversation and `onClose` without being a dependency,
  // so the effect below runs on mounting and doesn't restart the recording on later renders.
  const begin = useEffectEvent(async () => {
    const outcome = await start(lineOf(conversation))
    // Whoever gave up waiting may have another tool open by now.
    if (outcome === 'recording' || !isHere.current) return
    // The start failed with the recorder still on screen: drop what it holds, say so and give the
    // text field back.
    discard()
    toast.error('No se pudo acceder al micrófono')
    onClose()
  })
  useEffect(() => {
    // Set again here because React's strict mode runs the cleanup and the effect once more in
    // development. Without this line the ref would stay false after that, and a failed start would
    // go unnoticed.
    isHere.current = true
    void begin()
    return () => {
      isHere.current = false
    }
  }, [])

  const cancel = () => {
    discard()
    onClose()
  }
  const send = () =>
    run(async () => {
      const sound = await stop()
      // Without sound there is nothing to keep, so it is discarded like a note that was sent. If
      // `sendVoice` reports failure, the discard is skipped and the recording stays kept. The
      // recorder closes either way.
      if (!sound) toast.error('No se grabó ningún sonido')
      // What can't be sent stands in the composer again.
      if (!sound || (await sendVoice(store, conversation, sound))) discard()
      onClose()
    })
  return (
    <section aria-label="Nota de voz" className="flex flex-1 items-center gap-3">
      <Button
        variant="ghost"
        size="icon"
        aria-label="Cancelar grabación"
        title="Cancelar grabación"
        disabled={busy}
        onClick={cancel}
      >
        <Trash2 />
      </Button>
      {state !== 'recording' && !note ? (
        <p className="flex-1 text-muted-foreground">Esperando el micrófono...</p>
      ) : (
        <>
          {/* The device may have taken the microphone away: what was said until then can be sent. */}
          <span
            className={clsx('size-2.5 rounded-full', note ? 'bg-muted-foreground' : 'animate-pulse bg-error')}
            aria-hidden
          />
          <span role="timer" className="font-medium tabular-nums">
            {clockOf(seconds)}
          </span>
          <p className="flex-1 truncate text-muted-foreground">Desliza para cancelar →</p>
          <Button
            autoFocus
            size="icon"
            aria-label="Enviar audio"
            title="Enviar audio"
            disabled={busy}
            onClick={() => void send()}
          >
            <SendHorizontal />
          </Button>
        </>
      )}
    </section>
  )
}
