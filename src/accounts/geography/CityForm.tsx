/*
 * Joins values, inputs and page frame into one form for creating and editing a city.
 * `useOfflineForm` holds the values and errors, `CityFields` shows them and feeds edits back
 * through `form.change`, and a submit sends them with the caller's method and URL.
 */
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { CityFields, fieldsOf, type RegionChoice } from '@/accounts/geography/CityFields'
import type { CountryChoice } from '@/accounts/geography/RegionFields'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import type { Words } from '@/shell/forms/write'
import type { City } from '@/shell/places/geography'

export type CityChoices = { paises: CountryChoice[]; regiones: RegionChoice[] }

type CityFormProps = CityChoices & {
  city?: City
  title: string
  subtitle: string
  submitText: string
  method: 'POST' | 'PUT'
  url: string
  words: Words
  /**
   * Shown in an alert when the form is submitted without a connection; `form.send` is not called
   * then.
   */
  offlineText: string
}

/** The form of a new city and of an old one: they differ in their words and in where they go. */
export function CityForm({
  city,
  paises,
  regiones,
  method,
  url,
  words,
  offlineText,
  ...titles
}: CityFormProps) {
  // The method decides whether this counts as an edit, while `city` just fills the starting
  // values, so a caller must pass the two to match.
  const form = useOfflineForm(fieldsOf(city), { isEdit: method === 'PUT' })
  return (
    <CatalogueFormPage
      {...titles}
      form={form}
      listHref={route('ciudades.index')}
      cardTitle="Información de la Ciudad"
      onSubmit={() => (form.isOnline ? void form.send(method, url, words) : alert(offlineText))}
    >
      <CityFields
        paises={paises}
        regiones={regiones}
        fields={form.fields}
        errors={form.errors}
        onChange={form.change}
      />
    </CatalogueFormPage>
  )
}
