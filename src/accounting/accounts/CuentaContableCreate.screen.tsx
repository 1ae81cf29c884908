/*
 * Page for adding an account: it starts from accountFields without a record and posts to the store
 * route. Choosing a kind also presets naturaleza, 'deudora' where growsByDebit holds and
 * 'acreedora' otherwise, which the user can still change afterwards.
 */
import { type AccountChoices, AccountForm } from '@/accounting/accounts/AccountForm'
import { accountFields } from '@/accounting/accounts/accountFields'
import { growsByDebit } from '@/accounting/model/accounts'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CuentaContableCreate(choices: AccountChoices) {
  const form = useWriteForm(accountFields)
  return (
    <AccountForm
      title="Nueva Cuenta Contable"
      subtitle="Agregar una cuenta al plan de cuentas"
      tab="Nueva Cuenta Contable"
      form={form}
      choices={choices}
      onKind={kind => ({ naturaleza: growsByDebit(kind) ? 'deudora' : 'acreedora' })}
      hasExamples
      submitText="Guardar Cuenta"
      onSubmit={() =>
        form.send('POST', route('contabilidad.plan-cuentas.store'), {
          queuedAs: { title: `Crear la cuenta ${form.fields.codigo}` },
        })
      }
    />
  )
}
