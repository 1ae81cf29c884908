import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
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

/** Approving and rejecting a document on its own page. What was refused stands in the box again. */
export function useDecision({ routes, id, documents, reasonNeeded }: Options) {
  const { busy, run } = useBusy()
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
      const outcome = await run(() =>
        write('POST', route(`${routes}.${name}`, id), { [field]: answer }, { preserveScroll: true }),
      )
      if ((outcome as { kind?: string } | undefined)?.kind !== 'refused' || !answer.trim()) return
      typed = answer
    }
  }
  return {
    busy,
    approve: () => decide('aprobar', 'aprobar', 'comentario', 'Comentario de aprobación (opcional):', false),
    reject: () => decide('rechazar', 'rechazar', 'motivo', 'Motivo del rechazo (requerido):', true),
  }
}
