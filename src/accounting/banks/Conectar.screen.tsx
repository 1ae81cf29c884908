/*
 * Leads through linking a bank account: choose the bank, sign in, answer a verification if the
 * bank asks for one, and pick the account. The wizard hook holds the step, the login, the bank's
 * question and the accounts, and this screen draws the one card that belongs to the current step
 * and passes input back. Picking an account is done here instead: it stores the link on the server
 * and then tells the wizard to leave the bank.
 */
import { Head } from '@inertiajs/react'
import { Landmark, Link2 } from 'lucide-react'
import { useState } from 'react'
import { BankLoginFields } from '@/accounting/banks/BankLoginFields'
import { Steps } from '@/accounting/banks/Steps'
import { useBankWizard } from '@/accounting/banks/useBankWizard'
import { type BankAccountEntry, type BankProvider, maskNumber } from '@/accounting/model/bankAccounts'
import { formatMoney } from '@/lib/format'
import { useBackStep } from '@/lib/wayBack'
import { AppLayout } from '@/shell/AppLayout'
import { useBusy } from '@/shell/forms/useBusy'
import { write } from '@/shell/forms/write'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { Field, Input } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

type ConectarProps = {
  proveedores: BankProvider[]
  /** Of banks that name none. */
  pais: string
}

/**
 * The order is the order of the progress bar, and the names have to be the ones the wizard uses
 * for `step`, since the position is found by looking the step up in this list.
 */
const STEPS = ['bank', 'login', 'verification', 'account'] as const
const NAMES = { bank: 'Banco', login: 'Acceso', verification: 'Verificación', account: 'Cuenta' }

export default function Conectar({ proveedores, pais }: ConectarProps) {
  const wizard = useBankWizard()
  const { provider, step, asked, busy, error } = wizard
  // From the second step on, going back returns to the choice of bank instead of leaving the page.
  // On the first step there is nothing to undo, so the ordinary way back applies.
  useBackStep(step !== 'bank', wizard.backToBanks)
  // The verification is listed only once the bank has asked something. Without a question the list
  // is bank, login, account, and 'account' is at index 2; with one it is at index 3. `asked.field`
  // must be set whenever the step is 'verification', or `indexOf` would give -1 and no step would
  // be current.
  const steps = STEPS.filter(name => name !== 'verification' || asked.field !== '')
  // The content is keyed by step and prompt, so a second question with another wording counts as
  // new content although the step is still 'verification'. The button for asking again appears
  // beside the error only while the wizard offers `askAccounts`, which is why that call is
  // optional.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Vincular Cuenta Bancaria"
          subtitle={provider?.name}
          icon={<Landmark />}
          actions={[backAction(route('contabilidad.bancos.index'))]}
        />
      }
    >
      <Head title="Vincular Cuenta Bancaria" />
      <div className="flex max-w-2xl flex-col gap-4">
        <Steps names={steps.map(name => NAMES[name])} current={steps.indexOf(step)} />
        {error && (
          <Alert tone="error">
            <p className="flex flex-wrap items-center justify-between gap-2">
              {error}
              {wizard.askAccounts && (
                <Button variant="outline" size="small" onClick={() => void wizard.askAccounts?.()}>
                  Pedir las cuentas de nuevo
                </Button>
              )}
            </p>
          </Alert>
        )}
        <Settling key={`${step} ${asked.prompt}`}>
          {step === 'bank' && (
            <Card title="¿Qué banco es?">
              <ul className="grid gap-2 sm:grid-cols-2">
                {proveedores.map(bank => (
                  <li key={bank.code}>
                    <button
                      type="button"
                      onClick={() => wizard.chooseBank(bank)}
                      className="flex w-full items-center gap-3 rounded-md border border-border p-3 text-left hover:border-primary"
                    >
                      <Landmark className="size-5 text-muted-foreground" aria-hidden />
                      <span>
                        <span className="block font-medium">{bank.name}</span>
                        <span className="text-muted-foreground text-xs">{bank.country || pais}</span>
                      </span>
                    </button>
                  </li>
                ))}
              </ul>
            </Card>
          )}
          {step === 'login' && (
            <Card title={`Entrar en ${provider?.name}`}>
              <form
                autoComplete="off"
                className="flex flex-col gap-4"
                onSubmit={event => {
                  // Without this the browser would submit the form itself and load the page anew,
                  // losing the wizard's state.
                  event.preventDefault()
                  wizard.signIn()
                }}
              >
                <BankLoginFields login={wizard.login} onChange={wizard.setLogin} disabled={busy} />
                <p className="text-muted-foreground text-xs">
                  Los datos van directo al banco: Velora no los guarda.
                </p>
                <div className="flex justify-end gap-2">
                  <Button variant="outline" onClick={wizard.backToBanks}>
                    Otro banco
                  </Button>
                  <SubmitButton busy={busy} busyText="Conectando...">
                    Conectar
                  </SubmitButton>
                </div>
              </form>
            </Card>
          )}
          {step === 'verification' && (
            <Card title="El banco pide una verificación">
              <form
                autoComplete="off"
                className="flex flex-col gap-4"
                onSubmit={event => {
                  // As with the login, the browser's own submission would end the wizard in the
                  // middle of the bank's question.
                  event.preventDefault()
                  wizard.verify()
                }}
              >
                <Field label={asked.prompt || 'Respuesta'}>
                  <Input
                    value={asked.value}
                    onChange={event => wizard.answer(event.target.value)}
                    autoComplete="one-time-code"
                    disabled={busy}
                  />
                </Field>
                <div className="flex justify-end gap-2">
                  <Button variant="outline" onClick={wizard.backToBanks}>
                    Cancelar
                  </Button>
                  <SubmitButton busy={busy} busyText="Verificando...">
                    Verificar
                  </SubmitButton>
                </div>
              </form>
            </Card>
          )}
          {step === 'account' && provider && (
            <Accounts
              provider={provider}
              pais={pais}
              accounts={wizard.accounts}
              onLinked={wizard.leaveBank}
            />
          )}
        </Settling>
      </div>
    </AppLayout>
  )
}

