/*
 * Serves as one form for both creating and editing a stock location, and decides between them by
 * whether `ubicacion` was given. The record fills the initial values and the form is sent with PUT
 * to its address; without one the fields start from defaults and go out with POST. `useWriteForm`
 * holds the values, errors and draft, each input writes its own field back through `change`, and
 * `submit` sends without passing data of its own.
 */
import { Head } from '@inertiajs/react'
import { Warehouse } from 'lucide-react'
import { locationKinds, type StockLocationRecord } from '@/fieldservice/model/equipment'
import { useTenantId } from '@/lib/useTenantId'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { CheckboxField } from '@/ui/Checkbox'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'

type UbicacionFormProps = {
  /**
   * Its presence alone means editing: it settles the initial values, the method and address, and
   * the texts of the title, subtitle and button.
   */
  ubicacion?: StockLocationRecord
  /**
   * Used only while the kind is `punto_servicio`. Left out, it becomes an empty list and the
   * select has no choices.
   */
  puntosServicio?: { id: number; nombre: string }[]
  /**
   * The label here comes from `name`, while service points use `nombre`.
   */
  usuarios?: { id: number; name: string }[]
}

// The list has room for shorter words.
const KINDS = locationKinds.options.map(({ value, label }) => ({
  value,
  label: value === 'punto_servicio' ? 'Punto de Servicio' : label,
}))

/**
 * The create screen exports this same component as its default, so a change made for editing
 * reaches that page too.
 */
export function UbicacionForm({ ubicacion, puntosServicio = [], usuarios = [] }: UbicacionFormProps) {
  const empresa = useTenantId()
  // Ids become strings for the selects: 12 turns into '12' and null into ''. The inner `?? ''`
  // matters, because `String(null)` would give the text 'null'. `activo` needs `??` as well: with
  // `||`, opening an inactive location for editing would tick the box again. A new location starts
  // as an active `bodega`.
  const form = useWriteForm(
    () => ({
      nombre: ubicacion?.nombre ?? '',
      tipo: ubicacion?.tipo ?? 'bodega',
      direccion: ubicacion?.direccion ?? '',
      descripcion: ubicacion?.descripcion ?? '',
      punto_servicio_id: String(ubicacion?.punto_servicio_id ?? ''),
      responsable_id: String(ubicacion?.responsable_id ?? ''),
      activo: ubicacion?.activo ?? true,
    }),
    { of: ubicacion?.id, isEdit: ubicacion !== undefined },
  )
  const { fields, errors, change, send, busy } = form
  // Both the back action in the header and the cancel link lead here.
  const list = route('fieldservice.inventario.ubicaciones.index', empresa)
  const title = ubicacion ? 'Editar Ubicación' : 'Nueva Ubicación'
  // Returns what `send` returns, so the form card receives the outcome of the write. The update
  // address needs the id of the location besides the tenant.
  const submit = () =>
    ubicacion
      ? send('PUT', route('fieldservice.inventario.ubicaciones.update', { empresa, ubicacion: ubicacion.id }))
      : send('POST', route('fieldservice.inventario.ubicaciones.store', empresa))
  // The service point field follows `fields.tipo` and not the saved record, so it appears or goes
  // as soon as another kind is chosen. The placeholders of that select and of the responsible
  // person are passed only while nothing is chosen; with '12' selected they are undefined. On the
  // name, `required` stands on the `Field` and again on the `Input`, where it is the attribute a
  // browser can check.
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={
            ubicacion ? `Modificando: ${ubicacion.nombre}` : 'Crear una nueva ubicación para el inventario'
          }
          icon={<Warehouse />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={title} />
      <FormCard
        waiting={form.waiting}
        title="Información de la Ubicación"
        browserChecks
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={ubicacion ? 'Guardar Cambios' : 'Crear Ubicación'}
            busyText="Guardando..."
            busy={busy}
          />
        }
      >
        <Field label="Nombre" required error={errors.nombre}>
          <Input
            required
            value={fields.nombre}
            placeholder="Ej: Bodega Central Santiago"
            onChange={event => change({ nombre: event.target.value })}
          />
        </Field>
        <Field label="Tipo" required error={errors.tipo}>
          <NativeSelect
            value={fields.tipo}
            options={KINDS}
            onChange={event => change({ tipo: event.target.value })}
          />
        </Field>
        {fields.tipo === 'punto_servicio' && (
          <Field label="Punto de Servicio" error={errors.punto_servicio_id}>
            <NativeSelect
              value={fields.punto_servicio_id}
              placeholder={fields.punto_servicio_id ? undefined : 'Selecciona punto de servicio'}
              options={puntosServicio.map(({ id, nombre }) => ({ value: String(id), label: nombre }))}
              onChange={event => change({ punto_servicio_id: event.target.value })}
            />
          </Field>
        )}
        <Field label="Dirección" error={errors.direccion}>
          <Input
            value={fields.direccion}
            placeholder="Dirección física de la ubicación"
            onChange={event => change({ direccion: event.target.value })}
          />
        </Field>
        <Field label="Responsable" error={errors.responsable_id}>
          <NativeSelect
            value={fields.responsable_id}
            placeholder={fields.responsable_id ? undefined : 'Selecciona responsable'}
            options={usuarios.map(({ id, name }) => ({ value: String(id), label: name }))}
            onChange={event => change({ responsable_id: event.target.value })}
          />
        </Field>
        <Field label="Descripción" error={errors.descripcion}>
          <Textarea
            rows={3}
            value={fields.descripcion}
            placeholder="Descripción o notas adicionales..."
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <CheckboxField
          label="Ubicación activa"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
