import { useState } from 'react'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** What a supervisor does with the receipts of an incident's visits. */
export function useReceipt(incident: number) {
  const [resending, setResending] = useState<number>()
  const [regenerating, setRegenerating] = useState(false)

  return {
    /** The visit whose receipt is being sent. */
    resending,
    regenerating,
    resend: async (visit: number) => {
      setResending(visit)
      await write('POST', route('qpl.mi-panel.reenviar-cue', [incident, visit]), undefined, {
        success: 'CUE reenviada exitosamente',
        failed: 'Error al reenviar la CUE',
        preserveScroll: true,
        queuedAs: { title: `Reenviar la CUE de la visita ${visit}` },
      })
      setResending(undefined)
    },
    regenerate: async () => {
      const isSure = await ask({
        title: '¿Está seguro de regenerar la CUE?',
        description: 'Se eliminará el PDF anterior.',
        confirmText: 'Regenerar',
      })
      if (!isSure) return
      setRegenerating(true)
      await write('POST', route('qpl.mi-panel.regenerar-cue', incident), undefined, {
        success: 'CUE regenerada exitosamente',
        failed: 'Error al regenerar la CUE',
        preserveScroll: true,
        queuedAs: { title: 'Regenerar la CUE' },
      })
      setRegenerating(false)
    },
  }
}
