/*
 * Connects components to the one shared call: whoever uses the hook sees the same view and renders
 * again when it changes.
 */
import { useSyncExternalStore } from 'react'
import { clock } from '@/messaging/calls/callView'
import { whatsAppCall } from '@/messaging/officialInbox/calls/whatsAppCall'

/** The agent's call, and what can be done about it. */
export function useWhatsAppCall() {
  const view = useSyncExternalStore(whatsAppCall.subscribe, whatsAppCall.getView)
  // These are arrow fields, so they work apart from the object and stay the same from render to
  // render.
  const { iniciarLlamada, finalizarLlamada, resetear } = whatsAppCall
  return {
    ...view,
    duracionFormateada: clock(view.duracion),
    llamadaEnCurso: view.estado !== 'idle',
    iniciarLlamada,
    finalizarLlamada,
    resetear,
  }
}
