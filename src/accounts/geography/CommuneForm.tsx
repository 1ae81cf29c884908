/*
 * Joins values, inputs and page frame into one form for creating and editing a commune.
 * `useOfflineForm` holds the values and errors, `CommuneFields` edits them, and a submit sends
 * them with the caller's method and URL. Without a connection a warning stands above the card and
 * the send button is disabled.
 */
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import type { RegionChoice } from '@/accounts/geography/CityFields'
import { CommuneFields, fieldsOf } from '@/accounts/geography/CommuneFields'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import type { Words } from '@/shell/forms/write'
import type { Commune } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

type CommuneFormProps = {
  commune?: Commune
  regiones: Omit<RegionChoice, 'id_pais'>[]
  title: string
  subtitle: string
  submitText: string
  method: 'POST' | 'PUT'
  url: string
  words: Words
}

/** The form of a new commune and of an old one: they differ in their words and in where they go. */
export function CommuneForm({ commune, regiones, method, url, words, ...titles }: CommuneFormProps) {
  // PUT marks an edit, whether or not a `commune` was passed, so the two have to go together.
  const form = useOfflineForm(fieldsOf(commune), { isEdit: method === 'PUT' })
  // `busy` is read here for the inputs; the page frame takes its own from `form`.
  const { isOnline, busy } = form
  return (
    <CatalogueFormPage
      {...titles}
      form={form}
      listHref={route('comunas.index')}
      backLabel="Volver a Comunas"
      notices={
        !isOnline && (
          <Alert tone="warning">Sin conexión a internet. Los cambios se guardarán localmente.</Alert>
        )
      }
      cardTitle="Información de la Comuna"
      disabled={!isOnline}
      onSubmit={() => void form.send(method, url, words)}
    >
      <CommuneFields
        regiones={regiones}
        fields={form.fields}
        errors={form.errors}
        onChange={form.change}
        busy={busy}
        isOnline={isOnline}
      />
    </CatalogueFormPage>
  )
}
