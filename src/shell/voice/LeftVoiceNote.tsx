import { SendHorizontal, Trash2 } from 'lucide-react'
import { useEffect, useState } from 'react'
import { voiceFile } from '@/lib/device/voiceFile'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { type LeftVoice, leftVoice } from '@/shell/voice/keptVoice'
import { Button } from '@/ui/Button'

type LeftVoiceNoteProps = {
  /** As `useKeptVoiceRecorder` was told. */
  place: string
  /** False where it can't be sent: then it stays. */
  onSend: (note: File) => unknown
}

/** Offers a voice note whose tab was lost while it was spoken. Mount it anew for another conversation. */
export function LeftVoiceNote({ place, onSend }: LeftVoiceNoteProps) {
  const [left, setLeft] = useState<LeftVoice>()
  const sound = useObjectUrl(left?.sound ?? null)
  useEffect(() => {
    let isHere = true
    void leftVoice(place).then(found => isHere && setLeft(found))
    return () => {
      isHere = false
    }
  }, [place])
  if (!left || !sound) return null

  const forget = async () => {
    left.forget()
    setLeft(await leftVoice(place))
  }
  const send = async () => {
    if ((await onSend(voiceFile(left.sound))) !== false) await forget()
  }
  return (
    <section
      aria-label="Nota de voz sin enviar"
      className="foot-tools flex w-full flex-wrap items-center gap-2 px-1 pb-1.5"
    >
      <p className="text-sm max-phone:w-full">Nota de voz sin enviar</p>
      {/* biome-ignore lint/a11y/useMediaCaption: the person's own words */}
      <audio controls src={sound} className="h-9 min-w-0 flex-1 basis-40" />
      <Button
        variant="ghost"
        size="icon"
        aria-label="Descartar"
        title="Descartar"
        onClick={() => void forget()}
      >
        <Trash2 />
      </Button>
      <Button size="small" onClick={() => void send()}>
        <SendHorizontal /> Enviar nota
      </Button>
    </section>
  )
}
