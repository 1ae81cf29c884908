/*
 * Creates or edits a warehouse, depending on whether a record is given. fieldsOf turns the record,
 * or its absence, into starting values, and useWriteForm holds them from then on; every control
 * reads from `fields` and writes back through `change`. RecordForm receives the whole form object
 * and draws the frame, while the type, the person in charge, the address and the telephone are put
 * inside it here. The list of types is edited in place by WarehouseTypesInlineCrud, which writes
 * to routes of its own, apart from this form.
 */
import { Warehouse } from 'lucide-react'
import type { Almacen, TipoAlmacen } from '@/finance/model/stock'
import { withHeld } from '@/finance/stock/choices'
import { RecordForm } from '@/finance/stock/RecordForm'
import { WarehouseTypesInlineCrud } from '@/finance/warehouses/WarehouseTypesInlineCrud'
import { useWriteForm } from '@/shell/forms/useWriteForm'
import { AddressField } from '@/shell/places/AddressField'
import { Field, Input, NativeSelect } from '@/ui/Field'

type WarehouseFormProps = {
  almacen?: Almacen
  usuarios?: { id: number; name: string }[]
  tiposAlmacen?: TipoAlmacen[]
}

/**
 * The type is chosen in steps. An existing warehouse keeps its own, and if it has none it gets
 * `principal`, not the first of the list, so that opening it doesn't quietly pick another type. A
 * new one takes the first type offered: with `frio` at the head it starts as `frio`, with an empty
 * list as `principal`.
 */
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
  // The groups under `together` are fields that describe one thing: a place with its coordinates,
  // a person's id with the name.
  const form = useWriteForm(() => fieldsOf(almacen, tiposAlmacen), {
    of: almacen?.id,
    isEdit: almacen !== undefined,
    together: [
      ['direccion', 'latitud', 'longitud'],
      ['responsable_id', 'responsable_nombre'],
    ],
  })
  const { fields, errors, change } = form
  // A select works with strings, so the numeric ids are turned into text here and back into
  // numbers on change.
  const people = usuarios.map(({ id, name }) => ({ value: String(id), label: name }))
  // An id of 7 becomes '7'; nobody chosen stays '', which is falsy and brings up the placeholder.
  const keeper = String(fields.responsable_id)
  return (
    <RecordForm
      form={form}
      record={almacen}
      routes="inventario.almacenes"
      icon={<Warehouse />}
      title="Nuevo Almacén"
      subtitle={{
        create: 'Crear un nuevo almacén de inventario',
        edit: 'Modificar información del almacén',
      }}
      card="Información del Almacén"
      submitText="Crear Almacén"
      examples={{ nombre: 'Ej: Bodega Central', codigo: 'Ej: BOD-001' }}
      notes={{ label: 'Descripción / Notas', placeholder: 'Observaciones adicionales...' }}
      active="Almacén activo"
    >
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
          value={keeper}
          // Once there is somebody, only somebody else can take the place.
          placeholder={keeper ? undefined : 'Seleccionar responsable'}
          options={withHeld(people, keeper, fields.responsable_nombre)}
          onChange={event => {
            // Must be a number again, since the strict comparison below would never match '7' with
            // 7.
            const id = Number(event.target.value)
            // Id and name are set in one change so they can't name two different people. An id
            // that isn't among the users leaves the name empty.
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
    </RecordForm>
  )
}
