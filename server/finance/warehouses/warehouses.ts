/*
 * Declares the pages for warehouses and the small list of kinds they are sorted into. The two
 * depend on each other: a warehouse keeps the slug of its kind in tipo, so a kind that is in use
 * can't be removed, and a warehouse accepts only a kind that exists or the one it already has.
 * Removing a warehouse also clears its stock rows.
 */
import { fieldKey } from '@/finance/model/categories'
import type { TipoAlmacen } from '@/finance/model/stock'
import { counted } from '@/lib/format'
import { refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { personName, users } from '../../core/staff'
import {
  flag,
  idOf,
  matches,
  max,
  number,
  optional,
  type Rule,
  required,
  unique,
} from '../../core/validation'
import { MAY } from '../permissions'
import { movements, stock, warehouseKinds, warehouses } from '../records'

const color = matches(/^#[0-9a-f]{6}$/i)
const writing = { store: MAY.writeStock, update: MAY.writeStock, destroy: MAY.writeStock }

/** While the company has no kinds of its own there is one. What a warehouse has stays. */
const knownKind: Rule = {
  // Each part turns false as soon as it finds a reason to accept the value, which ends the chain
  // without an error; the message is reached only if none does. On creation there is no record, so
  // the last lookup finds nothing to match.
  check: (value, { record }) =>
    !(warehouseKinds.count() === 0 && value === 'principal') &&
    !warehouseKinds.first({ slug: String(value) }) &&
    warehouses.find(record?.id)?.tipo !== value &&
    'El tipo no es válido.',
}

/**
 * Builds the slug from the name and adds a number while it is taken, starting at 2: with frio and
 * frio_2 in use, the next is frio_3. A name that yields nothing usable becomes tipo.
 */
const freeSlug = (nombre: string) => {
  const slug = fieldKey(nombre) || 'tipo'
  const taken = new Set(warehouseKinds.all().map(kind => kind.slug))
  let free = slug
  for (let count = 2; taken.has(free); count++) free = `${slug}_${count}`
  return free
}

export default [
  ...resource('inventario.almacenes', {
    records: warehouses,
    permission: MAY.seeWarehouses,
    permissions: { ...writing, create: MAY.writeStock, edit: MAY.writeStock },
    screens: {
      index: 'finance/warehouses/AlmacenesIndex',
      create: 'finance/warehouses/WarehouseCreate',
      edit: 'finance/warehouses/WarehouseEdit',
    },
    props: { list: 'almacenes', record: 'almacen' },
    search: ['nombre', 'codigo', 'direccion'],
    filters: ['tipo', { estado: ({ activo }, state) => activo === (state === 'activos') }],
    sort: 'nombre',
    // The list is sent as it is, without being cut into pages.
    shape: rows => rows,
    // Counts the products of which the warehouse has a quantity other than zero, so negative ones
    // are included.
    show: warehouse => ({
      ...warehouse,
      stocks_count: stock.count(({ almacen_id, cantidad }) => almacen_id === warehouse.id && cantidad !== 0),
    }),
    listProps: () => ({ tiposAlmacen: warehouseKinds.all() }),
    formProps: () => ({
      tiposAlmacen: warehouseKinds.all(),
      usuarios: users.where({ estado_usuario: 'Activo' }).map(({ id }) => ({ id, name: personName(id) })),
    }),
    rules: {
      nombre: [required, max(100), unique(warehouses, 'nombre')],
      codigo: [required, max(30), unique(warehouses, 'codigo')],
      tipo: [required, knownKind],
      responsable_id: [optional, idOf(users)],
      direccion: [optional, max(255)],
      latitud: [optional, number],
      longitud: [optional, number],
      telefono: [optional, max(30)],
      descripcion: [optional, max(1000)],
      activo: [flag],
    },
    labels: { codigo: 'código', direccion: 'dirección', telefono: 'teléfono', descripcion: 'descripción' },
    texts: {
      stored: 'Almacén creado exitosamente.',
      updated: 'Almacén actualizado exitosamente.',
      destroyed: 'Almacén eliminado exitosamente.',
    },
    // Codes are stored in capitals. The name of the person in charge is kept beside the id, and is
    // touched only if the field was sent: a save without it leaves the old name, while an emptied
    // one sets null.
    saving: values => ({
      ...values,
      codigo: values.codigo?.toUpperCase(),
      ...('responsable_id' in values && { responsable_nombre: personName(values.responsable_id) ?? null }),
    }),
    // A confirmed movement still has to arrive at or leave one of its two ends, so neither
    // warehouse may disappear before that.
    removing: ({ id, nombre }) => {
      const isOnTheWay = movements.first(
        ({ estado, almacen_origen_id, almacen_destino_id }) =>
          estado === 'confirmado' && [almacen_origen_id, almacen_destino_id].includes(id),
      )
      if (isOnTheWay) throw refused(`${nombre} tiene movimientos pendientes.`)
    },
    // This runs after creating and updating too, hence the early return. Once the warehouse is
    // gone its stock rows would point nowhere and still count in the totals.
    saved: ({ id }, action) => {
      if (action !== 'destroyed') return
      for (const row of stock.where({ almacen_id: id })) stock.remove(row.id)
    },
  }),

  ...resource<TipoAlmacen>('inventario.tipo-almacenes', {
    records: warehouseKinds,
    only: ['store', 'update', 'destroy'],
    permission: MAY.writeStock,
    param: 'tipo',
    rules: { nombre: [required, max(60)], color: [optional, color] },
    saving: (values, kind) => {
      // Names are compared without regard to capitals. The kind being edited is left out, or it
      // could not be saved under its own name.
      const same = warehouseKinds.first(
        ({ id, nombre }) => id !== kind?.id && nombre.toLowerCase() === values.nombre?.toLowerCase(),
      )
      // The page's own fields are called alike: this one is told in a message.
      if (same) throw refused(`Ya hay un tipo llamado ${same.nombre}.`)
      // The slug is given once, on creation, and survives a change of name. Warehouses refer to
      // it, so a new one would cut them off from their kind.
      return kind ? values : { ...values, slug: freeSlug(values.nombre ?? '') }
    },
    removing: ({ slug, nombre }) => {
      // Counted by slug, since that is what a warehouse stores, not the id.
      const count = warehouses.count({ tipo: slug })
      if (count > 0) throw refused(`${nombre} tiene ${counted(count, 'almacén', 'almacenes')} y se queda.`)
    },
    texts: { stored: 'Tipo creado', updated: 'Tipo actualizado', destroyed: 'Tipo eliminado' },
  }),
]
