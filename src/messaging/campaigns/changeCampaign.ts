import { formatDateTime, toDate } from '@/lib/format'
import type { Campaign, CampaignAction } from '@/messaging/model/campaigns'
import { isConnected, writeNow } from '@/messaging/writeNow'
import { ask } from '@/ui/ask'

type Change = Exclude<CampaignAction, 'editar'>
type Words = { title: string; description: string; confirmText: string; variant?: 'destructive' }

const isAhead = (moment: string | null | undefined) => (toDate(moment)?.getTime() ?? 0) > Date.now()

const wordsOf = ({ nombre, estado, fecha_inicio }: Campaign): Record<Change, Words> => ({
  iniciar:
    estado === 'pausada'
      ? {
          title: '¿Reanudar la campaña?',
          description: `«${nombre}» seguirá enviando; lo que quedó pendiente durante la pausa sale ahora.`,
          confirmText: 'Reanudar',
        }
      : {
          title: '¿Iniciar la campaña?',
          description:
            estado === 'borrador' && isAhead(fecha_inicio)
              ? `«${nombre}» comenzará a enviar el ${formatDateTime(fecha_inicio)}.`
              : `«${nombre}» comenzará a enviar ahora mensajes a sus destinatarios.`,
          confirmText: 'Iniciar',
        },
  pausar: {
    title: '¿Pausar la campaña?',
    description: `«${nombre}» dejará de enviar hasta que la reanudes.`,
    confirmText: 'Pausar',
  },
  detener: {
    title: '¿Detener la campaña?',
    description: `«${nombre}» no enviará nada más y no se podrá reanudar.`,
    confirmText: 'Detener',
    variant: 'destructive',
  },
  eliminar: {
    title: '¿Eliminar la campaña?',
    description: `«${nombre}» se elimina con sus destinatarios, envíos y actividad.`,
    confirmText: 'Eliminar',
    variant: 'destructive',
  },
})

/** Asks, and tells the server at once: a start that waits for a connection would write to people at night. */
export async function changeCampaign(campaign: Campaign, action: Change) {
  if (!isConnected() || !(await ask(wordsOf(campaign)[action]))) return
  if (action === 'eliminar') await writeNow('DELETE', route('crm.herramientas.campanas.destroy', campaign.id))
  else await writeNow('POST', route(`crm.herramientas.campanas.${action}`, campaign.id))
}
