/*
 * Lets the user link a bank movement to an accounting entry that already exists, chosen from
 * candidates the caller supplies. The first candidate starts out selected, and the radio buttons
 * write the id of another one into the form. Submitting posts to the movement's own address and
 * closes the dialog once the outcome counts as done. With no candidates a text takes the place of
 * the list and the submit button is disabled.
 */
import type { BankMovementRecord } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import type { EntryCandidate } from '@/accounting/model/reconciliation'
import { formatMoney } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'

type LinkEntryDialogProps = {
  movement: BankMovementRecord
  /**
   * Shown in the order given, without sorting, so whatever comes first is also what a user
   * confirms by pressing the button straight away. Ids must be unique, as they serve both as keys
   * and as the mark of the checked one.
   */
  candidates: EntryCandidate[]
  onClose: () => void
}

/** Ties a movement to an entry of the same amount that no other one has. */
export function LinkEntryDialog({ movement, candidates, onClose }: LinkEntryDialogProps) {
  // An empty list gives null, and that is what keeps the submit button disabled below.
  const { fields, errors, change, send, busy } = useWriteForm(
    () => ({ asiento_id: candidates[0]?.id ?? null }),
    { of: movement.id },
  )
  // The confidence is a fraction shown as a whole percentage. Rounding matters even for two
  // decimals: 0.57 * 100 gives 56.99999999999999 in floating point, which must read 57%. The error
  // on asiento_id stands outside the list, so it also shows when there are no candidates.
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Vincular a asiento existente"
      description={`${shortDay(movement.fecha)} · ${movement.descripcion} · ${formatMoney(movement.monto, movement.moneda)}`}
      submitText="Vincular"
      busyText="Vinculando..."
      busy={busy}
      disabled={!fields.asiento_id}
      onSubmit={async () => {
        // The movement is named by the address alone, and no data is passed here, unlike in the
        // dialog that generates an entry, which replaces a field before sending.
        const outcome = await send('POST', route('contabilidad.bancos.conciliacion.vincular', movement.id), {
          preserveScroll: true,
        })
        // A failed attempt keeps the dialog open, with the selection and the error in view.
        if (isDone(outcome)) onClose()
      }}
    >
      {candidates.length === 0 ? (
        <p className="text-muted-foreground">
          Ningún asiento libre tiene este monto a menos de 7 días. Puedes generar uno.
        </p>
      ) : (
        <fieldset className="flex flex-col gap-2">
          <legend className="sr-only">Asiento</legend>
          {candidates.map(({ id, numero, fecha, descripcion, confianza }) => (
            <label
              key={id}
              className="flex cursor-pointer items-start gap-3 rounded-md border border-border p-3 has-checked:border-primary has-checked:bg-primary-soft"
            >
              <input
                type="radio"
                name="asiento_id"
                className="mt-1"
                checked={fields.asiento_id === id}
                onChange={() => change({ asiento_id: id })}
              />
              <span className="min-w-0 flex-1">
                <span className="flex justify-between gap-2">
                  <span className="font-mono">{numero}</span>
                  <span className="text-muted-foreground">{Math.round(confianza * 100)}%</span>
                </span>
                <span className="wrap-anywhere text-muted-foreground">
                  {[shortDay(fecha), descripcion].filter(Boolean).join(' · ')}
                </span>
              </span>
            </label>
          ))}
        </fieldset>
      )}
      {errors.asiento_id && (
        <p role="alert" className="text-error-ink text-xs">
          {errors.asiento_id}
        </p>
      )}
    </FormDialog>
  )
}
