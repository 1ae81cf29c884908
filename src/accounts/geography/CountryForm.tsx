/*
 * Runs the form for creating and editing a country, and lets it be submitted without a connection.
 * `useOfflineForm` holds the values and sends them; its outcome tells whether the write was
 * queued, and in that case this form goes back to the list by itself. Offline, the notice, the
 * button's text and the condition for sending change too, and a name that is blank or just spaces
 * keeps the button disabled.
 */
import { router } from '@inertiajs/react'
import { CatalogueFormPage } from '@/accounts/geography/CatalogueFormPage'
import { CountryFields, fieldsOf } from '@/accounts/geography/CountryFields'
import { useWaitingCountries } from '@/accounts/geography/useWaitingCountries'
import { useOfflineForm } from '@/shell/forms/useOfflineForm'
import type { Words } from '@/shell/forms/write'
import type { Country } from '@/shell/places/geography'
import { Alert } from '@/ui/Alert'

type CountryFormProps = {
  country?: Country
  title: string
  subtitle: string
  submitText: string
  method: 'POST' | 'PUT'
  url: string
  words: Words
}

/** The form of a new country and of an old one. Without a connection it waits in the queue. */
export function CountryForm({ country, submitText, method, url, words, ...titles }: CountryFormProps) {
  useWaitingCountries()
  const form = useOfflineForm(fieldsOf(country), { isEdit: method === 'PUT' })
  const { fields, isOnline } = form
  const list = route('paises.index')
  const submit = async () => {
    // Adds a title for the queue to the caller's words, made from the name at the time of
    // submitting, such as `País Chile`.
    const outcome = await form.send(method, url, {
      ...words,
      queuedAs: { title: `País ${fields.nombre_pais}` },
    })
    // Any other outcome ends here, with the fields untouched by this handler.
    if (outcome.kind !== 'queued') return
    // Has to come before the visit: if the list cannot be reached, this page stays, and a filled
    // form would invite sending the same new country twice. An edited country keeps its values.
    if (!country) form.reset()
    // It may be out of reach: then this page stays.
    router.visit(list, { onNetworkError: () => false })
  }
  return (
    <CatalogueFormPage
      {...titles}
      form={form}
      listHref={list}
      notices={
        !isOnline && (
          <Alert tone="warning">
            Sin conexión. Los datos se guardarán localmente y se sincronizarán cuando vuelvas a estar online.
            {form.kept === 'draft' && <span className="ml-2 font-medium">✓ Borrador guardado</span>}
          </Alert>
        )
      }
      cardTitle="Información del País"
      submitText={isOnline ? submitText : 'Guardar Offline'}
      // What is queued already needs no second copy.
      disabled={!form.canSend || (!isOnline && !fields.nombre_pais.trim())}
      onSubmit={submit}
    >
      <CountryFields fields={fields} errors={form.errors} onChange={form.change} />
    </CatalogueFormPage>
  )
}
