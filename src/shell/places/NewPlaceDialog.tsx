import { useState } from 'react'
import { request, serverMessage } from '@/lib/http'
import { FormDialog } from '@/shell/forms/FormDialog'
import type { City, Country, Region } from '@/shell/places/geography'
import { Field, Input } from '@/ui/Field'
import { appToast } from '@/ui/toast'

/** What is missing from the catalogue, where it lies, and who waits for it. */
export type NewPlace =
  | { kind: 'pais'; within?: undefined; onCreated: (country: Country) => void }
  | { kind: 'region'; within: { id_pais: number }; onCreated: (region: Region) => void }
  | { kind: 'ciudad'; within: { id_pais: number; id_region: number }; onCreated: (city: City) => void }

type FieldText = { name: string; label: string; placeholder?: string; maxLength?: number; required?: true }

const FORMS: Record<NewPlace['kind'], { title: string; store: string; fields: FieldText[] }> = {
  pais: {
    title: 'Agregar país',
    store: 'paises.store',
    fields: [
      { name: 'nombre_pais', label: 'Nombre del País', required: true },
      { name: 'abreviatura', label: 'Abreviatura', placeholder: 'Ej: CL, CO, EC', maxLength: 3 },
      { name: 'codigo_telefonico', label: 'Código Telefónico', placeholder: 'Ej: +593, +56, +57' },
    ],
  },
  region: {
    title: 'Agregar región',
    store: 'regiones.store',
    fields: [{ name: 'nombre', label: 'Nombre', required: true }],
  },
  ciudad: {
    title: 'Agregar ciudad',
    store: 'ciudades.store',
    fields: [{ name: 'nombre_ciudad', label: 'Nombre de la Ciudad', required: true }],
  },
}

type Reply = { errors?: Record<string, string | string[]> } & Record<string, unknown>

export function NewPlaceDialog({ place, onClose }: { place: NewPlace; onClose: () => void }) {
  const { title, store, fields } = FORMS[place.kind]
  const [texts, setTexts] = useState<Record<string, string>>({})
  const [errors, setErrors] = useState<Reply['errors']>({})
  const [busy, setBusy] = useState(false)

  const submit = async () => {
    setBusy(true)
    try {
      const body = { ...texts, ...place.within, estado: true }
      const { ok, data } = await request<Reply>('POST', route(store), { body })
      if (ok) {
        place.onCreated(data[place.kind] as Country & Region & City)
        return onClose()
      }
      setErrors(data.errors ?? {})
      if (!data.errors) appToast.error(serverMessage(data) ?? 'No se pudo guardar.')
    } catch {
      appToast.error('No se pudo guardar. Revisa tu conexión.')
    }
    setBusy(false)
  }

  return (
    <FormDialog
      open
      onClose={onClose}
      title={title}
      submitText="Guardar"
      busy={busy}
      onSubmit={submit}
      checksItself
    >
      {fields.map(({ name, label, required, ...input }) => (
        <Field key={name} label={label} required={required} error={[errors?.[name]].flat()[0]}>
          <Input
            value={texts[name] ?? ''}
            onChange={event => setTexts(now => ({ ...now, [name]: event.target.value }))}
            {...input}
          />
        </Field>
      ))}
    </FormDialog>
  )
}
