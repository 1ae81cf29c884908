/*
 * Registers a new piece of equipment or edits an existing one with the same form; whether equipo
 * is given decides the wording, the inputs, the route and the method. The record is first
 * flattened into form fields, mostly strings, because selects and text inputs work with strings.
 * The chosen equipment type then decides which custom fields apply, and these are worked out anew
 * on each render. Custom values are kept by field id in one nested object and converted on the way
 * to the inputs and back, since checkboxes are drawn with '1' and '' but stored as booleans once
 * changed.
 */
import { Head } from '@inertiajs/react'
import { Package } from 'lucide-react'
import {
  conditions,
  type EquipmentCustomFieldRecord,
  type EquipmentRecord,
  equipmentStates,
} from '@/fieldservice/model/equipment'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { CodeInput } from '@/shell/codes/CodeInput'
import { CustomFields } from '@/shell/customFields/CustomFields'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { NothingToChoose } from '@/shell/forms/NothingToChoose'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type Choice = { id: number; nombre: string }
/**
 * Without equipo the form creates a piece. The lists fall back to empty, and an empty type list
 * swaps the hint under the type select for a link to create one.
 */
export type EquipoFormProps = {
  equipo?: EquipmentRecord
  tiposEquipo?: Choice[]
  ubicaciones?: Choice[]
  camposCustom?: EquipmentCustomFieldRecord[]
}

/**
 * Ids become strings to match the select values, with '' for none chosen. The defaults for
 * condicion differ on purpose: a new piece starts as 'nuevo', while an existing one without a
 * condition shows 'bueno'. For estado and condicion an empty string also takes the default, not
 * just null. The stored custom values turn from rows into a map, so a row with campo_custom_id 4
 * and valor "Negro" becomes { 4: "Negro" }.
 */
const fieldsOf = (piece?: EquipmentRecord) => ({
  tipo_equipo_id: String(piece?.tipo_equipo_id ?? ''),
  numero_serie: piece?.numero_serie ?? '',
  marca: piece?.marca ?? '',
  modelo: piece?.modelo ?? '',
  estado: piece?.estado || 'disponible',
  condicion: piece ? piece.condicion || 'bueno' : 'nuevo',
  ubicacion_id: String(piece?.ubicacion_id ?? ''),
  notas: piece?.notas ?? '',
  campos_custom: Object.fromEntries(
    (piece?.campo_valores ?? []).map(({ campo_custom_id, valor }) => [campo_custom_id, valor]),
  ) as Record<string, string | boolean>,
})

/** A company's own field, as forms draw it. New pieces show what belongs where. */
const drawn = ({ id, nombre, tipo, opciones, obligatorio }: EquipmentCustomFieldRecord, isNew: boolean) => ({
  id,
  nombre,
  opciones,
  tipo: tipo === 'url' || (tipo === 'select' && !opciones) ? 'text' : tipo,
  es_requerido: obligatorio,
  placeholder: tipo === 'select' ? `Seleccionar ${nombre}` : isNew ? nombre : null,
})

/**
 * Turns rows into select options. The id must be a string here, as the form fields it is matched
 * with are strings.
 */
const options = (rows: Choice[]) => rows.map(({ id, nombre }) => ({ value: String(id), label: nombre }))

