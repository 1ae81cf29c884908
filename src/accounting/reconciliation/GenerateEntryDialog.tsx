/*
 * Lets the user book a journal entry for a bank movement from a dialog that opens already filled
 * in. The journal, the counter-account, the description and the day are derived from the movement
 * and the journals' defaults, and the user may change them before sending. The movement's
 * direction decides which default account is proposed, and its currency decides whether a bank
 * account and an exchange rate are asked for as well. On submit the rate goes through confirmRate
 * first, then the form is posted, and the dialog closes only if the outcome counts as done.
 */
import { AccountSelect } from '@/accounting/accounts/AccountSelect'
import type { AccountOption } from '@/accounting/model/accounts'
import type { BankMovementRecord } from '@/accounting/model/banks'
import { shortDay } from '@/accounting/model/days'
import type { AccountingJournalRecord } from '@/accounting/model/journals'
import { confirmRate, type Rated } from '@/finance/model/confirmRate'
import { formatMoney, today } from '@/lib/format'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AmountInput } from '@/ui/AmountInput'
import { Field, Input, NativeSelect } from '@/ui/Field'

type GenerateEntryDialogProps = {
  movement: BankMovementRecord
  /**
   * Order matters when none has tipo 'banco', as the first of the list is then preselected.
   */
  journals: AccountingJournalRecord[]
  accounts: AccountOption[]
  /**
   * Handed to confirmRate as it came; nothing else in the dialog reads it.
   */
  currencies?: Rated[]
  onClose: () => void
}

/**
 * Compared with the movement's currency to decide whether it is foreign, and given to confirmRate
 * as the home currency. Both must use the same code, or the rate would be asked for and checked on
 * different grounds.
 */
const HOME = 'CLP'

/** What money that came in is credited to, or money that went out debited, by the journal's own choice. */
const usualAccount = (journal: AccountingJournalRecord | undefined, isCredit: boolean) =>
  (isCredit ? journal?.cuenta_credito_defecto_id : journal?.cuenta_debito_defecto_id) ??
  journal?.cuenta_suspensa_id ??
  null

