/*
 * Offers a composer without emojis for an open conversation and a notice for a closed one.
 */
import { MessageComposer, NoWriting } from '@/messaging/engine/composer/MessageComposer'
import { type ComposerOptions, useComposer } from '@/messaging/engine/composer/useComposer'

type PortalChatComposerProps = ComposerOptions & {
  onEnviarUbicacion: (latitud: number, longitud: number) => Promise<unknown>
  disabled: boolean
}

/** Text, files and the own place. Mount anew for another conversation. */
export function PortalChatComposer({ disabled, ...props }: PortalChatComposerProps) {
  // Returning before `OpenComposer` keeps `useComposer` from running for a closed conversation;
  // closing one while it is shown unmounts the composer along with its local state.
  if (disabled)
    return <NoWriting conversacionId={props.conversacionId}>Esta conversación está cerrada</NoWriting>
  return <OpenComposer {...props} />
}

const OpenComposer = ({ onEnviarUbicacion, ...options }: Omit<PortalChatComposerProps, 'disabled'>) => (
  <MessageComposer composer={useComposer(options)} onEnviarUbicacion={onEnviarUbicacion} hasEmojis={false} />
)