export function EquipoForm(props: EquipoFormProps) {
  const { equipo, tiposEquipo = [], ubicaciones = [], camposCustom = [] } = props
  const empresa = useTenantId()
  // The id ties the form to this piece; it is undefined while creating.
  const form = useWriteForm(() => fieldsOf(equipo), { of: equipo?.id, isEdit: equipo !== undefined })
  const { fields, errors, change, send, busy } = form
  // The 0 only fills the type: both routes that use place are built solely when equipo exists.
  const place = { empresa, equipo: equipo?.id ?? 0 }
  // Serves the back button and the cancel link alike. An edit returns to the piece's own page, a
  // creation to the list, as there is no piece to show yet.
  const back = equipo
    ? route('fieldservice.inventario.equipos.show', place)
    : route('fieldservice.inventario.equipos.index', empresa)
  const title = equipo ? 'Editar Equipo' : 'Nuevo Equipo'
  // An update names no data of its own. A creation leaves out estado, because its select is drawn
  // only for an existing piece and the default in the fields is nothing the user chose.
  const submit = () => {
    if (equipo) return send('PUT', route('fieldservice.inventario.equipos.update', place))
    const { estado: _, ...data } = fields
    return send('POST', route('fieldservice.inventario.equipos.store', empresa), { data })
  }
  // A field without a type applies to every piece, any other only to its own type. The record's
  // number is compared as a string: a field for type 3 appears once the select holds '3', and with
  // '' just the global fields remain. Changing the type hides inputs but leaves their values in
  // campos_custom, so they are back when the type is chosen again.
  const applying = camposCustom.filter(
    ({ tipo_equipo_id }) => !tipo_equipo_id || String(tipo_equipo_id) === fields.tipo_equipo_id,
  )
  // The ids of the checkbox fields, needed in both directions: to draw their values and to read
  // their changes.
  const boxes = new Set(applying.filter(({ tipo }) => tipo === 'checkbox').map(({ id }) => id))
  // Gives each applying field the string its input expects. A checkbox holding true becomes '1'
  // and one holding false or nothing becomes ''; a text field without a value becomes '' as well.
  const custom = applying.map(({ id }) => {
    const value = fields.campos_custom[id] ?? ''
    return [id, boxes.has(id) ? (value ? '1' : '') : String(value)]
  })
  // Draws the two optional text inputs, brand and model. The name is the key for value, error and
  // change alike.
  const text = (name: 'marca' | 'modelo', label: string, placeholder: string) => (
    <Field label={label} error={errors[name]}>
      <Input
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  // The internal code is shown read-only and is not among the form fields, so it is not sent. The
  // place select drops its prompt once a place is chosen. A custom change is merged through the
  // function form of change, which builds on the current fields: writing the map from this render
  // could lose another field's change. For checkboxes, '1' turns back into true and anything else
  // into false.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={equipo ? equipo.codigo_interno : 'Registrar un equipo en el inventario'}
          icon={<Package />}
          actions={[backAction(back)]}
        />
      }
    >
      <Head title={equipo ? `${title} - ${equipo.codigo_interno}` : title} />
      <FormCard
        waiting={form.waiting}
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={back}
            submitText={equipo ? 'Guardar Cambios' : 'Crear Equipo'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Card title="Información del Equipo" className="flex flex-col gap-4">
          {equipo && (
            <Field label="Código Interno">
              <Input readOnly className="font-bold font-mono" value={equipo.codigo_interno} />
            </Field>
          )}
          <Field
            label="Tipo de Equipo"
            required
            error={errors.tipo_equipo_id}
            hint={
              tiposEquipo.length === 0 ? (
                <NothingToChoose
                  prop="tiposEquipo"
                  permission="ver tipos de equipo field service"
                  href={route('fieldservice.tipos-equipo.create', empresa)}
                >
                  Todavía no hay tipos de equipo.
                </NothingToChoose>
              ) : (
                !equipo && 'El código interno se generará automáticamente (INV-XXXXXXXX).'
              )
            }
          >
            <NativeSelect
              value={fields.tipo_equipo_id}
              placeholder={equipo ? 'Selecciona tipo' : 'Selecciona tipo de equipo'}
              options={options(tiposEquipo)}
              onChange={event => change({ tipo_equipo_id: event.target.value })}
            />
          </Field>
          <div className="grid gap-4 phone:grid-cols-2">
            {text('marca', 'Marca', equipo ? 'Marca' : 'Ej: HP, Dell...')}
            {text('modelo', 'Modelo', equipo ? 'Modelo' : 'Ej: LaserJet Pro')}
          </div>
          <Field label="Número de Serie" error={errors.numero_serie}>
            <CodeInput
              value={fields.numero_serie}
              placeholder={equipo ? 'S/N' : 'Número de serie del fabricante'}
              onChange={numero_serie => change({ numero_serie })}
            />
          </Field>
          <div className="grid gap-4 phone:grid-cols-2">
            {equipo && (
              <Field label="Estado" required error={errors.estado}>
                <NativeSelect
                  value={fields.estado}
                  options={equipmentStates.options}
                  onChange={event => change({ estado: event.target.value })}
                />
              </Field>
            )}
            <Field label="Condición" required error={errors.condicion}>
              <NativeSelect
                value={fields.condicion}
                options={conditions.options}
                onChange={event => change({ condicion: event.target.value })}
              />
            </Field>
            <Field
              label={equipo ? 'Ubicación' : 'Ubicación Inicial'}
              error={errors.ubicacion_id}
              className={equipo && 'col-span-full'}
            >
              <NativeSelect
                value={fields.ubicacion_id}
                placeholder={fields.ubicacion_id ? undefined : 'Sin ubicación'}
                options={options(ubicaciones)}
                onChange={event => change({ ubicacion_id: event.target.value })}
              />
            </Field>
          </div>
          <Field label="Notas" error={errors.notas}>
            <Textarea
              rows={3}
              value={fields.notas}
              placeholder={equipo ? undefined : 'Observaciones adicionales...'}
              onChange={event => change({ notas: event.target.value })}
            />
          </Field>
        </Card>
        {applying.length > 0 && (
          <Card title="Campos Personalizados">
            <CustomFields
              fields={applying.map(field => drawn(field, !equipo))}
              values={Object.fromEntries(custom)}
              errors={errors}
              onChange={(id, value) =>
                change(now => ({
                  campos_custom: { ...now.campos_custom, [id]: boxes.has(id) ? value === '1' : value },
                }))
              }
            />
          </Card>
        )}
      </FormCard>
    </AppLayout>
  )
}
