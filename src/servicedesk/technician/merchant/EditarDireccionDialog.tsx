/*
 * Edits the confirmed address of an incident's merchant, with region and commune chosen from lists
 * that are looked up. The form stores names, not ids: the region's name leads to its id, and that
 * id to the list of communes. Saving first checks the needed fields itself, then sends, and closes
 * the dialog only if isDone accepts the outcome. A name that is missing from a list stays
 * selectable, so an existing address isn't lost on opening.
 */
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { CONFIRMED_ADDRESS, type Location } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input, NativeSelect } from '@/ui/Field'

/** An address that somebody confirmed, by the names of its region and commune. */
type ConfirmedAddress = Record<
  | 'region_validada'
  | 'comuna_validada'
  | 'ciudad_validada'
  | 'direccion_validada'
  | 'numero_validado'
  | 'local_validado',
  string
>

/**
 * City and unit are left out because they are optional. The const assertion gives errorOf its
 * exact names, so it can't be asked about an optional field.
 */
const NEEDED = ['region_validada', 'comuna_validada', 'direccion_validada', 'numero_validado'] as const

/**
 * The id serves only to ask for a region's communes; nombre is what the form keeps and sends.
 */
type Place = { id: number; nombre: string }

type EditarDireccionDialogProps = {
  open: boolean
  onClose: () => void
  /** The incident whose merchant it is. */
  incidente: number
  /** What the fields begin with. */
  address: Pick<Location, keyof ConfirmedAddress>
  title?: string
  description?: string
  /** Said aloud when something that is needed is missing; the fields say it in any case. */
  complaint?: string
}

/** Corrects where a merchant is. Regions and communes that the lists don't have stay as they were entered. */
export function EditarDireccionDialog({
  open,
  onClose,
  incidente,
  address,
  title = 'Editar Dirección',
  description = 'Actualiza los datos de dirección del comercio',
  complaint,
}: EditarDireccionDialogProps) {
  // Null and undefined become empty strings, which the inputs need as values and which save can
  // trim without a check.
  const present = (): ConfirmedAddress => ({
    region_validada: address.region_validada ?? '',
    comuna_validada: address.comuna_validada ?? '',
    ciudad_validada: address.ciudad_validada ?? '',
    direccion_validada: address.direccion_validada ?? '',
    numero_validado: address.numero_validado ?? '',
    local_validado: address.local_validado ?? '',
  })
  const form = useDialogForm(open, present, { isEdit: true, together: CONFIRMED_ADDRESS })
  const { fields, change } = form
  // False until a save finds something missing, so the form doesn't open full of complaints. After
  // that each message goes away as its field is filled, because errorOf looks at the present
  // value.
  const [showsMissing, setShowsMissing] = useState(false)

  // There is no address to look up while the dialog is closed, so the list is asked for only once
  // it opens.
  const regions = useLookup<Place[]>(open ? '/api/v1/geografia/regiones' : null)
  // Matched by the exact name. A region that the list doesn't have gives undefined, and then no
  // communes are looked up.
  const region = listOf(regions.data).find(({ nombre }) => nombre === fields.region_validada)
  const communes = useLookup<Place[]>(region ? `/api/v1/geografia/regiones/${region.id}/comunas` : null)
  // Includes the commune already chosen, so it is empty only when there is neither a list nor a
  // choice; the select is disabled in that case.
  const communeNames = namesWith(communes.data, fields.comuna_validada)

  const save = async () => {
    // Trimmed, so a field with nothing but spaces counts as missing.
    const isMissing = NEEDED.some(name => !fields[name].trim())
    setShowsMissing(isMissing)
    // Nothing is sent. The alert appears only if the caller gave a complaint; the fields show what
    // is missing either way.
    if (isMissing) return complaint && alert(complaint)
    // Within save this name means the URL to post to and hides the address prop.
    const address = route('qpl.mi-panel.actualizar-direccion', incidente)
    const outcome = await form.send('POST', address, {
      success: 'Dirección actualizada',
      queuedAs: { title: `Dirección: ${fields.direccion_validada} ${fields.numero_validado}` },
    })
    if (isDone(outcome)) onClose()
  }
  // An error held by the form goes before the local message about missing data.
  const errorOf = (name: (typeof NEEDED)[number]) =>
    form.errors[name] ?? (showsMissing && !fields[name].trim() ? 'Falta este dato.' : undefined)
  // The region doesn't take its handler from here, because a new region must also empty the
  // commune. Otherwise the old one would stay chosen, and namesWith would go on offering it under
  // the wrong region.
  const input = (name: keyof ConfirmedAddress) => ({
    value: fields[name],
    onChange: (event: { target: { value: string } }) => change({ [name]: event.target.value }),
  })

  return (
    <FormDialog
      form={form}
      open={open}
      onClose={onClose}
      title={title}
      description={description}
      layout="grid grid-cols-2 gap-4"
      submitText="Guardar"
      busy={form.busy}
      onSubmit={save}
      checksItself
    >
      <Field
        label="Región"
        required
        error={regions.error ? 'Error al cargar regiones' : errorOf('region_validada')}
        className="max-phone:col-span-full"
      >
        <NativeSelect
          placeholder={regions.loading ? 'Cargando...' : 'Selecciona región'}
          disabled={regions.loading}
          options={namesWith(regions.data, fields.region_validada)}
          value={fields.region_validada}
          onChange={event => change({ region_validada: event.target.value, comuna_validada: '' })}
        />
      </Field>
      <Field label="Comuna" required error={errorOf('comuna_validada')} className="max-phone:col-span-full">
        <NativeSelect
          placeholder={communes.loading ? 'Cargando...' : 'Selecciona comuna'}
          disabled={communes.loading || communeNames.length === 0}
          options={communeNames}
          {...input('comuna_validada')}
        />
      </Field>
      <Field label="Ciudad" error={form.errors.ciudad_validada} className="col-span-full">
        <Input placeholder="Ciudad (opcional)" {...input('ciudad_validada')} />
      </Field>
      <Field label="Dirección" required error={errorOf('direccion_validada')} className="col-span-full">
        <Input placeholder="Calle o avenida" {...input('direccion_validada')} />
      </Field>
      <Field label="Número" required error={errorOf('numero_validado')}>
        <Input placeholder="123" {...input('numero_validado')} />
      </Field>
      <Field label="Local/Depto" error={form.errors.local_validado}>
        <Input placeholder="Local 5" {...input('local_validado')} />
      </Field>
    </FormDialog>
  )
}

/** Some servers answer with something else where they have nothing. */
const listOf = (places: Place[] | undefined): Place[] => (Array.isArray(places) ? places : [])

/** The names of a list, and the present choice wherever it comes from. */
function namesWith(places: Place[] | undefined, chosen: string) {
  const names = listOf(places).map(({ nombre }) => nombre)
  // The choice goes first when the list lacks it: 'Centro' with ['Norte', 'Sur'] gives ['Centro',
  // 'Norte', 'Sur']. While a list is still loading, the choice is the only option, so the select
  // can go on showing it. An empty choice adds nothing.
  const all = chosen && !names.includes(chosen) ? [chosen, ...names] : names
  return all.map(name => ({ value: name, label: name }))
}
