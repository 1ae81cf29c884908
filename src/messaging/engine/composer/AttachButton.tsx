import { Paperclip } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/ui/Button'

type AttachButtonProps = { onPick: (file: File) => void }

/** One file at a time, which goes out at once. */
export function AttachButton({ onPick }: AttachButtonProps) {
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button
        size="icon"
        variant="ghost"
        aria-label="Adjuntar archivo"
        title="Adjuntar archivo"
        onClick={() => input.current?.click()}
      >
        <Paperclip />
      </Button>
      <input
        ref={input}
        type="file"
        hidden
        aria-label="Archivo para enviar"
        onChange={event => {
          const file = event.target.files?.[0]
          if (file) onPick(file)
          // The same file can be chosen again.
          event.target.value = ''
        }}
      />
    </>
  )
}
