/*
 * Edits an existing area with the same fields as its creation. The page frame comes from
 * `OfflineFormPage`, which gets the whole form object, while the address and the PUT are decided
 * here.
 */
import { AreaFields, fieldsOf } from '@/accounts/areas/AreaFields'
import type { Area } from '@/accounts/model/positions'
import { OfflineFormPage } from '@/shell/forms/OfflineFormPage'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'

export default function AreaEdit({ area }: { area: Area }) {
  // The form starts from the values of the area it was given, with nulls already turned into what
  // the inputs need.
  const form = useOfflineForm(fieldsOf(area), { isEdit: true })
  return (
    <OfflineFormPage
      form={form}
      title="Editar Área"
      description="Modifica la información del área seleccionada"
      cardTitle="Información del Área"
      keptText="Los cambios se han guardado localmente y se sincronizarán cuando se restablezca la conexión."
      submitText="Actualizar Área"
      cancelHref={route('areas.index')}
      onSubmit={() => form.send('PUT', route('areas.update', area.id))}
    >
      <AreaFields fields={form.fields} errors={form.errors} onChange={form.change} />
    </OfflineFormPage>
  )
}
