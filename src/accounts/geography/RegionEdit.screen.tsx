import { useForm } from '@inertiajs/react'
import { announced } from '@/accounts/geography/announced'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { changeFields } from '@/accounts/geography/changeFields'
import {
  type CountryChoice,
  fieldsOf,
  RegionFields,
  type RegionFormFields,
} from '@/accounts/geography/RegionFields'
import { useOfflineDraft } from '@/accounts/geography/useOfflineDraft'
import { removeStored } from '@/lib/storage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { Region } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

export default function RegionEdit({ region, paises }: { region: Region; paises: CountryChoice[] }) {
  const draft = `regiones_edit_${region.id}`
  const { isOnline } = useOnlineStatus()
  const form = useForm<RegionFormFields>(fieldsOf(region))
  const { data, isDirty, processing } = form
  useOfflineDraft(draft, form, isOnline)

  const submit = () => {
    if (!isOnline) return alert('No puedes actualizar regiones sin conexión a internet')
    const texts = {
      loading: 'Actualizando región...',
      success: 'Región actualizada exitosamente',
      error: 'Error al actualizar la región',
    }
    form.put(route('regiones.update', region.id), announced(texts, { onSaved: () => removeStored(draft) }))
  }
  return (
    <CatalogueFormPage
      title="Editar Región"
      subtitle={region.nombre}
      isOnline={isOnline}
      listHref={route('regiones.index')}
      notices={
        !isOnline && (
          <Alert tone="error">Sin conexión a internet. No puedes actualizar regiones sin conexión.</Alert>
        )
      }
      cardTitle="Información de la Región"
      unsaved={isDirty}
      submitText="Actualizar Región"
      busy={processing}
      disabled={!isOnline}
      onSubmit={submit}
    >
      <RegionFields
        paises={paises}
        fields={data}
        errors={form.errors}
        onChange={changes => changeFields(form, changes)}
        disabled={!isOnline}
      />
    </CatalogueFormPage>
  )
}
