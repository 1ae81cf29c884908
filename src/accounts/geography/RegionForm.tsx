/*
 * Joins the region fields to the offline form and to the page around them, for creating and
 * editing alike. An edit and a submit both first take back a delivery that may be queued already,
 * and then act on the form. While there is no connection the inputs are disabled and a notice says
 * why.
 */
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import {
  type CountryChoice,
  fieldsOf,
  RegionFields,
  type RegionFormFields,
} from '@/accounts/geography/RegionFields'
import { useLaterDelivery } from '@/accounts/geography/useLaterDelivery'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import type { Words } from '@/shell/forms/write'
import type { Region } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

type RegionFormProps = {
  region?: Region
  paises: CountryChoice[]
  title: string
  subtitle: string
  submitText: string
  method: 'POST' | 'PUT'
  url: string
  words: Words
  offlineText: string
}

/** The form of a new region and of an old one. Without a connection nobody goes on with it. */
export function RegionForm({ region, paises, method, url, words, offlineText, ...titles }: RegionFormProps) {
  const form = useOfflineForm(fieldsOf(region), { isEdit: method === 'PUT' })
  const { fields, isOnline } = form
  // A new region is finished once it has a country and a name of more than spaces: '  ' trims to
  // '' and does not count. With a region given this stays false, so edits are not delivered later
  // from here.
  const isFinished = !region && fields.id_pais !== '' && fields.nombre.trim() !== ''
  const takeBack = useLaterDelivery(form, isFinished, () => void form.send(method, url))
  const change = (changes: Partial<RegionFormFields>) => {
    // Comes before the edit, because the queued copy holds the values from before it and would go
    // out with them.
    takeBack()
    form.change(changes)
  }
  const submit = () => {
    // Without this the region could go out twice, once from the queue and once from here.
    takeBack()
    void form.send(method, url, words)
  }
  return (
    <CatalogueFormPage
      {...titles}
      form={form}
      listHref={route('regiones.index')}
      notices={
        !isOnline && (
          <>
            <Alert tone="error">Sin conexión a internet. {offlineText}</Alert>
            {form.kept === 'queued' && (
              <Alert>
                Los datos se han guardado localmente. Se enviarán cuando se restablezca la conexión.
              </Alert>
            )}
          </>
        )
      }
      cardTitle="Información de la Región"
      disabled={!isOnline}
      onSubmit={submit}
    >
      <RegionFields
        paises={paises}
        fields={fields}
        errors={form.errors}
        onChange={change}
        disabled={!isOnline}
      />
    </CatalogueFormPage>
  )
}
