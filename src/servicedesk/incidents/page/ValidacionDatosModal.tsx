/*
 * Edits the confirmed address of an incident's merchant. The regions are looked up once the dialog
 * is open, and the id of the chosen region then gives the address of its communes, so the second
 * list has to wait for the first. The form holds names, as the record does, and finding the region
 * by its name is what links a stored value to an id. Saving posts to a route of the incident and
 * closes the dialog when the write is done.
 */
import { useLookup } from '@/lib/useLookup'
import { CONFIRMED_ADDRESS, type IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input } from '@/ui/Field'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

type ValidacionDatosModalProps = { isOpen: boolean; onClose: () => void; incidente: IncidentRecord }

/**
 * The id serves only to build the address of the communes; what the form holds and saves is
 * `nombre`.
 */
type Place = { id: number; nombre: string }

const REGIONS = '/api/v1/geografia/regiones'

/** The names of a place list; whatever else a server answers counts as none. */
function usePlaces(url: string | null) {
  // A null url stands for nothing to look up yet. The hook can't be skipped instead, since React
  // needs the same hooks in each render. Array.isArray checks the list but not its entries, so the
  // cast takes their shape on trust.
  const { data, loading } = useLookup<unknown>(url)
  return { places: Array.isArray(data) ? (data as Place[]) : [], loading }
}

/**
 * Value and label are the same name, which lets a stored region or commune be matched without
 * knowing its id.
 */
const options = (places: Place[]) => places.map(({ nombre }) => ({ value: nombre, label: nombre }))

/** The merchant's place as somebody there confirmed it: this is where the technician goes. */
export function ValidacionDatosModal({ isOpen, onClose, incidente }: ValidacionDatosModalProps) {
  const present = () => ({
    region_validada: incidente.region_validada ?? '',
    comuna_validada: incidente.comuna_validada ?? '',
    ciudad_validada: incidente.ciudad_validada ?? '',
    direccion_validada: incidente.direccion_validada ?? '',
    numero_validado: incidente.numero_validado ?? '',
    local_validado: incidente.local_validado ?? '',
  })
  const form = useDialogForm(isOpen, present, { isEdit: true, together: CONFIRMED_ADDRESS })
  const { fields, errors, change } = form
  // A closed dialog asks for no regions, although the component stays rendered in its card.
  const regions = usePlaces(isOpen ? REGIONS : null)
  // Undefined until the regions have arrived and one bears exactly the stored name; until then no
  // communes are requested. A region with id 8 leads to "/api/v1/geografia/regiones/8/comunas".
  const region = regions.places.find(({ nombre }) => nombre === fields.region_validada)
  const communes = usePlaces(region ? `${REGIONS}/${region.id}/comunas` : null)

  const submit = async () => {
    const url = route('qpl.incidentes.validar-datos', incidente.id)
    // The dialog stays open on any other outcome, so the entries aren't lost.
    if (isDone(await form.send('POST', url, { preserveScroll: true }))) onClose()
  }
  // Gives a text input its value and handler in one spread. The argument is limited to the form's
  // own field names, so a misspelt one fails to compile.
  const input = (field: keyof typeof fields) => ({
    value: fields[field],
    onChange: (event: React.ChangeEvent<HTMLInputElement>) => change({ [field]: event.target.value }),
  })
  // The region picker is locked while its list loads. The commune picker needs only a region name
  // in the form, so it may be open for a moment with no choices yet.
  return (
    <FormDialog
      form={form}
      open={isOpen}
      onClose={onClose}
      title="Validación de Datos"
      description="Complete los campos de ubicación para validar los datos del incidente."
      submitText="Guardar"
      busy={form.busy}
      onSubmit={submit}
    >
      <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
        <Field label="Región" required error={errors.region_validada}>
          <SearchableSelect
            aria-label="Región"
            options={options(regions.places)}
            value={fields.region_validada}
            disabled={regions.loading}
            placeholder={regions.loading ? 'Cargando regiones...' : 'Seleccione una región'}
            onValueChange={region_validada => {
              // A commune belongs to its region, so a new region empties it in the same change.
              // Picking the present region again must not do that, or the commune already chosen
              // would be lost.
              if (region_validada !== fields.region_validada) change({ region_validada, comuna_validada: '' })
            }}
          />
        </Field>
        <Field label="Comuna" required error={errors.comuna_validada}>
          <SearchableSelect
            aria-label="Comuna"
            options={options(communes.places)}
            value={fields.comuna_validada}
            disabled={!fields.region_validada}
            placeholder="Seleccione una comuna"
            onValueChange={comuna_validada => change({ comuna_validada })}
          />
        </Field>
      </div>
      <Field label="Ciudad" error={errors.ciudad_validada}>
        <Input placeholder="Ej: Santiago, Concepción, Valparaíso" {...input('ciudad_validada')} />
      </Field>
      <Field label="Dirección" required error={errors.direccion_validada}>
        <Input required placeholder="Ej: Av. Providencia" {...input('direccion_validada')} />
      </Field>
      <div className="grid grid-cols-1 gap-4 phone:grid-cols-2">
        <Field label="Número" required error={errors.numero_validado}>
          <Input required placeholder="Ej: 123, 123-A, 45 bis" {...input('numero_validado')} />
        </Field>
        <Field label="Local (opcional)" error={errors.local_validado}>
          <Input placeholder="Ej: Local 15, Depto 4B, Oficina 302" {...input('local_validado')} />
        </Field>
      </div>
    </FormDialog>
  )
}
