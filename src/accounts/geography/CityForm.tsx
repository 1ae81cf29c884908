import { useForm } from '@inertiajs/react'
import { announced } from '@/accounts/geography/announced'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { CityFields, type CityFormFields, fieldsOf, type RegionChoice } from '@/accounts/geography/CityFields'
import { changeFields } from '@/accounts/geography/changeFields'
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import { useOfflineDraft } from '@/accounts/geography/useOfflineDraft'
import { removeStored } from '@/lib/storage'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { City } from '@/shell/places/geography'

export type CityChoices = { paises: CountryChoice[]; regiones: RegionChoice[] }

type CityFormProps = CityChoices & {
  city?: City
  title: string
  subtitle: string
  submitText: string
  draftKey: string
  method: 'post' | 'put'
  url: string
  texts: { loading: string; success: string; error: string; offline: string }
}

/** The form of a new city and of an old one: they differ in their words and in where they go. */
export function CityForm({ city, paises, regiones, draftKey, method, url, texts, ...words }: CityFormProps) {
  const { isOnline } = useOnlineStatus()
  const form = useForm<CityFormFields>(fieldsOf(city))
  const { data, isDirty, processing } = form
  useOfflineDraft(draftKey, form, isOnline)

  const submit = () => {
    if (!isOnline) return alert(texts.offline)
    form.submit(method, url, announced(texts, { onSaved: () => removeStored(draftKey) }))
  }
  return (
    <CatalogueFormPage
      {...words}
      isOnline={isOnline}
      listHref={route('ciudades.index')}
      cardTitle="Información de la Ciudad"
      unsaved={isDirty}
      busy={processing}
      onSubmit={submit}
    >
      <CityFields
        paises={paises}
        regiones={regiones}
        fields={data}
        errors={form.errors}
        onChange={changes => changeFields(form, changes)}
      />
    </CatalogueFormPage>
  )
}
