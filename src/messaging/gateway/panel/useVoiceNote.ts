import { useState } from 'react'
import { lineOf } from '@/messaging/gateway/state/drafts'
import { useGatewayStore } from '@/messaging/gateway/state/useGateway'
import { type GatewayConversation, isTemporary } from '@/messaging/model/gateway'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { useKeptVoiceRecorder } from '@/shell/voice/useKeptVoiceRecorder'
import { toast } from '@/ui/toast'

export const FIRST_A_TEXT = 'Envía primero un mensaje de texto para iniciar la conversación'

const REFUSALS = {
  denied: 'Permiso de micrófono denegado. Habilítalo en la configuración del navegador.',
  unavailable: 'No se pudo acceder al micrófono.',
}

export type VoiceNote = ReturnType<typeof useVoiceNote>

/** A recording belongs to the conversation in which it began, whichever is open when it ends. */
export function useVoiceNote() {
  const store = useGatewayStore()
  const { state, seconds, note, start, stop, discard } = useKeptVoiceRecorder()
  const [recipient, setRecipient] = useState<GatewayConversation | null>(null)
  const isRecording = state !== 'idle' || note !== null
  useUnsavedInput(isRecording)
  return {
    /** Also when the device took the microphone away: what was said until then waits to be sent. */
    isRecording,
    seconds,
    recipient,
    iniciarGrabacion: async (conversation: GatewayConversation) => {
      if (isTemporary(conversation)) return void toast.info(FIRST_A_TEXT)
      setRecipient(conversation)
      const outcome = await start(lineOf(conversation))
      if (outcome === 'recording') return
      discard()
      toast.error(REFUSALS[outcome])
    },
    enviar: async () => {
      const note = await stop()
      if (note && recipient) store.enviarArchivo(recipient, note, 'audio')
      discard()
    },
    descartar: discard,
  }
}
