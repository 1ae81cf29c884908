/*
 * Lets the user choose a WebP file, shows it as a preview and sends it as a sticker. A file goes
 * through `pick`, which either keeps it for this conversation or drops it and shows why. The kept
 * file decides what the dialog draws: the preview with a button to change it, or the button that
 * opens the file chooser. After a successful send the file is cleared before the dialog closes.
 */
import { ImagePlus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useObjectUrl } from '@/lib/useObjectUrl'
import { chatKey } from '@/messaging/model/officialInbox'
import type { ToolProps } from '@/messaging/officialInbox/composer/tools'
import { useSending } from '@/messaging/officialInbox/composer/useSending'
import { useTyped } from '@/offline/typed/useTyped'
import { FormDialog } from '@/shell/forms/FormDialog'
import { Alert } from '@/ui/Alert'
import { Button } from '@/ui/Button'

/**
 * 512,000 bytes. A file of exactly that size passes, and one byte more is refused.
 */
const MOST_BYTES = 500 * 1024

const complaintOf = ({ type, size }: File): string | undefined => {
  // The type is what the browser reports for the file. Where it knows none, the type is an empty
  // string and the file is refused as well.
  if (!type.includes('webp')) return 'Solo se permiten archivos WebP (.webp)'
  return size > MOST_BYTES ? 'El archivo es demasiado grande. Máximo 500KB.' : undefined
}

export function StickerModal(props: ToolProps) {
  // The file is kept by conversation, and `filling` goes with it into the request, so a further
  // try counts as the same message.
  const [file, setFile, filling] = useTyped<File | null>('sticker', null, chatKey(props.conversation))
  const [complaint, setComplaint] = useState<string>()
  // The file input is hidden; the visible button opens it through this ref.
  const input = useRef<HTMLInputElement>(null)
  const preview = useObjectUrl(file)
  const { send, busy, complain } = useSending({
    ...props,
    // Runs after a recorded message. Closing the dialog by hand goes through `props.onClose` alone
    // and leaves the file kept.
    onClose: () => {
      setFile(null)
      props.onClose()
    },
  })

  const pick = (picked: File | undefined) => {
    // No file was picked, so the earlier choice and its complaint stay.
    if (!picked) return
    const complaint = complaintOf(picked)
    // Set even when undefined, so a good file clears the complaint about the one before. A refused
    // file leaves null behind, which brings back the button for choosing.
    setComplaint(complaint)
    setFile(complaint ? null : picked)
  }
  const submit = () => {
    if (!file) return complain('Selecciona un archivo WebP primero')
    // A file can't travel in a JSON body, hence the form data. Its plain fields are text, so the
    // id is turned into a string.
    const body = new FormData()
    body.set('conversacion_id', String(props.conversation.id))
    body.set('sticker', file)
    void send(route('whatsapp.chat-oficial.enviar-sticker'), {
      body,
      filling,
      success: 'Sticker enviado correctamente',
      failed: 'Error al enviar sticker',
    })
  }
  return (
    <FormDialog
      open
      onClose={props.onClose}
      title="Enviar Sticker"
      submitText="Enviar Sticker"
      busyText="Enviando..."
      busy={busy}
      disabled={!file || Boolean(complaint)}
      onSubmit={submit}
    >
      <div className="rounded-md bg-muted px-3 py-2.5 text-muted-foreground text-xs">
        <p className="font-medium text-foreground">Requisitos del sticker:</p>
        <p>Formato: WebP (.webp)</p>
        <p>Tamaño recomendado: 512x512 px</p>
        <p>Máximo: 100KB (estático) o 500KB (animado)</p>
      </div>
      <input
        ref={input}
        type="file"
        accept=".webp,image/webp"
        hidden
        aria-label="Archivo del sticker"
        onChange={event => {
          pick(event.target.files?.[0])
          // The browser reports no change when the same file is picked twice in a row. Emptying
          // the value lets a file be chosen again after "Cambiar sticker". It has to come after
          // `pick` has read the file, since it empties the file list too.
          event.target.value = ''
        }}
      />
      {file ? (
        <div className="flex flex-col items-center gap-2">
          <img src={preview} alt="Vista previa del sticker" className="size-40 object-contain" />
          <p className="wrap-anywhere text-center text-muted-foreground text-xs">
            {file.name} ({(file.size / 1024).toFixed(1)} KB)
          </p>
          <Button variant="outline" disabled={busy} onClick={() => setFile(null)}>
            Cambiar sticker
          </Button>
        </div>
      ) : (
        <button
          type="button"
          onClick={() => input.current?.click()}
          className="flex flex-col items-center gap-1 rounded-md border border-input border-dashed px-4 py-8 hover:bg-muted"
        >
          <ImagePlus className="mb-1 size-7 text-muted-foreground" strokeWidth={1.5} aria-hidden />
          <span className="font-medium">Seleccionar sticker</span>
          <span className="text-muted-foreground text-xs">Solo archivos .webp</span>
        </button>
      )}
      {complaint && <Alert tone="error">{complaint}</Alert>}
    </FormDialog>
  )
}
