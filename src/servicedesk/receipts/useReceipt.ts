import { useState } from 'react'
import type { CueReceipt } from '@/servicedesk/model/incident'
import { write } from '@/shell/forms/write'
import { ask } from '@/ui/ask'

/** What a supervisor does with the receipts of an incident's visits. */
export function useReceipt(incident: number) {
  const [resending, setResending] = useState<string>()
  const [regenerating, setRegenerating] = useState(false)

  return {
    /** The number of the receipt that is being sent. */
    resending,
    regenerating,
    resend: async ({ numero_cue }: CueReceipt, visit: number) => {
      setResending(numero_cue)
      // Visits and tasks are both numbered from 1: only its own number tells whose receipt is meant.
      const address = route('qpl.mi-panel.reenviar-cue', [incident, visit])
      await write(
        'POST',
        address,
        { numero_cue },
        {
          success: 'CUE reenviada exitosamente',
          failed: 'Error al reenviar la CUE',
          preserveScroll: true,
          queuedAs: { title: `Reenviar ${numero_cue}` },
        },
      )
      setResending(undefined)
    },
    regenerate: async ({ numero_cue }: CueReceipt) => {
      const isSure = await ask({
        title: '¿Está seguro de regenerar la CUE?',
        description: 'Se eliminará el PDF anterior.',
        confirmText: 'Regenerar',
      })
      if (!isSure) return
      setRegenerating(true)
      await write(
        'POST',
        route('qpl.mi-panel.regenerar-cue', incident),
        { numero_cue },
        {
          success: 'CUE regenerada exitosamente',
          failed: 'Error al regenerar la CUE',
          preserveScroll: true,
          queuedAs: { title: `Regenerar ${numero_cue}` },
        },
      )
      setRegenerating(false)
    },
  }
}
