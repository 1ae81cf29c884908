import { SendHorizontal } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { chatKey, type InboxConversation, isTemporary } from '@/messaging/model/officialInbox'
import { composerTools } from '@/messaging/officialInbox/composer/tools'
import { composer, useInbox } from '@/messaging/officialInbox/state/useInbox'
import { Button } from '@/ui/Button'

/** What was half written waits in its own conversation. */
const drafts = new Map<string, string>()

const SHUT = 'La ventana de 24 horas ha expirado. Debes usar una plantilla aprobada.'

export function MessageInput({ conversation }: { conversation: InboxConversation }) {
  const key = chatKey(conversation)
  const { enviarMensaje } = useInbox()
  const [text, setText] = useState(() => drafts.get(key) ?? '')
  const [sending, setSending] = useState(false)
  const [tool, setTool] = useState<string | null>(null)
  const field = useRef<HTMLTextAreaElement>(null)
  const canal = conversation.canal ?? 'whatsapp'
  const isShut = isTemporary(conversation) || (canal === 'whatsapp' && !conversation.ventana_activa)
  const tools = composerTools.filter(
    ({ channels, worksWhenShut }) => channels.includes(canal) && (!isShut || worksWhenShut),
  )
  const open = tools.find(({ key }) => key === tool)

  const write = (next: string) => {
    setText(next)
    drafts.set(key, next)
  }
  useEffect(() => {
    composer.insertText = inserted => {
      const next = [drafts.get(key), inserted].filter(Boolean).join(' ')
      setText(next)
      drafts.set(key, next)
      field.current?.focus()
    }
    return () => {
      composer.insertText = () => undefined
    }
  }, [key])

  const send = async () => {
    const trimmed = text.trim()
    if (!trimmed || sending) return
    setSending(true)
    const isSent = await enviarMensaje(trimmed)
    setSending(false)
    if (isSent) write('')
  }
  return (
    <div className="flex items-end gap-2 border-border border-t bg-card p-3">
      {tools.map(({ key, label, icon: Icon }) => (
        <Button
          key={key}
          size="icon"
          variant="ghost"
          aria-label={label}
          title={label}
          onClick={() => setTool(key)}
        >
          <Icon />
        </Button>
      ))}
      {open && <open.Part conversation={conversation} onClose={() => setTool(null)} />}
      {isShut ? (
        <p className="flex min-h-control flex-1 items-center text-muted-foreground">{SHUT}</p>
      ) : (
        <>
          <textarea
            ref={field}
            rows={1}
            value={text}
            onChange={event => write(event.target.value)}
            onKeyDown={event => {
              if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
              event.preventDefault()
              void send()
            }}
            aria-label="Mensaje"
            placeholder="Escribe un mensaje..."
            className="control field-sizing-content max-h-40 resize-none py-[calc((var(--control-height)-1.25rem)/2-1px)]"
          />
          <Button
            size="icon"
            aria-label="Enviar"
            disabled={sending || !text.trim()}
            onClick={() => void send()}
          >
            <SendHorizontal />
          </Button>
        </>
      )}
    </div>
  )
}
