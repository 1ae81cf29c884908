/*
 * Edits the whole role-to-account mapping as one form. Rows come from accountMappingKeys, so that
 * list fixes which roles appear and in what order. A choice in a row changes the form's fields,
 * and nothing is sent until the form is submitted, when the mapping goes out in a single PUT.
 */
import { Head } from '@inertiajs/react'
import { SlidersHorizontal } from 'lucide-react'
import type { AccountOption } from '@/accounting/model/accounts'
import { type AccountMapping, accountMappingKeys } from '@/accounting/model/mapping'
import { MapeoCuentaRow } from '@/accounting/settings/MapeoCuentaRow'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { PageHeader } from '@/shell/PageHeader'
import { SubmitButton } from '@/ui/Button'

/**
 * The full cuentas list is given to each row, which narrows it to its own kind.
 */
type MapeoCuentasIndexProps = { mapeo: AccountMapping; cuentas: AccountOption[] }

export default function MapeoCuentasIndex({ mapeo, cuentas }: MapeoCuentasIndexProps) {
  // The fields are read by role key, starting from mapeo, and errors are looked up under the same
  // keys.
  const form = useWriteForm(mapeo, { isEdit: true })
  // Counted on the form's fields rather than on mapeo, so the badge follows choices not yet saved:
  // with three roles empty it reads "3 sin asignar", and filling one makes it 2.
  const missing = accountMappingKeys.filter(([key]) => !form.fields[key]).length
  return (
    <AppLayout
      header={
        <PageHeader
          title="Mapeo de Cuentas"
          subtitle="Las cuentas que el sistema usa por su cuenta"
          icon={<SlidersHorizontal />}
          badge={missing > 0 ? `${missing} sin asignar` : undefined}
        />
      }
    >
      <Head title="Mapeo de Cuentas" />
      <FormCard
        draft={form.draft}
        waiting={form.waiting}
        onSubmit={() =>
          form.send('PUT', route('contabilidad.configuracion.mapeo-cuentas.update'), {
            queuedAs: { title: 'Cambiar el mapeo de cuentas' },
          })
        }
        footer={
          <div className="flex justify-end">
            <SubmitButton busy={form.busy} busyText="Guardando...">
              Guardar Mapeo
            </SubmitButton>
          </div>
        }
      >
        <ul className="flex flex-col gap-2">
          {accountMappingKeys.map(([key]) => (
            <MapeoCuentaRow
              key={key}
              clave={key}
              valor={form.fields[key]}
              onChange={(role, account) => form.change({ [role]: account })}
              cuentasDisponibles={cuentas}
              error={form.errors[key]}
            />
          ))}
        </ul>
      </FormCard>
    </AppLayout>
  )
}
