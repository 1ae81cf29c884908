/*
 * Asks for confirmation before one record is merged into another, showing which stays and which
 * goes. It also offers the fields that the surviving record lacks and the other can supply, and
 * keeps the ticked ones in its state. On confirmation the ticked keys go to the parent, which does
 * the merge and controls `busy` and closing.
 */
import clsx from 'clsx'
import { useState } from 'react'
import {
  type DuplicateKind,
  type DuplicateRecord,
  fillableFields,
  KINDS,
  linkedSummary,
} from '@/crm/tools/duplicates/duplicates'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/Checkbox'
import { Dialog } from '@/ui/Dialog'
import { Settling } from '@/ui/Settling'

/**
 * The roles are not interchangeable: `goes` is the record that the merge deletes, `stays` the one
 * that receives its linked records.
 */
export type Pair = { kind: DuplicateKind; stays: DuplicateRecord; goes: DuplicateRecord }

type MergeConfirmDialogProps = Pair & {
  busy: boolean
  onClose: () => void
  /**
   * Gets the keys of the ticked fields, such as ['telefono', 'rut'], in the order they were
   * ticked; an empty list when none was.
   */
  onConfirm: (fields: string[]) => void
}

export function MergeConfirmDialog({ kind, stays, goes, busy, onClose, onConfirm }: MergeConfirmDialogProps) {
  // Starts empty, so taking over a value is a deliberate choice for each field. The ticks last as
  // long as the dialog stays mounted; another pair needs a new mount to start without them.
  const [ticked, setTicked] = useState<string[]>([])
  // Only fields empty in `stays` qualify, so a tick can't offer to overwrite a value. If `stays`
  // has no telefono and `goes` has one, a Teléfono box appears; if both have one, it doesn't.
  const fillable = fillableFields(kind, stays, goes)
  return (
    <Dialog
      open
      onOpenChange={() => busy || onClose()}
      title={`Confirmar fusión de ${KINDS[kind].plural}`}
      description="Se transferirán todos los registros asociados y se eliminará el duplicado."
      footer={
        <>
          <Button variant="outline" disabled={busy} onClick={onClose}>
            Cancelar
          </Button>
          <Settling>
            <Button variant="destructive" disabled={busy} onClick={() => onConfirm(ticked)}>
              {busy ? 'Fusionando...' : 'Confirmar fusión'}
            </Button>
          </Settling>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <Side title="Se conserva:" look="border-success/30 bg-success-soft" kind={kind} record={stays} />
        <Side title="Se elimina:" look="border-error/30 bg-error-soft" kind={kind} record={goes} />
        {fillable.length > 0 && (
          <div className="rounded-md border border-info/30 bg-info-soft p-3">
            <p className="mb-2">Campos vacíos que se pueden completar desde el registro a eliminar:</p>
            {fillable.map(([key, label]) => (
              <CheckboxField
                key={key}
                className="py-0.5"
                checked={ticked.includes(key)}
                onCheckedChange={checked =>
                  setTicked(now => (checked ? [...now, key] : now.filter(other => other !== key)))
                }
                label={
                  <span className="wrap-anywhere">
                    <b className="font-medium">{label}:</b> {String(goes[key])}
                  </span>
                }
              />
            ))}
          </div>
        )}
        <p>{transferText(goes.total_registros ?? 0)}</p>
      </div>
    </Dialog>
  )
}

type SideProps = { title: string; look: string; kind: DuplicateKind; record: DuplicateRecord }

/**
 * One of the two records; the caller passes the colours in `look`, green for the one kept and red
 * for the one deleted. Where the counts are unknown, the last line stays empty instead of claiming
 * that nothing is linked.
 */
const Side = ({ title, look, kind, record }: SideProps) => (
  <div className={clsx('wrap-anywhere rounded-md border p-3', look)}>
    <p className="text-xs">{title}</p>
    <p className="font-medium">{KINDS[kind].nameOf(record)}</p>
    {record.email && <p>{record.email}</p>}
    <p className="text-muted-foreground text-xs">{linkedSummary(record)}</p>
  </div>
)

/**
 * Spanish agreement needs separate sentences for one and for several, and with 0 there is nothing
 * to transfer: 4 gives "Los 4 registros del elemento eliminado serán transferidos…".
 */
function transferText(total: number): string {
  if (total === 0) return 'El elemento a eliminar no tiene registros asociados. Se eliminará directamente.'
  if (total === 1) return 'El registro del elemento eliminado será transferido al que se conserva.'
  return `Los ${total} registros del elemento eliminado serán transferidos al que se conserva.`
}
