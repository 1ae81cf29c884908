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
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { Card } from '@/ui/Card'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type Choice = { id: number; nombre: string }
export type EquipoFormProps = {
  equipo?: EquipmentRecord
  tiposEquipo?: Choice[]
  ubicaciones?: Choice[]
  camposCustom?: EquipmentCustomFieldRecord[]
}
type CustomValue = string | boolean

const fieldsOf = (piece?: EquipmentRecord) => ({
  tipo_equipo_id: String(piece?.tipo_equipo_id ?? ''),
  numero_serie: piece?.numero_serie ?? '',
  marca: piece?.marca ?? '',
  modelo: piece?.modelo ?? '',
  estado: piece?.estado || 'disponible',
  condicion: piece?.condicion || 'bueno',
  ubicacion_id: String(piece?.ubicacion_id ?? ''),
  notas: piece?.notas ?? '',
  campos_custom: Object.fromEntries(
    (piece?.campo_valores ?? []).map(({ campo_custom_id, valor }) => [campo_custom_id, valor]),
  ) as Record<string, CustomValue>,
})

const options = (rows: Choice[]) => rows.map(({ id, nombre }) => ({ value: String(id), label: nombre }))

export function EquipoForm(props: EquipoFormProps) {
  const { equipo, tiposEquipo = [], ubicaciones = [], camposCustom = [] } = props
  const empresa = useTenantId()
  const form = useWriteForm(() => fieldsOf(equipo), { of: equipo?.id })
  const { fields, errors, change, send, busy } = form
  const list = route('fieldservice.inventario.equipos.index', empresa)
  const title = equipo ? `Editar ${equipo.codigo_interno}` : 'Nuevo Equipo'
  const submit = () => {
    if (equipo)
      return send('PUT', route('fieldservice.inventario.equipos.update', { empresa, equipo: equipo.id }))
    const { estado: _, ...data } = fields
    return send('POST', route('fieldservice.inventario.equipos.store', empresa), { data })
  }
  const applying = camposCustom.filter(
    ({ tipo_equipo_id }) => !tipo_equipo_id || String(tipo_equipo_id) === fields.tipo_equipo_id,
  )
  const text = (name: 'numero_serie' | 'marca' | 'modelo', label: string, placeholder: string) => (
    <Field label={label} error={errors[name]}>
      <Input
        value={fields[name]}
        placeholder={placeholder}
        onChange={event => change({ [name]: event.target.value })}
      />
    </Field>
  )
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={equipo ? equipo.tipo_equipo?.nombre : 'Registra un equipo en el inventario'}
          icon={<Package />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={equipo ? 'Guardar Cambios' : 'Crear Equipo'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Card title="Información del Equipo" className="grid gap-4 phone:grid-cols-2">
          <Field
            label="Código Interno"
            hint={equipo ? undefined : 'Se asigna al crear: INV-XXXXXXXX'}
            className="col-span-full"
          >
            <Input
              readOnly
              className="font-mono font-semibold"
              value={equipo?.codigo_interno ?? 'INV-XXXXXXXX'}
            />
          </Field>
          <Field label="Tipo de Equipo" required error={errors.tipo_equipo_id} className="col-span-full">
            <NativeSelect
              value={fields.tipo_equipo_id}
              placeholder="Selecciona tipo"
              options={options(tiposEquipo)}
              onChange={event => change({ tipo_equipo_id: event.target.value })}
            />
          </Field>
          {text('marca', 'Marca', 'Marca')}
          {text('modelo', 'Modelo', 'Modelo')}
          {text('numero_serie', 'Número de Serie', 'S/N')}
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
          <Field label="Ubicación" error={errors.ubicacion_id}>
            <NativeSelect
              value={fields.ubicacion_id}
              placeholder="Sin ubicación"
              options={options(ubicaciones)}
              onChange={event => change({ ubicacion_id: event.target.value })}
            />
          </Field>
          <Field label="Notas" error={errors.notas} className="col-span-full">
            <Textarea
              rows={3}
              value={fields.notas}
              onChange={event => change({ notas: event.target.value })}
            />
          </Field>
        </Card>
        {applying.length > 0 && (
          <Card title="Campos Personalizados" className="grid gap-4 phone:grid-cols-2">
            {applying.map(field => (
              <CustomInput
                key={field.id}
                field={field}
                value={fields.campos_custom[field.id]}
                error={errors[`campos_custom.${field.id}` as never]}
                isNew={!equipo}
                onChange={value =>
                  change(now => ({ campos_custom: { ...now.campos_custom, [field.id]: value } }))
                }
              />
            ))}
          </Card>
        )}
      </FormCard>
    </AppLayout>
  )
}

type CustomInputProps = {
  field: EquipmentCustomFieldRecord
  value?: CustomValue
  error?: string
  /** New pieces show what belongs where. */
  isNew: boolean
  onChange: (value: CustomValue) => void
}

function CustomInput({ field, value, error, isNew, onChange }: CustomInputProps) {
  const { nombre, tipo, opciones, obligatorio } = field
  const placeholder = isNew ? nombre : undefined
  const text = typeof value === 'string' ? value : ''
  if (tipo === 'checkbox')
    return (
      <Field label={nombre} required={obligatorio} error={error}>
        <CheckboxField label={nombre} checked={Boolean(value)} onCheckedChange={onChange} />
      </Field>
    )
  return (
    <Field
      label={nombre}
      required={obligatorio}
      error={error}
      className={tipo === 'textarea' ? 'col-span-full' : undefined}
    >
      {tipo === 'select' && opciones ? (
        <NativeSelect
          value={text}
          placeholder={`Seleccionar ${nombre}`}
          options={opciones.map(option => ({ value: option, label: option }))}
          onChange={event => onChange(event.target.value)}
        />
      ) : tipo === 'textarea' ? (
        <Textarea
          rows={2}
          value={text}
          placeholder={placeholder}
          onChange={event => onChange(event.target.value)}
        />
      ) : (
        <Input
          type={tipo === 'number' || tipo === 'date' ? tipo : 'text'}
          step="any"
          value={text}
          placeholder={placeholder}
          onChange={event => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}
