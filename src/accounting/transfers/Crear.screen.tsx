/*
 * Walks the user through a new bank transfer in four steps: choose the linked account, sign in to
 * the bank, fill in the order, and see where to authorise it. The useTransfer hook holds the state
 * and sends the requests, while the panels only show its values and call its functions. Its step
 * number alone decides which panel is drawn, so moving on or back means changing the hook's state,
 * not navigating.
 */
import { Head } from '@inertiajs/react'
import { ArrowLeftRight, Landmark, Smartphone } from 'lucide-react'
import { BankLoginFields } from '@/accounting/banks/BankLoginFields'
import { Steps } from '@/accounting/banks/Steps'
import { maskNumber } from '@/accounting/model/bankAccounts'
import type { BankConnectionRecord } from '@/accounting/model/banks'
import { numberOf, useTransfer } from '@/accounting/transfers/useTransfer'
import { formatMoney } from '@/lib/format'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { AppLayout } from '@/shell/AppLayout'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Button, ButtonLink, SubmitButton } from '@/ui/Button'
import { Card } from '@/ui/Card'
import { EmptyState } from '@/ui/EmptyState'
import { Field, Input, NativeSelect } from '@/ui/Field'
import { Settling } from '@/ui/Settling'

/**
 * Derived from the hook, so a renamed or removed member shows up as a type error in the panels
 * that use it.
 */
type Transfer = ReturnType<typeof useTransfer>

/**
 * The conexiones are needed only for the first step; after that the chosen account is read from
 * the hook.
 */
export default function Crear({ conexiones }: { conexiones: BankConnectionRecord[] }) {
  // Called once here and passed down. A panel calling the hook itself would get a separate state
  // and lose the choices made in earlier steps.
  const transfer = useTransfer()
  // The error is drawn above the panels, so it is seen whichever step is current.
  const { step, account, error } = transfer
  // Steps count from 0, so the order of the names must match the conditions below: 2 marks
  // "Transferencia" and draws Order. Keying Settling by step remounts it at each change, so
  // nothing kept locally in one panel carries over to the next.
  return (
    <AppLayout
      header={
        <PageHeader
          title="Nueva Transferencia"
          subtitle={account ? account.alias || account.proveedor_nombre : undefined}
          icon={<ArrowLeftRight />}
          actions={[backAction(route('contabilidad.transferencias.index'))]}
        />
      }
    >
      <Head title="Nueva Transferencia" />
      <div className="flex max-w-2xl flex-col gap-4">
        <Steps names={['Cuenta', 'Acceso', 'Transferencia', 'Autorización']} current={step} />
        {error && <Alert tone="error">{error}</Alert>}
        <Settling key={step}>
          {step === 0 && <Accounts accounts={conexiones} onChoose={transfer.chooseAccount} />}
          {step === 1 && <Login transfer={transfer} />}
          {step === 2 && <Order transfer={transfer} />}
          {step === 3 && <Authorisation sent={transfer.sent} />}
        </Settling>
      </div>
    </AppLayout>
  )
}

/**
 * The whole record is handed over, not just its id, because later steps read its names.
 */
type AccountsProps = { accounts: BankConnectionRecord[]; onChoose: (account: BankConnectionRecord) => void }

/**
 * With no accounts there is nothing to choose, so the list gives way to an empty state and the
 * wizard cannot go further.
 */
function Accounts({ accounts, onChoose }: AccountsProps) {
  // Read before the early return because useUser is a hook and has to run on every render. Without
  // the permission the empty state still appears, but with no button to link an account.
  const mayLink = can(useUser(), 'ver bancos contables')
  if (accounts.length === 0) {
    return (
      <div className="card">
        <EmptyState
          icon={Landmark}
          title="No hay cuentas vinculadas"
          action={
            mayLink && (
              <ButtonLink href={route('contabilidad.bancos.conectar')}>Vincular una cuenta</ButtonLink>
            )
          }
        />
      </div>
    )
  }
  // A row is named by its alias, or by its provider when the alias is empty. The account number
  // shown is the field that arrives already masked, and the balance is written in the account's
  // own currency.
  return (
    <Card title="¿Desde qué cuenta?">
      <ul className="flex flex-col gap-2">
        {accounts.map(account => (
          <li key={account.id}>
            <button
              type="button"
              onClick={() => onChoose(account)}
              className="flex w-full items-center gap-3 rounded-md border border-border p-3 text-left hover:border-primary"
            >
              <Landmark className="size-5 shrink-0 text-muted-foreground" aria-hidden />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">
                  {account.alias || account.proveedor_nombre}
                </span>
                <span className="font-mono text-muted-foreground text-xs">
                  {account.numero_cuenta_enmascarado}
                </span>
              </span>
              <span className="tabular-nums">{formatMoney(account.saldo_actual, account.moneda)}</span>
            </button>
          </li>
        ))}
      </ul>
    </Card>
  )
}

/**
 * The credentials live in the hook's login and are changed through setLogin; this panel keeps no
 * copy.
 */
