/*
 * Shows one receipt with its number, when it was sent and up to three actions. Each action depends
 * on its own condition: the document on pdf_path, sending again on onResend, making it anew on
 * canRegenerate. The card doesn't keep the busy state itself; it reports through onBusy and is
 * told through busy.
 */
import { FileText, RefreshCw, Send } from 'lucide-react'
import { formatDateTime } from '@/lib/format'
import { storageUrl } from '@/lib/storageUrl'
import { joined } from '@/servicedesk/model/address'
import type { CueReceipt } from '@/servicedesk/model/incident'
import { write } from '@/shell/forms/write'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'

type ReceiptCardProps = {
  incidente: number
  receipt: CueReceipt
  /**
   * The parent has to feed back here what onBusy reports, or the buttons stay enabled while a
   * request runs.
   */
  busy: boolean
  /** Somebody who only looks can't make it anew. */
  canRegenerate?: boolean
  onBusy?: (busy: boolean) => void
  /** Sends it once more to whoever got it. */
  onResend?: () => void
}

/** The merchant's proof for the terminals that were handed over. */
export function ReceiptCard({
  incidente,
  receipt,
  canRegenerate = false,
  busy,
  onBusy,
  onResend,
}: ReceiptCardProps) {
  const { numero_cue, pdf_path, enviado_email_at, enviado_whatsapp_at } = receipt

  // Asks first, then marks the page busy, sends the request and releases the page once write has
  // settled.
  const regenerarCue = async () => {
    const question = '¿Estás seguro de regenerar el CUE? Esto eliminará el CUE anterior y creará uno nuevo.'
    // Leaves before onBusy is called, so a refusal has nothing to release.
    if (!confirm(question)) return
    onBusy?.(true)
    await write(
      'POST',
      route('qpl.mi-panel.regenerar-cue', incidente),
      { numero_cue },
      {
        success: 'CUE regenerado y enviado exitosamente',
        failed: 'Error al regenerar el CUE',
        preserveScroll: true,
        queuedAs: { title: `Regenerar ${numero_cue}` },
      },
    )
    onBusy?.(false)
  }

  // With both dates the two sentences stand side by side, parted by a dot; with neither the joined
  // text is empty and "Sin enviar" takes its place.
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
        <div className="flex flex-wrap gap-2">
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
          {onResend && (
            <Button variant="outline" disabled={busy} onClick={onResend}>
              <Send aria-hidden />
              Enviar de nuevo
            </Button>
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
