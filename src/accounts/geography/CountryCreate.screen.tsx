import { useForm } from '@inertiajs/react'
import { useEffect, useEffectEvent, useState } from 'react'
import { announced } from '@/accounts/geography/announced'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { CountryFields, type CountryFormFields, fieldsOf } from '@/accounts/geography/CountryFields'
import { changeFields } from '@/accounts/geography/changeFields'
import { noteWaiting, sendWaitingCountries } from '@/accounts/geography/countryQueue'
import { openIfPossible } from '@/accounts/geography/openIfPossible'
import { useAfterChange } from '@/accounts/geography/useAfterChange'
import { readStored, removeStored, writeStored } from '@/lib/storage'
import { isQueued } from '@/offline/queue/queuedPage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import { Alert } from '@/ui/Alert'
import { appToast } from '@/ui/toast'

const DRAFT = 'paises_create_draft'

export default function CountryCreate() {
  const { isOnline } = useOnlineStatus()
  const form = useForm<CountryFormFields>(fieldsOf())
  const [justSaved, setJustSaved] = useState(false)
  const { data, isDirty, processing } = form
  const isWorthKeeping = Boolean(data.nombre_pais || data.abreviatura || data.codigo_telefonico)

  // What stands in the form is newer than any draft.
  const restoreDraft = useEffectEvent(() => {
    if (!isDirty) form.setData({ ...data, ...readStored<CountryFormFields>(DRAFT) })
  })
  useEffect(() => {
    if (isOnline) void sendWaitingCountries()
    else restoreDraft()
  }, [isOnline])

  useAfterChange(data, !isOnline && isWorthKeeping, 0, () => setJustSaved(writeStored(DRAFT, data)))
  useAfterChange(data, justSaved, 2000, () => setJustSaved(false))

  const list = route('paises.index')
  const submit = () => {
    if (isOnline) {
      const texts = {
        loading: 'Creando país...',
        success: 'País creado exitosamente',
        error: 'Error al crear el país',
      }
      return form.post(route('paises.store'), announced(texts, { onSaved: () => removeStored(DRAFT) }))
    }
    form.post(route('paises.store'), {
      onSuccess: page => {
        if (!isQueued(page)) return
        noteWaiting(page, { type: 'create' }, data)
        removeStored(DRAFT)
        form.reset()
        appToast.success('País guardado offline. Se sincronizará cuando tengas conexión.')
        openIfPossible(list)
      },
    })
  }
  return (
    <CatalogueFormPage
      title="Nuevo País"
      subtitle="Crear un nuevo país en el sistema"
      isOnline={isOnline}
      listHref={list}
      notices={!isOnline && <OfflineNotice justSaved={justSaved} />}
      cardTitle="Información del País"
      unsaved={isDirty}
      submitText={isOnline ? 'Crear País' : 'Guardar Offline'}
      busyText={isOnline ? 'Creando...' : 'Guardando...'}
      busy={processing}
      disabled={!isOnline && !data.nombre_pais.trim()}
      onSubmit={submit}
    >
      <CountryFields fields={data} errors={form.errors} onChange={changes => changeFields(form, changes)} />
    </CatalogueFormPage>
  )
}

function OfflineNotice({ justSaved }: { justSaved: boolean }) {
  return (
    <Alert tone="warning">
      Sin conexión. Los datos se guardarán localmente y se sincronizarán cuando vuelvas a estar online.
      {justSaved && <span className="ml-2 font-medium">✓ Borrador guardado</span>}
    </Alert>
  )
}
