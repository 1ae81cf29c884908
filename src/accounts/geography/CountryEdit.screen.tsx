import { useForm } from '@inertiajs/react'
import { announced } from '@/accounts/geography/announced'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { CountryFields, type CountryFormFields, fieldsOf } from '@/accounts/geography/CountryFields'
import { changeFields } from '@/accounts/geography/changeFields'
import { noteWaiting } from '@/accounts/geography/countryQueue'
import { openIfPossible } from '@/accounts/geography/openIfPossible'
import { useOfflineDraft } from '@/accounts/geography/useOfflineDraft'
import { removeStored } from '@/lib/storage'
import { isQueued } from '@/offline/queue/queuedPage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { Country } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'
import { appToast } from '@/ui/toast'

export default function CountryEdit({ pais }: { pais: Country }) {
  const draft = `paises_edit_draft_${pais.id}`
  const { isOnline } = useOnlineStatus()
  const form = useForm<CountryFormFields>(fieldsOf(pais))
  const { data, isDirty, processing } = form
  useOfflineDraft(draft, form, isOnline)

  const list = route('paises.index')
  const submit = () => {
    const url = route('paises.update', pais.id)
    if (isOnline) {
      const texts = {
        loading: 'Actualizando país...',
        success: 'País actualizado exitosamente',
        error: 'Error al actualizar el país',
      }
      return form.put(url, announced(texts, { onSaved: () => removeStored(draft) }))
    }
    form.put(url, {
      onSuccess: page => {
        if (!isQueued(page)) return
        noteWaiting(page, { type: 'update', paisId: pais.id }, data)
        removeStored(draft)
        appToast.success('Cambios guardados offline. Se sincronizarán cuando tengas conexión.')
        openIfPossible(list)
      },
    })
  }
  return (
    <CatalogueFormPage
      title="Editar País"
      subtitle={pais.nombre_pais}
      isOnline={isOnline}
      listHref={list}
      notices={
        !isOnline && (
          <Alert tone="warning">
            Sin conexión. Los datos se guardarán localmente y se sincronizarán cuando vuelvas a estar online.
          </Alert>
        )
      }
      cardTitle="Información del País"
      unsaved={isDirty}
      submitText={isOnline ? 'Actualizar País' : 'Guardar Offline'}
      busy={processing}
      // What is queued already needs no second copy.
      disabled={!isOnline && !isDirty}
      onSubmit={submit}
    >
      <CountryFields fields={data} errors={form.errors} onChange={changes => changeFields(form, changes)} />
    </CatalogueFormPage>
  )
}