/** Books a movement of the bank: the bank's side is known, the other one is asked for. */
export function GenerateEntryDialog(props: GenerateEntryDialogProps) {
  const { movement, journals, accounts, currencies, onClose } = props
  // Anything other than 'credito' is treated as money going out: the debit default is proposed,
  // the amount gets a minus and the label reads 'Se carga a'.
  const isCredit = movement.tipo === 'credito'
  const isForeign = movement.moneda !== HOME
  // Cuts a timestamp down to its date, so '2025-03-07T00:00:00' becomes '2025-03-07', the form a
  // date input takes. It is also what fields.fecha is compared with below, so both have to stay in
  // this format.
  const day = movement.fecha.slice(0, 10)
  // The first values are given as a function, and the form is tied to the movement's id. Errors
  // are keyed by the same names as the fields, which is why each Field below reads the error of
  // its own name.
  const { fields, errors, change, send, busy } = useWriteForm(
    () => {
      // Without any journal this is undefined, and the form begins with an empty diario_id and a
      // null account. Otherwise the account proposed belongs to the journal selected here, a match
      // the journal select relies on later to tell a proposal from a choice.
      const journal = journals.find(({ tipo }) => tipo === 'banco') ?? journals[0]
      return {
        diario_id: journal?.id ?? ('' as number | ''),
        cuenta_id: usualAccount(journal, isCredit),
        descripcion: movement.descripcion,
        fecha: day,
        tercero: '',
        centro_costo: '',
        vencimiento: '',
        cuenta_banco_id: null as number | null,
        tipo_cambio: '',
      }
    },
    { of: movement.id },
  )
  // Follows the chosen account on each render, so the fields for a third party, a cost centre or a
  // due date come and go with what that account requires. Hiding one doesn't clear its value in
  // the form.
  const account = accounts.find(({ id }) => id === fields.cuenta_id)
  // An empty field gives 0, and text that is no number gives NaN; both become null, which hides
  // the hint. With a rate of 950 and an amount of 100 the hint shows 95000 pesos. It is only a
  // preview: the rate is sent, not this product.
  const rate = Number(fields.tipo_cambio) || null
  return (
    <FormDialog
      open
      onClose={onClose}
      title="Generar asiento"
      description={`${shortDay(movement.fecha)} · ${isCredit ? '+' : '-'}${formatMoney(movement.monto, movement.moneda)}`}
      submitText="Generar"
      busyText="Generando..."
      busy={busy}
      checksItself
      onSubmit={async () => {
        // confirmRate gets the currency and the rate as typed, before the rate is dropped for home
        // currency below.
        const written = { moneda: movement.moneda, tipo_cambio: fields.tipo_cambio }
        // A refusal ends the submit before anything is sent, and the dialog stays open with the
        // fields as they were.
        if (!(await confirmRate(written, { amount: movement.monto, currencies, home: HOME }))) return
        // The override comes after the spread so that it wins: a movement in CLP sends null as its
        // rate rather than an empty string.
        const outcome = await send('POST', route('contabilidad.bancos.conciliacion.generar', movement.id), {
          data: { ...fields, tipo_cambio: isForeign ? fields.tipo_cambio : null },
          preserveScroll: true,
        })
        // With any other outcome the dialog stays, so that the errors show beside their fields and
        // the input isn't lost.
        if (isDone(outcome)) onClose()
      }}
    >
      <Field label="Diario" required error={errors.diario_id}>
        <NativeSelect
          value={fields.diario_id}
          onChange={event => {
            // The select yields strings while ids are compared as numbers, hence Number. Both
            // journals are looked up because the old one tells whether the present account was
            // merely its proposal.
            const [before, next] = [fields.diario_id, event.target.value].map(chosen =>
              journals.find(({ id }) => id === Number(chosen)),
            )
            // An account that somebody chose stays.
            const isUsual = !fields.cuenta_id || fields.cuenta_id === usualAccount(before, isCredit)
            // If the old journal proposes 40 and the new one 55, an account of 40 becomes 55,
            // while a hand-picked 77 stays. A new journal without any default leaves the account
            // as it is instead of emptying it.
            change({
              diario_id: next?.id ?? '',
              cuenta_id: (isUsual && usualAccount(next, isCredit)) || fields.cuenta_id,
            })
          }}
          options={journals.map(({ id, codigo, nombre }) => ({ value: id, label: `${codigo} - ${nombre}` }))}
        />
      </Field>
      <Field label={isCredit ? 'Se abona a' : 'Se carga a'} required error={errors.cuenta_id}>
        <AccountSelect
          accounts={accounts}
          value={fields.cuenta_id}
          onChange={cuenta_id => change({ cuenta_id })}
        />
      </Field>
      {isForeign && (
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Cuenta del banco" required error={errors.cuenta_banco_id}>
            <AccountSelect
              accounts={accounts.filter(({ moneda_extranjera }) => moneda_extranjera)}
              value={fields.cuenta_banco_id}
              onChange={cuenta_banco_id => change({ cuenta_banco_id })}
            />
          </Field>
          <Field
            label={`Pesos por ${movement.moneda}`}
            required
            error={errors.tipo_cambio}
            hint={rate ? formatMoney(Math.round(rate * movement.monto)) : undefined}
          >
            <AmountInput
              value={fields.tipo_cambio}
              onValueChange={tipo_cambio => change({ tipo_cambio })}
              placeholder="945,50"
            />
          </Field>
        </div>
      )}
      <Field label="Descripción" required error={errors.descripcion}>
        <Input value={fields.descripcion} onChange={event => change({ descripcion: event.target.value })} />
      </Field>
      {/* The bank's day is the entry's, unless its period is closed by now. */}
      {(errors.fecha || fields.fecha !== day) && (
        <Field label="Fecha del asiento" required error={errors.fecha}>
          <Input
            type="date"
            min={day}
            max={today()}
            value={fields.fecha}
            onChange={event => change({ fecha: event.target.value })}
          />
        </Field>
      )}
      {account?.requiere_partner && (
        <Field label="Tercero" required error={errors.tercero}>
          <Input value={fields.tercero} onChange={event => change({ tercero: event.target.value })} />
        </Field>
      )}
      {account?.requiere_centro_costo && (
        <Field label="Centro de costo" required error={errors.centro_costo}>
          <Input
            value={fields.centro_costo}
            onChange={event => change({ centro_costo: event.target.value })}
          />
        </Field>
      )}
      {account?.requiere_fecha_vencimiento && (
        <Field label="Vencimiento" required error={errors.vencimiento}>
          <Input
            type="date"
            value={fields.vencimiento}
            onChange={event => change({ vencimiento: event.target.value })}
          />
        </Field>
      )}
    </FormDialog>
  )
}
