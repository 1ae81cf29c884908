/*
 * Moves every serial number in one spreadsheet column to a chosen state. The typed fields are kept
 * by `useTyped` and, without the blank ones, travel with the file in a single call that
 * `ImportPanel` runs. `read` turns the reply into the counts and refused rows that the panel
 * shows. A finished import empties the fields and tells the parent; a failed one keeps them.
 */
import { useTyped } from '@/offline/typed/useTyped'
import { inventoryStates } from '@/servicedesk/model/inventory'
import { ImportPanel } from '@/shell/imports/ImportPanel'
import { refusedRows } from '@/shell/imports/ImportResult'
import { useImport } from '@/shell/imports/importRuns'
import { inOneCall } from '@/shell/imports/inOneCall'
import { Dialog } from '@/ui/Dialog'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/**
 * `errores` holds one item per row that was not changed: its row number, the reason and the serial
 * number read there.
 */
type ImportReply = {
  success: boolean
  total: number
  actualizadas: number
  errores: { fila: number; motivo: string; datos: { serie: string } }[]
}

/**
 * The hook and the panel must get the same kind, so that `leave` concerns the import this panel
 * runs.
 */
const KIND = 'series del inventario'
/**
 * All values are text, even the row number, because they come from inputs and are tested with
 * `trim` before sending.
 */
const START = {
  columna_serie: 'A',
  fila_inicio: '2',
  estado_destino: 'retirada',
  observaciones: '',
  numero_guia_despacho: '',
}

type ImportStatesDialogProps = { open: boolean; onClose: () => void; onChanged: () => void }

/** Brings all terminals of a spreadsheet into one state. */
export function ImportStatesDialog({ open, onClose, onChanged }: ImportStatesDialogProps) {
  const { leave } = useImport(KIND)
  const [fields, setFields] = useTyped('importar estados', START)
  // Builds on the fields of this render, so an event that changes several fields should pass them
  // in one call.
  const change = (changes: Partial<typeof START>) => setFields({ ...fields, ...changes })
  // Blank optional fields are not sent at all. With the starting values, only column, first row
  // and state go along, as `A`, `2` and `retirada`.
  const sent = Object.fromEntries(Object.entries(fields).filter(([, value]) => value.trim() !== ''))
  // A reply with total 10, actualizadas 8 and two errors gives the counts 10, 8 and 2, and two
  // refused rows. The error count is the length of the list, not a difference.
  const read = ({ total, actualizadas, errores }: ImportReply) => ({
    counts: { total, actualizadas, errores: errores.length },
    refused: refusedRows(errores),
  })
  return (
    <Dialog
      open={open}
      onOpenChange={isOpen => {
        // Opening is the parent's business; only closing is handled here, and the import is left
        // before the parent hides the dialog.
        if (isOpen) return
        leave()
        onClose()
      }}
      title="Importar cambios de estado"
      description="Todas las series de una columna pasan al mismo estado."
      className="max-w-xl"
    >
      <ImportPanel
        kind={KIND}
        job={inOneCall<ImportReply>(route('qpl.inventario.importar-excel'), read, sent)}
        counts={{
          total: ['leídas', 'neutral'],
          actualizadas: ['actualizadas', 'success'],
          errores: ['sin cambios', 'error'],
        }}
        end={{
          done: () => {
            setFields(START)
            onChanged()
          },
          failed: complaint => appToast.error(complaint),
        }}
      >
        <div className="grid gap-4 phone:grid-cols-3">
          <Field label="Columna" required>
            <Input
              value={fields.columna_serie}
              maxLength={2}
              onChange={event => change({ columna_serie: event.target.value.toUpperCase() })}
            />
          </Field>
          <Field label="Primera fila" required>
            <Input
              type="number"
              min={1}
              value={fields.fila_inicio}
              onChange={event => change({ fila_inicio: event.target.value })}
            />
          </Field>
          <Field label="Nuevo estado" required>
            <NativeSelect
              value={fields.estado_destino}
              options={inventoryStates.options}
              onChange={event => change({ estado_destino: event.target.value })}
            />
          </Field>
        </div>
        <Field label="Número de guía de despacho" required={fields.estado_destino === 'devuelta'}>
          <Input
            value={fields.numero_guia_despacho}
            onChange={event => change({ numero_guia_despacho: event.target.value })}
          />
        </Field>
        <Field label="Observaciones">
          <Textarea
            rows={2}
            value={fields.observaciones}
            onChange={event => change({ observaciones: event.target.value })}
          />
        </Field>
      </ImportPanel>
    </Dialog>
  )
}
