import { Ban, CircleCheck } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import { ReasonDialog } from '@/shell/forms/ReasonDialog'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import type { PageHeaderAction } from '@/shell/PageHeader'
import { appToast } from '@/ui/toast'

type Options = {
  /** The family of the routes: `finanzas.gastos` */
  routes: string
  /** As it was read. */
  read: { id: number; updated_at?: string }
  /** "el gasto" */
  document: string
  /** "gastos" */
  documents: string
  /** What is decided about, in words: the amount, and what it comes to in pesos. */
  amount?: string
}

type Verdict = 'aprobar' | 'rechazar'

/** The buttons that approve and reject a document on its own page, and the dialog that asks for a comment or a reason. */
export function useDecision({ routes, read, document, documents, amount }: Options): {
  actions: PageHeaderAction[]
  dialog: ReactNode
} {
  const [verdict, setVerdict] = useState<Verdict>('aprobar')
  const [isOpen, setOpen] = useState(false)
  const [visto, setVisto] = useState<string>()
  const { busy, run } = useBusy<WriteOutcome>()
  const begin = (verdict: Verdict) => {
    if (!navigator.onLine) return void appToast.error(`No puedes ${verdict} ${documents} sin conexión`)
    setVerdict(verdict)
    // The page may be brought up to date behind the question.
    setVisto(read.updated_at)
    setOpen(true)
  }
  const send = async (text: string) => {
    const body = verdict === 'aprobar' ? { comentario: text, visto } : { motivo: text }
    const options = { preserveScroll: true, neverWaits: true }
    return isDone(await run(() => write('POST', route(`${routes}.${verdict}`, read.id), body, options)))
  }
  const dialog = {
    open: isOpen,
    onClose: () => setOpen(false),
    of: read.id,
    busy,
    onSubmit: send,
  }
  return {
    actions: [
      {
        label: 'Rechazar',
        icon: <Ban />,
        variant: 'destructive',
        // On phones icons alone tell the two apart otherwise.
        className: 'button-destructive',
        disabled: busy,
        onClick: () => begin('rechazar'),
      },
      {
        label: 'Aprobar',
        icon: <CircleCheck />,
        variant: 'success',
        className: 'button-success',
        disabled: busy,
        onClick: () => begin('aprobar'),
      },
    ],
    dialog:
      verdict === 'aprobar' ? (
        <ReasonDialog
          {...dialog}
          title={`¿Aprobar ${document}?`}
          description={amount}
          label="Comentario de aprobación (opcional)"
          submitText="Aprobar"
          busyText="Aprobando..."
          variant="default"
        />
      ) : (
        <ReasonDialog
          {...dialog}
          title={`¿Rechazar ${document}?`}
          label="Motivo del rechazo (requerido)"
          missing={`Debes ingresar un motivo para rechazar ${document}`}
          submitText="Rechazar"
          busyText="Rechazando..."
        />
      ),
  }
}