type AccountsProps = {
  provider: BankProvider
  pais: string
  accounts: BankAccountEntry[]
  onLinked: () => void
}

/**
 * Lists what the bank reported and links one account at a time. The alias is typed before the
 * choice and goes with whichever account is picked. The entries are keyed by position, as the list
 * is only drawn here and never sorted or cut.
 */
function Accounts({ provider, pais, accounts, onLinked }: AccountsProps) {
  const [alias, setAlias] = useState('')
  // One `busy` for the whole list: while an account is being stored the buttons of the others are
  // disabled too, so a second link can't be started from them.
  const { busy, run } = useBusy()
  const link = (account: BankAccountEntry) =>
    run(async () => {
      // Empty texts are sent as null by `||`, but the balance uses `??`, because 0 is a real
      // balance: 0 is sent as 0 and only a missing one as null. The number goes out as
      // `maskNumber` gives it, the same form the list shows. A bank without a country gets the
      // page's `pais`, and an account without a currency gets CLP, as in the amount on screen.
      await write('POST', route('contabilidad.bancos.store'), {
        proveedor_codigo: provider.code,
        proveedor_nombre: provider.name,
        pais: provider.country || pais,
        alias: alias || null,
        numero_cuenta_enmascarado: maskNumber(account),
        tipo_cuenta: account.type || null,
        moneda: account.currency || 'CLP',
        saldo_actual: account.balance ?? null,
      })
      // Comes after the awaited write, so the bank is left only once the link is stored. If the
      // write throws, this isn't reached and the accounts stay on screen for another try.
      onLinked()
    })
  return (
    <Card title="¿Qué cuenta se vincula?" className="flex flex-col gap-4">
      <Field label="Alias" hint="Como la llaman en la empresa; puede quedar vacío">
        <Input
          value={alias}
          onChange={event => setAlias(event.target.value)}
          placeholder="Cuenta de proveedores"
        />
      </Field>
      {accounts.length === 0 ? (
        <p className="text-muted-foreground">El banco no informó ninguna cuenta.</p>
      ) : (
        <ul className="divide-y divide-border">
          {accounts.map((account, index) => (
            <li key={index} className="flex items-center gap-3 py-3">
              <div className="min-w-0 flex-1">
                <p className="font-medium">{account.type || 'Cuenta'}</p>
                <p className="font-mono text-muted-foreground text-xs">{maskNumber(account)}</p>
              </div>
              <span className="tabular-nums">{formatMoney(account.balance, account.currency || 'CLP')}</span>
              <Button variant="outline" disabled={busy} onClick={() => void link(account)}>
                <Link2 /> Vincular
              </Button>
            </li>
          ))}
        </ul>
      )}
    </Card>
  )
}