function Login({ transfer }: { transfer: Transfer }) {
  // The account is typed as possibly absent, hence the optional chaining in the title, though this
  // step normally follows a choice.
  const { account, login, busy } = transfer
  // Submitting needs a non-empty username and password; other login fields do not hold the button
  // back. Passing null to chooseAccount drops the chosen account so that another can be picked.
  return (
    <Card title={`Entrar en ${account?.proveedor_nombre}`}>
      <form
        autoComplete="off"
        className="flex flex-col gap-4"
        onSubmit={event => {
          // Without this the browser would submit the form itself and reload the page, losing the
          // wizard's state.
          event.preventDefault()
          // No arguments are needed, since signIn works from what the hook holds.
          void transfer.signIn()
        }}
      >
        <BankLoginFields login={login} onChange={transfer.setLogin} disabled={busy} />
        <div className="flex justify-end gap-2">
          <Button variant="outline" onClick={() => transfer.chooseAccount(null)}>
            Otra cuenta
          </Button>
          <SubmitButton busy={busy} busyText="Conectando..." disabled={!login.username || !login.password}>
            Conectar
          </SubmitButton>
        </div>
      </form>
    </Card>
  )
}

/**
 * Offers the origins and destinations the hook provides, and writes each edit back through change
 * as a partial update of one field.
 */
function Order({ transfer }: { transfer: Transfer }) {
  // Here error also decides whether the "Volver a entrar" button is offered, besides the alert
  // drawn above the panel.
  const { account, origins, destinations, fields, change, amount, busy, isReady, error } = transfer
  // The amount is nothing, an error or a text to show, so the field displays a complaint, a hint
  // such as "Se enviará $1.500.000 CLP", or neither. Browser validation is off, which leaves these
  // messages and isReady to guard the form. An origin is labelled with its masked number but its
  // value comes from numberOf; a missing type is skipped and a missing currency is written as CLP.
  // Going back with the same account asks for a new login, with null for another account.
  return (
    <Card title="Transferencia">
      <form
        noValidate
        className="flex flex-col gap-4"
        onSubmit={event => {
          // Keeps the page in place, as in the login form, so the order goes out through the hook.
          event.preventDefault()
          // The order is built from the hook's fields, so what was typed must already have passed
          // through change.
          void transfer.order()
        }}
      >
        <Field label="Cuenta de origen" required>
          <NativeSelect
            value={fields.cuenta_origen}
            onChange={event => change({ cuenta_origen: event.target.value })}
            placeholder="Elegir cuenta"
            options={origins.map(entry => ({
              value: numberOf(entry),
              label: [entry.type, maskNumber(entry), formatMoney(entry.balance, entry.currency || 'CLP')]
                .filter(Boolean)
                .join(' · '),
            }))}
          />
        </Field>
        <Field label="Destino" required>
          <NativeSelect
            value={fields.cuenta_destino}
            onChange={event => change({ cuenta_destino: event.target.value })}
            placeholder="Elegir destino"
            options={destinations.map(({ account, name, institution }) => ({
              value: account,
              label: [name, account, institution].filter(Boolean).join(' · '),
            }))}
          />
        </Field>
        <Field
          label="Monto"
          required
          error={amount && 'error' in amount ? amount.error : undefined}
          hint={amount && 'shown' in amount ? `Se enviará ${amount.shown}` : undefined}
        >
          <Input
            inputMode="decimal"
            autoComplete="off"
            value={fields.monto}
            onChange={event => change({ monto: event.target.value })}
            placeholder="1.500.000"
          />
        </Field>
        <Field label="Concepto" required>
          <Input
            value={fields.concepto}
            onChange={event => change({ concepto: event.target.value })}
            maxLength={140}
            placeholder="Pago factura 1042"
          />
        </Field>
        <div className="flex flex-wrap justify-end gap-2">
          {error && (
            <Button variant="ghost" disabled={busy} onClick={() => transfer.chooseAccount(account)}>
              Volver a entrar
            </Button>
          )}
          <Button variant="outline" disabled={busy} onClick={() => transfer.chooseAccount(null)}>
            Otra cuenta
          </Button>
          <SubmitButton busy={busy} busyText="Enviando..." disabled={!isReady}>
            Enviar al banco
          </SubmitButton>
        </div>
      </form>
    </Card>
  )
}

/**
 * Takes just the outcome of sending, so it offers no way back into the form. A complaint replaces
 * the request to authorise, but an id can still come with it.
 */
function Authorisation({ sent: { id, devices, complaint } }: { sent: Transfer['sent'] }) {
  // The title and the "Abrir" link depend on the id alone, so a transfer that has one can be
  // opened even after a complaint. With no devices the sentence ends in a full stop and the list
  // stays empty. A device is called by its name, then its type, then "Dispositivo"; neither has to
  // exist or be unique, so the index is the key.
  return (
    <Card title={id ? `Transferencia #${id}` : 'Transferencia'} className="flex flex-col gap-4">
      {complaint ? (
        <Alert tone="error">{complaint}</Alert>
      ) : (
        <>
          <p>El banco espera que autorices la transferencia{devices.length > 0 ? ' en:' : '.'}</p>
          <ul className="flex flex-col gap-2">
            {devices.map(({ name, type }, index) => (
              <li key={index} className="flex items-center gap-3 rounded-md border border-border p-3">
                <Smartphone className="size-5 text-muted-foreground" aria-hidden />
                {name || type || 'Dispositivo'}
              </li>
            ))}
          </ul>
        </>
      )}
      <div className="flex justify-end gap-2">
        <ButtonLink variant="outline" href={route('contabilidad.transferencias.index')}>
          Ver transferencias
        </ButtonLink>
        {id && <ButtonLink href={route('contabilidad.transferencias.show', id)}>Abrir</ButtonLink>}
      </div>
    </Card>
  )
}
