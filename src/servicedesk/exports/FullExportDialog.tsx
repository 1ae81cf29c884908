/*
 * Asks how to run a full export and reports the answer through `onExport`. Who may mark incidents
 * chooses between two buttons; anyone else gets a single one, shown as the main action, and a text
 * about the download. Closing is left to the caller, also after an export.
 */
import { counted } from '@/lib/format'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'

type FullExportDialogProps = {
  open: boolean
  onClose: () => void
  count: number
  /** Whoever only reads incidents can't mark them. */
  mayMark: boolean
  /**
   * True asks for marking as well. It can only come from the button that `mayMark` brings in.
   */
  onExport: (marks: boolean) => void
}

/** Asks whether the exported incidents count as sent to the acquirer. */
export function FullExportDialog({ open, onClose, count, mayMark, onExport }: FullExportDialogProps) {
  return (
    <Dialog
      open={open}
      onOpenChange={next => !next && onClose()}
      title={`Exportar ${counted(count, 'incidente')}`}
      description={
        mayMark
          ? 'Si los marcas como enviados a QPL, los filtros de la lista los distinguen de los demás.'
          : 'Se descarga un libro de Excel con todos sus datos.'
      }
      footer={
        <>
          <Button variant={mayMark ? 'outline' : 'default'} onClick={() => onExport(false)}>
            Solo exportar
          </Button>
          {mayMark && <Button onClick={() => onExport(true)}>Exportar y marcar como enviados</Button>}
        </>
      }
    />
  )
}
