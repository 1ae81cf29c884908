/*
 * Asks for the details of a new country, region or city, posts them and gives the created record
 * to whoever waits for it. The kind of the place picks title, route and fields from one table, and
 * is also the key under which the reply holds the record. After success onCreated runs before
 * onClose; with any other outcome the dialog stays open.
 */
import { FormDialog } from '@/shell/forms/FormDialog'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import type { City, Country, Region } from '@/shell/places/geography'
import { Field, Input } from '@/ui/Field'

/** What is missing from the catalogue, where it lies, and who waits for it. */
export type NewPlace =
  | { kind: 'pais'; within?: undefined; onCreated: (country: Country) => void }
  | { kind: 'region'; within: { id_pais: number }; onCreated: (region: Region) => void }
  | { kind: 'ciudad'; within: { id_pais: number; id_region: number }; onCreated: (city: City) => void }

type FieldText = { name: string; label: string; placeholder?: string; maxLength?: number; required?: true }

/**
 * Each field name serves as the key in the texts, in the request body and in the errors, so a
 * field added here needs its entry in TEXTS as well.
 */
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

/**
 * One set of empty texts covers all three forms; submit() picks out those that the present form
 * shows.
 */
const TEXTS: Record<string, string> = {
  nombre_pais: '',
  abreviatura: '',
  codigo_telefonico: '',
  nombre: '',
  nombre_ciudad: '',
}

export function NewPlaceDialog({ place, onClose }: { place: NewPlace; onClose: () => void }) {
  const { title, store, fields } = FORMS[place.kind]
  const { fields: texts, errors, change, sendJson, busy, reset } = useWriteForm(TEXTS, { of: place.kind })
  const close = () => {
    reset()
    onClose()
  }
  const submit = async () => {
    // For a city only nombre_ciudad is taken, and id_pais and id_region join it from within. A
    // country has no within, and spreading undefined adds nothing.
    const typed = Object.fromEntries(fields.map(({ name }) => [name, texts[name]]))
    const outcome = await sendJson<Record<string, unknown>>('POST', route(store), {
      body: { ...typed, ...place.within, estado: true },
      failed: 'No se pudo guardar.',
    })
    if (outcome.kind !== 'recorded') return
    // TypeScript can't tell which member of the union this is, so onCreated wants a value that
    // fits all three. The record is really of the one kind that was asked for.
    place.onCreated(outcome.data[place.kind] as Country & Region & City)
    onClose()
  }

  return (
    <FormDialog
      open
      onClose={close}
      title={title}
      submitText="Guardar"
      busy={busy}
      onSubmit={() => void submit()}
      checksItself
    >
      {fields.map(({ name, label, required, ...input }) => (
        <Field key={name} label={label} required={required} error={errors[name]}>
          <Input
            value={texts[name] ?? ''}
            onChange={event => change({ [name]: event.target.value })}
            {...input}
          />
        </Field>
      ))}
    </FormDialog>
  )
}
