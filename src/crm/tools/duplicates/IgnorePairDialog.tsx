/*
 * Asks for confirmation before two records are marked as not being duplicates, and shows both
 * names. It holds no state: the parent mounts it to open it, passes the pair and `busy`, and does
 * the work in `onConfirm`. Closing is the parent's job as well, through `onClose`.
 */
import { KINDS } from '@/crm/tools/duplicates/duplicates'
import type { Pair } from '@/crm/tools/duplicates/MergeConfirmDialog'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { Settling } from '@/ui/Settling'

/**
 * Shares the pair type with the merge dialog, but here `stays` and `goes` merely set the order of
 * the two names.
 */
type IgnorePairDialogProps = Pair & { busy: boolean; onClose: () => void; onConfirm: () => void }

export function IgnorePairDialog({ kind, stays, goes, busy, onClose, onConfirm }: IgnorePairDialogProps) {
  const { nameOf } = KINDS[kind]
  // `open` is constant, so the dialog shows for as long as it is mounted. While busy, requests to
  // close it are ignored, in line with the disabled Cancelar button.
  return (
    <Dialog
      open
      onOpenChange={() => busy || onClose()}
      title="¿Marcar como no duplicados?"
      description="Este par de registros no aparecerá más como duplicados en futuras detecciones."
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cancelar
          </Button>
          <Settling>
            <Button disabled={busy} onClick={onConfirm}>
              {busy ? 'Procesando...' : 'Confirmar'}
            </Button>
          </Settling>
        </>
      }
    >
      <div className="wrap-anywhere rounded-md bg-muted p-3 font-medium">
        <p>{nameOf(stays)}</p>
        <p>{nameOf(goes)}</p>
      </div>
      <p className="mt-3 text-muted-foreground text-xs">
        Puedes revertir esto eliminando el registro de la tabla de ignorados.
      </p>
    </Dialog>
  )
}
