import { useForm } from '@inertiajs/react'
import { announced } from '@/accounts/geography/announced'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import type { RegionChoice } from '@/accounts/geography/CityFields'
import { CommuneFields, type CommuneFormFields, fieldsOf } from '@/accounts/geography/CommuneFields'
import { changeFields } from '@/accounts/geography/changeFields'
import { useAfterChange } from '@/accounts/geography/useAfterChange'
import { useConnection } from '@/accounts/geography/useConnection'
import { useTimedDraft } from '@/accounts/geography/useTimedDraft'
import { formatTime } from '@/lib/format'
import { forgetWhenSent } from '@/offline/queue/forgetWhenSent'
import { isQueued } from '@/offline/queue/queuedPage'
import type { Commune } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'
import { appToast } from '@/ui/toast'

const AUTOSAVE_MS = 10_000

type CommuneFormProps = {
  commune?: Commune
  regiones: Omit<RegionChoice, 'id_pais'>[]
  title: string
  subtitle: string
  submitText: string
  draftKey: string
  method: 'post' | 'put'
  url: string
  texts: { loading: string; success: string; error: string; offline: string }
}

/** The form of a new commune and of an old one: they differ in their words and in where they go. */
export function CommuneForm({ commune, regiones, draftKey, method, url, texts, ...words }: CommuneFormProps) {
  const isOnline = useConnection()
  const draft = useTimedDraft<CommuneFormFields>(draftKey, commune?.updated_at)
  const form = useForm<CommuneFormFields>(() => ({ ...fieldsOf(commune), ...draft.found }))
  const { data, isDirty, processing } = form
  const isWorthKeeping = commune ? isDirty : Boolean(data.region_id || data.nombre || data.codigo)
  useAfterChange(data, isWorthKeeping, AUTOSAVE_MS, () => draft.keep(data))

  const change = (changes: Partial<CommuneFormFields>) => changeFields(form, changes)
  const submit = () => {
    if (isOnline) {
      const onFailed = () => isWorthKeeping && draft.keep(data)
      return form.submit(method, url, announced(texts, { onSaved: draft.forget, onFailed }))
    }
    appToast.error(texts.offline)
    form.submit(method, url, {
      onSuccess: page => {
        if (!isQueued(page)) return
        forgetWhenSent(page, ...draft.keys)
        if (!commune) form.setData(fieldsOf())
      },
    })
  }
  return (
    <CatalogueFormPage
      {...words}
      listHref={route('comunas.index')}
      backLabel="Volver a Comunas"
      notices={
        <>
          {!isOnline && (
            <Alert tone="warning">Sin conexión a internet. Los cambios se guardarán localmente.</Alert>
          )}
          {draft.savedAt && <Alert>Borrador guardado automáticamente: {formatTime(draft.savedAt)}</Alert>}
        </>
      }
      cardTitle="Información de la Comuna"
      unsaved={isDirty}
      busy={processing}
      disabled={!isOnline}
      onSubmit={submit}
    >
      <CommuneFields
        regiones={regiones}
        fields={data}
        errors={form.errors}
        onChange={change}
        busy={processing}
        isOnline={isOnline}
      />
    </CatalogueFormPage>
  )
}
