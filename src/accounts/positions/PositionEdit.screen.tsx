/*
 * Page for editing a position, with the same inputs as for creating one. The values come from the
 * record through fieldsOf, live in the form object while they are edited, and go by PUT to the
 * address of that record.
 */
import type { Position } from '@/accounts/model/positions'
import { type AreaChoice, fieldsOf, PositionFields } from '@/accounts/positions/PositionFields'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import { backAction } from '@/shell/PageHeader'

export default function PositionEdit({ cargo, areas = [] }: { cargo: Position; areas?: AreaChoice[] }) {
  // fieldsOf picks just the four editable fields, so the id is not among the form's values and has
  // to come from cargo when the address is built.
  const form = useOfflineForm(fieldsOf(cargo), { isEdit: true })
  const list = route('cargos.index')
  return (
    <OfflineFormPage
      form={form}
      title="Editar Cargo"
      description="Modifica la información del cargo seleccionado"
      actions={[backAction(list)]}
      cardTitle="Información del Cargo"
      keptText="Los cambios se han guardado localmente y se sincronizarán cuando se restablezca la conexión."
      submitText="Actualizar Cargo"
      cancelHref={list}
      onSubmit={() => form.send('PUT', route('cargos.update', cargo.id))}
    >
      <PositionFields areas={areas} fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
