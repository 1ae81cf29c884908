/*
 * Page for creating a position, with a form that starts from the defaults of fieldsOf and is
 * posted to cargos.store. The form object holds values and errors; PositionFields shows them and
 * hands changes back, and OfflineFormPage calls for the sending.
 */
import { type AreaChoice, fieldsOf, PositionFields } from '@/accounts/positions/PositionFields'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

export default function PositionCreate({ areas = [] }: { areas?: AreaChoice[] }) {
  const form = useOfflineForm(fieldsOf())
  // Serves both the back action in the header and the cancel link.
  const list = route('cargos.index')
  return (
    <OfflineFormPage
      form={form}
      title="Crear Cargo"
      description="Crear un nuevo cargo organizacional"
      actions={[backAction(list)]}
      cardTitle="Información del Cargo"
      keptText="Los datos se han guardado localmente y se enviarán cuando se restablezca la conexión."
      submitText="Crear Cargo"
      cancelHref={list}
      onSubmit={() => form.send('POST', route('cargos.store'))}
    >
      <PositionFields areas={areas} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
