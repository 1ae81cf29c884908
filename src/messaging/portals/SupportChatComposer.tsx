import { Lock } from 'lucide-react'
import { MessageComposer, NoWriting } from '@/messaging/engine/composer/MessageComposer'
import { type ComposerOptions, useComposer } from '@/messaging/engine/composer/useComposer'
import { keptInput, useKeptInput } from '@/offline/typed/keptInput'
import { Button } from '@/ui/Button'

type SupportChatComposerProps = Omit<ComposerOptions, 'esNotaInterna'> & {
  /** The conversation is closed. */
  disabled: boolean
  /** It is about something of which colleagues may leave each other notes. */
  permitirNotasInternas: boolean
}

/** Where a customer writes. Mount anew for another conversation. */
export function SupportChatComposer({ disabled, ...props }: SupportChatComposerProps) {
  if (disabled)
    return <NoWriting conversacionId={props.conversacionId}>Esta conversación está cerrada</NoWriting>
  return <OpenComposer {...props} />
}

/** Waits with the text: what was written as a note never comes back as a message to all. */
const notes = keptInput('nota del portal', false)

function OpenComposer({ permitirNotasInternas, ...options }: Omit<SupportChatComposerProps, 'disabled'>) {
  const key = String(options.conversacionId)
  const isNote = useKeptInput(notes, key) && permitirNotasInternas
  const composer = useComposer({ ...options, esNotaInterna: isNote })
  const change = (isNote: boolean) => notes.change(key, isNote)
  const hasFiles = composer.files.length > 0
  // Files always go to everybody, and so would the note.
  const noteComposer = {
    ...composer,
    canAttach: false,
    canSend: composer.canSend && !hasFiles,
    send: hasFiles ? () => Promise.resolve() : composer.send,
  }
  return (
    <MessageComposer
      composer={isNote ? noteComposer : composer}
      placeholder={isNote ? 'Escribe una nota interna...' : undefined}
      tools={
        permitirNotasInternas
          ? [
              {
                label: 'Nota interna',
                icon: <Lock />,
                disabled: hasFiles,
                onClick: () => change(!isNote),
              },
            ]
          : undefined
      }
    >
      {isNote && (
        <p className="flex items-center gap-2 border-warning/40 border-b bg-warning-soft py-1 pr-2 pl-4 text-warning-ink text-xs">
          <span className="min-w-0 flex-1">
            🔒 {hasFiles ? 'Las notas internas no llevan archivos' : 'Nota interna: solo la lee tu empresa'}
          </span>
          <Button variant="ghost" size="small" onClick={() => change(false)}>
            Escribir a todos
          </Button>
        </p>
      )}
    </MessageComposer>
  )
}
