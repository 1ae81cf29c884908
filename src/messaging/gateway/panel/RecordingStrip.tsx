/*
 * Shows a running voice note with its time and the buttons to discard or send it. It holds no
 * state: both the data and the two actions come from the voice object, so it can stand in any
 * place that has one.
 */
import { SendHorizontal, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { VoiceNote } from '@/messaging/gateway/panel/useVoiceNote'
import type { Id } from '@/messaging/gateway/state/gatewayState'
import { Button } from '@/ui/Button'

const Strip = ({ children }: { children: ReactNode }) => (
  <div className="foot-tools flex items-center gap-2 border-border border-b px-4 py-1.5 text-sm">
    {children}
  </div>
)

/** A voice note under way, with whom it is for where another conversation stands there, or none. */
export function RecordingStrip({ voice, open }: { voice: VoiceNote; open?: Id }) {
  const { isRecording, seconds, recipient } = voice
  // The recipient may still be set after a recording has ended, so isRecording has to be asked as
  // well.
  if (!isRecording || !recipient) return null
  // Minutes and padded seconds: 65 gives "1:05". There are no hours, so 3600 gives "60:00".
  const time = `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
  return (
    <Strip>
      <span className="size-2.5 shrink-0 animate-pulse rounded-full bg-error" aria-hidden />
      <span className="min-w-0 flex-1 truncate tabular-nums">
        <span className="max-phone:sr-only">Grabando </span>
        <span role="timer">{time}</span>
        {recipient.id !== open && ` para ${recipient.nombre_contacto || recipient.telefono}`}
      </span>
      <Button variant="ghost" size="small" onClick={voice.descartar}>
        <Trash2 /> <span className="max-phone:sr-only">Descartar</span>
      </Button>
      <Button size="small" onClick={() => void voice.enviar()}>
        <SendHorizontal /> Enviar nota
      </Button>
    </Strip>
  )
}
