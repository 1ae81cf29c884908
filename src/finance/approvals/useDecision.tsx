import { Ban, CircleCheck } from 'lucide-react'
import type { WriteOutcome } from '@/shell/forms/judgedWrite'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import type { PageHeaderAction } from '@/shell/PageHeader'
import { appToast } from '@/ui/toast'

type Options = {
  /** The family of the routes: `finanzas.gastos` */
  routes: string
  id: number
  /** "gastos", for what is said without a connection and without a reason. */
  documents: string
  /** Said of a reason that is missing, where something is said. */
  reasonNeeded?: string
}

/** The buttons that approve and reject a document on its own page. What was refused stands in the box again. */
export function useDecision({ routes, id, documents, reasonNeeded }: Options): PageHeaderAction[] {
  const { busy, run } = useBusy<WriteOutcome>()
  const decide = async (verb: string, name: string, field: string, question: string, isNeeded: boolean) => {
    if (!navigator.onLine) {
      appToast.error(`No puedes ${verb} ${documents} sin conexión`)
      return
    }
    let typed = ''
    for (;;) {
      const answer = prompt(question, typed)
      if (answer === null) return
      if (isNeeded && !answer.trim()) {
        if (reasonNeeded) appToast.error(reasonNeeded)
        return
      }
      const { kind } = await run(() =>
        write('POST', route(`${routes}.${name}`, id), { [field]: answer }, { preserveScroll: true }),
      )
      if (kind !== 'refused' || !answer.trim()) return
      typed = answer
    }
  }
  return [
    {
      label: 'Rechazar',
      icon: <Ban />,
      variant: 'destructive',
      disabled: busy,
      onClick: () => void decide('rechazar', 'rechazar', 'motivo', 'Motivo del rechazo (requerido):', true),
    },
    {
      label: 'Aprobar',
      icon: <CircleCheck />,
      variant: 'success',
      disabled: busy,
      onClick: () =>
        void decide('aprobar', 'aprobar', 'comentario', 'Comentario de aprobación (opcional):', false),
    },
  ]
}
