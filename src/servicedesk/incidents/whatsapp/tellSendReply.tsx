import { counted } from '@/lib/format'
import { appToast, toast } from '@/ui/toast'

type Skipped = { contacto: string; telefono: string; motivo: string }

/** Messages that wait for their turn, or went out at once: servers answer in one of two ways. */
export type SendReply =
  | { encolados: number; omitidos?: Skipped[] }
  | { encolados?: undefined; exitosos?: number; fallidos?: number }

/** Says what became of the messages. */
export function tellSendReply(reply: SendReply): void {
  if (reply.encolados === undefined) {
    const { exitosos = 0, fallidos = 0 } = reply
    if (fallidos > 0) appToast.warning(`⚠️ Mensajes enviados: ${exitosos}. Fallidos: ${fallidos}`)
    else appToast.success(`✅ ${counted(exitosos, 'mensaje enviado', 'mensajes enviados')} correctamente`)
    return
  }
  const { encolados, omitidos = [] } = reply
  if (encolados > 0) appToast.success(`✅ Se enviaron ${encolados} WhatsApp correctamente`)
  if (omitidos.length) {
    const lines = omitidos.map(({ contacto, telefono, motivo }) => `• ${contacto} (${telefono}): ${motivo}`)
    const text = [`⚠️ ${counted(omitidos.length, 'número omitido', 'números omitidos')}:`, ...lines].join('\n')
    // Somebody still has to reach them: the list stays until it is put away.
    toast.warning(<span className="whitespace-pre-line">{text}</span>, { duration: Number.POSITIVE_INFINITY })
  }
  if (!encolados && !omitidos.length) appToast.error('❌ No se pudo procesar ningún mensaje')
}
