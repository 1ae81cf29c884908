/*
 * Page for changing an account: cuenta supplies the starting values, which go by PUT to the update
 * route for its id. No onKind is passed, so another kind leaves naturaleza alone. The titles keep
 * the stored code while the field is being edited.
 */
import { type AccountChoices, AccountForm } from '@/accounting/accounts/AccountForm'
import { accountFields } from '@/accounting/accounts/accountFields'
import type { LedgerAccountRecord } from '@/accounting/model/accounts'
import { useWriteForm } from '@/shell/forms/useWriteForm'

export default function CuentaContableEdit({
  cuenta,
  ...choices
}: AccountChoices & { cuenta: LedgerAccountRecord }) {
  const form = useWriteForm(() => accountFields(cuenta), { isEdit: true })
  return (
    <AccountForm
      title={`Editar Cuenta: ${cuenta.codigo}`}
      subtitle={cuenta.nombre}
      tab={`Editar ${cuenta.codigo}`}
      form={form}
      choices={choices}
      submitText="Actualizar Cuenta"
      onSubmit={() =>
        form.send('PUT', route('contabilidad.plan-cuentas.update', cuenta.id), {
          queuedAs: { title: `Cambiar la cuenta ${cuenta.codigo}` },
        })
      }
    />
  )
}
