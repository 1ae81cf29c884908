/*
 * Chooses between a notice that nobody can write here and the working composer for a team
 * conversation. The composer's state lives in an inner component, which is mounted only when
 * writing is allowed. There the message composer also gets a poll tool, if the caller can create
 * polls.
 */
import { BarChart3 } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { MessageComposer, NoWriting } from '@/messaging/engine/composer/MessageComposer'
import { type ComposerOptions, useComposer } from '@/messaging/engine/composer/useComposer'
import { PollCreator } from '@/messaging/thread/polls/PollCreator'

type ChatComposerProps = ComposerOptions & {
  onEnviarUbicacion: (latitud: number, longitud: number) => Promise<unknown>
  /** Gives nothing when it wasn't created. */
  onCrearEncuesta?: (...poll: Parameters<ComponentProps<typeof PollCreator>['onCrear']>) => Promise<unknown>
  /** The conversation is closed. */
  disabled: boolean
  /** Only administrators write here, and this isn't one. */
  esCanalAnuncios: boolean
}

/** Where colleagues write. Mount anew for another conversation. */
export function ChatComposer({ disabled, esCanalAnuncios, ...props }: ChatComposerProps) {
  // Checked first, so a closed announcement channel says that it is closed. No hook runs before
  // these returns; the hooks are in OpenComposer, which keeps their order stable.
  if (disabled)
    return <NoWriting conversacionId={props.conversacionId}>Esta conversación está cerrada</NoWriting>
  if (esCanalAnuncios)
    return (
      <NoWriting conversacionId={props.conversacionId}>
        Solo los administradores pueden escribir en este canal
      </NoWriting>
    )
  return <OpenComposer {...props} />
}

/**
 * The two flags are settled before this point and don't reach the inner composer.
 */
type OpenComposerProps = Omit<ChatComposerProps, 'disabled' | 'esCanalAnuncios'>

function OpenComposer({ onEnviarUbicacion, onCrearEncuesta, ...options }: OpenComposerProps) {
  const composer = useComposer(options)
  const [isAsking, setAsking] = useState(false)
  return (
    <MessageComposer
      composer={composer}
      onEnviarUbicacion={onEnviarUbicacion}
      tools={
        onCrearEncuesta && [{ label: 'Crear encuesta', icon: <BarChart3 />, onClick: () => setAsking(true) }]
      }
    >
      {isAsking && onCrearEncuesta && (
        <div className="max-h-[50dvh] overflow-y-auto border-border border-b">
          <PollCreator
            of={options.conversacionId}
            onCrear={async (...poll) => {
              // Only a truthy result closes the creator; after a failure it stays open. The result
              // is also passed on to PollCreator.
              const isCreated = await onCrearEncuesta(...poll)
              if (isCreated) setAsking(false)
              return isCreated
            }}
            onCerrar={() => setAsking(false)}
          />
        </div>
      )}
    </MessageComposer>
  )
}
