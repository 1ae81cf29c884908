/*
 * Lets an agent correct the merchant data held on the incident, in a dialog whose inputs are drawn
 * from one table of labels. The form starts from the incident's present values, goes to a route of
 * the incident, and closes the dialog once the write is done.
 */
import { nameOf } from '@/servicedesk/model/address'
import type { IncidentRecord } from '@/servicedesk/model/incident'
import { FormDialog } from '@/shell/forms/FormDialog'
import { isDone } from '@/shell/forms/judgedWrite'
import { useDialogForm } from '@/shell/forms/useDialogForm'
import { Field, Input } from '@/ui/Field'

type MerchantDataModalProps = { isOpen: boolean; onClose: () => void; incidente: IncidentRecord }

/**
 * The keys name the form's fields and their order gives the order of the inputs. They must match
 * the keys of `present`, since values and errors are looked up by them.
 */
const LABELS = {
  nombre_fantasia: 'Nombre de fantasía',
  razon_social: 'Razón social',
  dir_concat: 'Dirección',
  region: 'Región',
  comuna: 'Comuna',
  ciudad: 'Ciudad',
}

/** The merchant's data as they were received with the incident. */
export function MerchantDataModal({ isOpen, onClose, incidente }: MerchantDataModalProps) {
  // Missing values become '' because React takes an input whose value is null or undefined for an
  // uncontrolled one.
  const present = () => ({
    nombre_fantasia: incidente.nombre_fantasia ?? '',
    razon_social: incidente.razon_social ?? '',
    dir_concat: incidente.dir_concat ?? '',
    region: nameOf(incidente.region),
    comuna: nameOf(incidente.comuna),
    ciudad: incidente.ciudad ?? '',
  })
  const form = useDialogForm(isOpen, present, { isEdit: true })
  const submit = async () => {
    const url = route('qpl.incidentes.actualizar-comercio', incidente.id)
    // Any other outcome leaves the dialog open, with the typed values still there to correct.
    if (isDone(await form.send('POST', url, { preserveScroll: true }))) onClose()
  }
  // Object.keys is typed as string[]; the cast brings the field names back, so that the lookups
  // below type-check.
  const fields = Object.keys(LABELS) as (keyof typeof LABELS)[]
  return (
    <FormDialog
      form={form}
      open={isOpen}
      onClose={onClose}
      title="Datos del comercio"
      description="Corrige lo que llegó con el incidente. La ficha del comercio no cambia."
      submitText="Guardar"
      busy={form.busy}
      onSubmit={submit}
    >
      {fields.map(field => (
        <Field key={field} label={LABELS[field]} error={form.errors[field]}>
          <Input
            value={form.fields[field]}
            onChange={event => form.change({ [field]: event.target.value })}
          />
        </Field>
      ))}
    </FormDialog>
  )
}
