/*
 * Draws the foot of a gateway conversation: the strip of a running voice note, a place for a voice
 * note left over, and the row of buttons around the text field. The text lives in the drafts store
 * under the conversation's number and not in component state, so typing and inserted emoji both
 * write there and the field shows what comes back. Sending hands over just the conversation, while
 * files pass a chain of checks first. The ref to the field serves focus and caret alone.
 */
import { Mic, SendHorizontal } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import { AttachButton } from '@/messaging/engine/composer/AttachButton'
import { fileKind, MOST_BYTES } from '@/messaging/gateway/panel/fileKind'
import { QuickReplyButton } from '@/messaging/gateway/panel/QuickReplyButton'
import { RecordingStrip } from '@/messaging/gateway/panel/RecordingStrip'
import { FIRST_A_TEXT, type VoiceNote } from '@/messaging/gateway/panel/useVoiceNote'
import { drafts, lineOf, numberOf, useDraft } from '@/messaging/gateway/state/drafts'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { EmojiButton } from '@/messaging/inbox/EmojiButton'
import { type GatewayConversation, isTemporary } from '@/messaging/model/gateway'
import { LeftVoiceNote } from '@/shell/voice/offeredVoice'
import { Button } from '@/ui/Button'
import { GrowingField, writeOn } from '@/ui/GrowingField'
import { toast } from '@/ui/toast'

type ComposerProps = { conversation: GatewayConversation; voice: VoiceNote }

/** Where an agent answers. Mount anew for another conversation. */
export function Composer({ conversation, voice }: ComposerProps) {
  const store = useGatewayStore()
  const key = numberOf(conversation)
  const text = useDraft(conversation)
  const isPhone = useMediaQuery('(width < 48rem)')
  const field = useRef<HTMLTextAreaElement>(null)

  // Runs once per mount, which is one reason why another conversation needs a new mount.
  useEffect(() => writeOn(field.current), [])

  const insert = (inserted: string) => {
    // Read at the moment of the call, so that the splice works on the current draft even if this
    // function comes from an earlier render.
    const text = drafts.read(key)
    // Without a mounted field both ends fall back to the length of the draft, and the insertion
    // goes to its end.
    const { selectionStart: from = text.length, selectionEnd: to = text.length } = field.current ?? {}
    // A selection is replaced. With "hola" and the caret at 2, inserting "X" gives "hoXla" and the
    // caret goes to 3.
    drafts.change(key, text.slice(0, from) + inserted + text.slice(to))
    // Once React has put the text there.
    requestAnimationFrame(() => {
      field.current?.focus()
      field.current?.setSelectionRange(from + inserted.length, from + inserted.length)
    })
  }
  const send = () => store.enviarMensaje(conversation)
  const seleccionarArchivo = (file: File) => {
    if (file.size === 0) return void toast.error(`"${file.name}" está vacío: no hay nada que enviar.`)
    // A file of exactly MOST_BYTES still passes.
    if (file.size > MOST_BYTES) return void toast.error('El archivo es demasiado grande. Máximo 10MB.')
    const kind = fileKind(file.type)
    if (!kind) return void toast.error('Tipo de archivo no soportado. Solo imágenes, documentos y audios.')
    // Comes last, so a file that could not go anyway is refused for its own sake first.
    if (isTemporary(conversation)) return void toast.info(FIRST_A_TEXT)
    store.enviarArchivo(conversation, file, kind)
  }

  return (
    <div className="chat-composer border-border border-t bg-card">
      <RecordingStrip voice={voice} open={conversation.id} />
      <div className="px-3 pt-2 empty:hidden max-phone:px-2">
        <LeftVoiceNote
          place={lineOf(conversation)}
          onSend={note => store.enviarArchivo(conversation, note, 'audio')}
        />
      </div>
      <div className="flex items-end gap-1 px-3 py-2.5 max-phone:gap-0 max-phone:px-2">
        <AttachButton onPick={seleccionarArchivo} />
        <Button
          size="icon"
          variant="ghost"
          aria-label="Grabar nota de voz"
          title="Grabar nota de voz"
          disabled={voice.isRecording}
          onClick={() => void voice.iniciarGrabacion(conversation)}
        >
          <Mic />
        </Button>
        {/* Phones have theirs on the keyboard. */}
        {!isPhone && <EmojiButton onChoose={insert} />}
        {!isTemporary(conversation) && (
          <QuickReplyButton
            conversation={conversation}
            // Once the list has given the focus back.
            onApplied={() => requestAnimationFrame(() => writeOn(field.current))}
          />
        )}
        <GrowingField
          ref={field}
          value={text}
          onChange={event => drafts.change(key, event.target.value)}
          onEnter={send}
          aria-label="Mensaje"
          placeholder="Escribe un mensaje..."
          className="mx-1 max-h-40 w-auto min-w-0 flex-1"
        />
        <Button
          size="icon"
          aria-label="Enviar"
          disabled={!text.trim()}
          onClick={() => {
            send()
            // The click took the focus to the button; this gives it back for the next message.
            field.current?.focus()
          }}
        >
          <SendHorizontal />
        </Button>
      </div>
    </div>
  )
}
