/*
 * Picks the receipt to show for a task and offers to download, resend or regenerate it. The
 * requests are left to useReceipt, which is bound to the incident; its resending and regenerating
 * values disable the buttons and change their labels.
 */
import { FileDown, RefreshCw, Send } from 'lucide-react'
import { storageUrl } from '@/lib/storageUrl'
import type { FieldTaskRecord } from '@/servicedesk/model/fieldTask'
import { useReceipt } from '@/servicedesk/receipts/useReceipt'
import { Badge } from '@/ui/Badge'
import { Button, buttonClass } from '@/ui/Button'
import { Card } from '@/ui/Card'

type TaskReceiptProps = { task: FieldTaskRecord; incident: NonNullable<FieldTaskRecord['incidente']> }

/** The merchant's proof: the task's own or, where it has none, the latest of its incident. */
export function TaskReceipt({ task, incident }: TaskReceiptProps) {
  const { resending, regenerating, resend, regenerate } = useReceipt(incident.id)
  const { cues = [] } = incident
  // With cues of tasks 9 and 7, in that order, task 7 gets the second and task 5, which has none,
  // gets the first. The fallback relies on the list arriving with the latest at its head.
  const receipt = cues.find(({ tarea_id }) => tarea_id === task.id) ?? cues[0]
  if (!receipt) return <NoReceipt />
  const { numero_cue, pdf_path, enviado_email_at, enviado_whatsapp_at } = receipt
  // The two buttons lock separately, so a resend under way leaves regenerating available. The
  // download link needs a pdf_path, and a task without numero_tarea is resent with the number 1.
  return (
    <Card title={TITLE}>
      <div className="flex flex-wrap items-center gap-x-2 gap-y-3">
        <span className="wrap-anywhere font-medium font-mono">{numero_cue}</span>
        {enviado_email_at && <Badge tone="info">Email</Badge>}
        {enviado_whatsapp_at && <Badge tone="success">WhatsApp</Badge>}
        <div className="flex flex-wrap gap-2 phone:ml-auto max-phone:w-full max-phone:[&>*]:flex-1">
          {pdf_path && (
            <a
              href={storageUrl(pdf_path)}
              target="_blank"
              rel="noopener noreferrer"
              className={buttonClass({ variant: 'outline' })}
            >
              <FileDown aria-hidden />
              Descargar PDF
            </a>
          )}
          <Button
            variant="outline"
            disabled={resending !== undefined}
            onClick={() => resend(receipt, task.numero_tarea ?? 1)}
          >
            <Send aria-hidden />
            {resending === undefined ? 'Reenviar CUE' : 'Reenviando...'}
          </Button>
          <Button
            variant="outline"
            className="text-warning-ink"
            disabled={regenerating}
            onClick={() => regenerate(receipt)}
          >
            <RefreshCw aria-hidden />
            {regenerating ? 'Regenerando...' : 'Regenerar CUE'}
          </Button>
        </div>
      </div>
    </Card>
  )
}

const TITLE = 'Comprobante Único de Equipos (CUE)'

/**
 * Serves a closed task without cues on the task page as well as an empty list in TaskReceipt. That
 * component reads this constant and TITLE while rendering, after the module has loaded, so both
 * can stand below it.
 */
export const NoReceipt = () => (
  <Card title={TITLE}>
    <p className="text-muted-foreground">No se ha generado CUE para este incidente</p>
  </Card>
)
