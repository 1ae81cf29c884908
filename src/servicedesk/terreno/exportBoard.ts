import { messageOf } from '@/lib/device/failure'
import { fetchWithRetry } from '@/lib/http'
import { newKey } from '@/offline/connection/writeKeys'
import { toast } from '@/ui/toast'

type Answer = { success?: boolean; message?: string }

/** Orders a workbook of the incidents that these filters leave. It comes later, as a notification. */
export async function exportBoard(filters: Record<string, string>): Promise<void> {
  try {
    const reply = await fetchWithRetry(route('qpl.terreno.tickets.exportar'), {
      method: 'POST',
      // One for all tries: an order whose answer was lost isn't a second one.
      headers: {
        'Content-Type': 'application/json',
        Accept: 'application/json',
        'Idempotency-Key': newKey(),
      },
      body: JSON.stringify(filters),
    })
    if (reply.status === 419) return tellExpired()
    const { success, message } = (await reply.json()) as Answer
    if (!reply.ok || success !== true) throw new Error(message || 'Error del servidor')
    toast.success('Exportación iniciada', {
      description: message || 'Recibirás una notificación cuando esté lista.',
      duration: 8000,
    })
  } catch (failure) {
    toast.error('Error al exportar', { description: messageOf(failure, 'Ocurrió un error inesperado') })
  }
}

function tellExpired(): void {
  toast.error('Sesión expirada', {
    description: 'Por favor recarga la página e intenta de nuevo.',
    duration: 15_000,
    action: { label: 'Recargar', onClick: () => location.reload() },
  })
}
