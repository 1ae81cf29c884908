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
import { useLaterDelivery } from '@/accounts/geography/useLaterDelivery'
import { useOfflineDraft } from '@/accounts/geography/useOfflineDraft'
import { removeStored } from '@/lib/storage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Alert } from '@/ui/Alert'

const DRAFT = 'regiones_create_draft'

export default function RegionCreate({ paises }: { paises: CountryChoice[] }) {
  const { isOnline } = useOnlineStatus()
  const form = useForm<RegionFormFields>(fieldsOf())
  const { data, isDirty, processing } = form
  const hasDraft = useOfflineDraft(DRAFT, form, isOnline)
  const url = route('regiones.store')
  const delivery = useLaterDelivery(url, data, {
    isFinished: hasDraft && data.id_pais !== '' && data.nombre.trim() !== '',
    isOnline,
    draftKey: DRAFT,
  })

  const submit = () => {
    if (!isOnline) return alert('No puedes crear regiones sin conexión a internet')
    delivery.takeBack()
    const texts = {
      loading: 'Creando región...',
      success: 'Región creada exitosamente',
      error: 'Error al crear la región',
    }
    form.post(url, announced(texts, { onSaved: () => removeStored(DRAFT) }))
  }
  return (
    <CatalogueFormPage
      title="Nueva Región"
      subtitle="Crear una nueva región en el sistema"
      isOnline={isOnline}
      listHref={route('regiones.index')}
      notices={
        !isOnline && (
          <>
            <Alert tone="error">Sin conexión a internet. No puedes crear nuevas regiones sin conexión.</Alert>
            {hasDraft && (
              <Alert>
                Los datos se han guardado localmente. Se enviarán cuando se restablezca la conexión.
              </Alert>
            )}
          </>
        )
      }
      cardTitle="Información de la Región"
      unsaved={isDirty && !delivery.isDue}
      submitText="Crear Región"
      busy={processing}
      disabled={!isOnline}
      onSubmit={submit}
    >
      <RegionFields
        paises={paises}
        fields={data}
        errors={form.errors}
        onChange={changes => {
          delivery.takeBack()
          changeFields(form, changes)
        }}
        disabled={!isOnline}
      />
    </CatalogueFormPage>
  )
}
