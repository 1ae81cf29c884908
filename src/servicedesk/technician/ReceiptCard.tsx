import { router } from '@inertiajs/react'
import { FileText, RefreshCw } from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { joined } from '@/servicedesk/model/address'
import type { CueReceipt } from '@/servicedesk/model/incident'
import { firstComplaint } from '@/shell/forms/write'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { appToast } from '@/ui/toast'

type ReceiptCardProps = {
  incidente: number
  receipt: CueReceipt
  /** Somebody who only looks can't make it anew. */
  canRegenerate: boolean
  busy: boolean
  onBusy: (busy: boolean) => void
}

/** The merchant's proof for the terminals that were handed over. */
export function ReceiptCard({ incidente, receipt, canRegenerate, busy, onBusy }: ReceiptCardProps) {
  const { numero_cue, pdf_path, enviado_email_at, enviado_whatsapp_at } = receipt

  const regenerarCue = () => {
    const question = '¿Estás seguro de regenerar el CUE? Esto eliminará el CUE anterior y creará uno nuevo.'
    if (!confirm(question)) return
    onBusy(true)
    try {
      router.post(
        route('qpl.mi-panel.regenerar-cue', incidente),
        {},
        {
          preserveScroll: true,
          onSuccess: () => void appToast.success('CUE regenerado y enviado exitosamente'),
          onError: errors =>
            void appToast.error(firstComplaint(errors, 'error') ?? 'Error al regenerar el CUE'),
          onFinish: () => onBusy(false),
        },
      )
    } catch (failure) {
      appToast.error(`Error inesperado al regenerar CUE: ${(failure as Error).message}`)
      onBusy(false)
    }
  }

  return (
    <Card title="Comprobante Único de Equipos">
      <div className="flex flex-col gap-3">
        <div>
          <p className="font-medium">{numero_cue}</p>
          <p className="text-muted-foreground">
            {joined(
              [
                enviado_whatsapp_at && `Enviado por WhatsApp el ${formatDateTime(enviado_whatsapp_at)}`,
                enviado_email_at && `Enviado por correo el ${formatDateTime(enviado_email_at)}`,
              ],
              ' · ',
            ) || 'Sin enviar'}
          </p>
        </div>
        <div className="flex gap-2">
          {pdf_path && (
            <a
              href={storageUrl(pdf_path)}
              target="_blank"
              rel="noopener noreferrer"
              className={buttonClass({ variant: 'outline', className: 'flex-1' })}
            >
              <FileText aria-hidden />
              Ver comprobante
            </a>
          )}
          {canRegenerate && (
            <Button variant="outline" disabled={busy} onClick={regenerarCue}>
              <RefreshCw aria-hidden />
              Regenerar
            </Button>
          )}
        </div>
      </div>
    </Card>
  )
}
