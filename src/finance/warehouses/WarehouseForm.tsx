import { Head } from '@inertiajs/react'
import { Warehouse } from 'lucide-react'
import type { Almacen, TipoAlmacen } from '@/finance/model/stock'
import { WarehouseTypesInlineCrud } from '@/finance/warehouses/WarehouseTypesInlineCrud'
import { AppLayout } from '@/shell/AppLayout'
import { FormCard, SubmitBar } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { backAction, PageHeader } from '@/shell/PageHeader'
import { AddressField } from '@/shell/places/AddressField'
import { Alert } from '@/ui/Alert'
import { capitals } from '@/ui/capitals'
import { Field, Input, NativeSelect, Textarea } from '@/ui/Field'
import { SwitchField } from '@/ui/Switch'

export type WarehouseFormProps = {
  almacen?: Almacen
  usuarios?: { id: number; name: string }[]
  tiposAlmacen?: TipoAlmacen[]
}

const fieldsOf = (warehouse: Almacen | undefined, kinds: readonly TipoAlmacen[]) => ({
  nombre: warehouse?.nombre ?? '',
  codigo: warehouse?.codigo ?? '',
  tipo: warehouse?.tipo ?? (warehouse ? undefined : kinds[0]?.slug) ?? 'principal',
  responsable_id: (warehouse?.responsable_id ?? '') as number | '',
  responsable_nombre: warehouse?.responsable_nombre ?? '',
  direccion: warehouse?.direccion ?? '',
  latitud: warehouse?.latitud ?? null,
  longitud: warehouse?.longitud ?? null,
  telefono: warehouse?.telefono ?? '',
  descripcion: warehouse?.descripcion ?? '',
  activo: warehouse?.activo ?? true,
})

export function WarehouseForm({ almacen, usuarios = [], tiposAlmacen = [] }: WarehouseFormProps) {
  const form = useWriteForm(() => fieldsOf(almacen, tiposAlmacen), {
    of: almacen?.id,
    together: [['direccion', 'latitud', 'longitud']],
  })
  const { fields, errors, change, send, busy, waiting } = form
  const list = route('inventario.almacenes.index')
  const title = almacen ? `Editar: ${almacen.nombre}` : 'Nuevo Almacén'
  const submit = () =>
    almacen
      ? send('PUT', route('inventario.almacenes.update', almacen.id))
      : send('POST', route('inventario.almacenes.store'))
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          subtitle={almacen ? 'Modificar información del almacén' : 'Crear un nuevo almacén de inventario'}
          icon={<Warehouse />}
          actions={[backAction(list)]}
        />
      }
    >
      <Head title={almacen ? `Editar ${almacen.nombre}` : title} />
      <FormCard
        title="Información del Almacén"
        draft={form.draft}
        onSubmit={submit}
        footer={
          <SubmitBar
            cancelHref={list}
            submitText={almacen ? 'Guardar Cambios' : 'Crear Almacén'}
            busyText="Guardando..."
            busy={busy}
            disabled={waiting !== undefined}
          />
        }
      >
        {waiting !== undefined && (
          <Alert tone="info">Guardado en este dispositivo: se enviará cuando vuelva la conexión.</Alert>
        )}
        <div className="grid gap-4 phone:grid-cols-2">
          <Field label="Nombre" required error={errors.nombre}>
            <Input
              value={fields.nombre}
              placeholder="Ej: Bodega Central"
              onChange={event => change({ nombre: event.target.value })}
            />
          </Field>
          <Field label="Código" required error={errors.codigo}>
            <Input
              value={fields.codigo}
              placeholder="Ej: BOD-001"
              onChange={event => change({ codigo: capitals(event) })}
            />
          </Field>
          <WarehouseTypesInlineCrud
            label="Tipo"
            items={tiposAlmacen}
            value={fields.tipo}
            onChange={tipo => change({ tipo })}
            error={errors.tipo}
            routeStore="inventario.tipo-almacenes.store"
            routeUpdate="inventario.tipo-almacenes.update"
            routeDestroy="inventario.tipo-almacenes.destroy"
          />
          <Field label="Responsable" error={errors.responsable_id}>
            <NativeSelect
              value={fields.responsable_id}
              placeholder="Seleccionar responsable"
              options={usuarios.map(({ id, name }) => ({ value: id, label: name }))}
              onChange={event => {
                const id = Number(event.target.value)
                change({
                  responsable_id: id,
                  responsable_nombre: usuarios.find(user => user.id === id)?.name ?? '',
                })
              }}
            />
          </Field>
          <Field label="Dirección" error={errors.direccion}>
            <AddressField
              name="direccion"
              placeholder="Buscar dirección..."
              value={fields.direccion}
              onChange={(_, direccion) => change({ direccion })}
              onPlaceSelected={({ location }) =>
                location && change({ latitud: location.lat, longitud: location.lng })
              }
            />
          </Field>
          <Field label="Teléfono" error={errors.telefono}>
            <Input
              type="tel"
              value={fields.telefono}
              placeholder="+56 9 1234 5678"
              onChange={event => change({ telefono: event.target.value })}
            />
          </Field>
        </div>
        <Field label="Descripción / Notas" error={errors.descripcion}>
          <Textarea
            rows={3}
            value={fields.descripcion}
            placeholder="Observaciones adicionales..."
            onChange={event => change({ descripcion: event.target.value })}
          />
        </Field>
        <SwitchField
          label="Almacén activo"
          checked={fields.activo}
          onCheckedChange={activo => change({ activo })}
        />
      </FormCard>
    </AppLayout>
  )
}
