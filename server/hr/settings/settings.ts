/*
 * Serves the HR settings screen, which lists the tables described in `TABLES` and lets their rows
 * be added, changed and removed, all under one permission. The section in the address picks the
 * table, and the writing routes go through `keptTable` first. The column descriptions drive the
 * rest: the list takes its fields from them, and `sentRow` turns them into validation rules.
 */
import type { Fields } from '../../core/fields'
import type { New, Stored } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import {
  date,
  flag,
  max,
  min,
  number,
  oneOf,
  optional,
  type Rules,
  required,
  unique,
  validate,
} from '../../core/validation'
import { MAY } from '../permissions'
import { TABLES } from './tables'

const permission = MAY.configure
const path = '/rrhh/configuracion/{seccion}'

const secciones = Object.entries(TABLES).map(([id, { nombre, grupo, icono }]) => ({
  id,
  nombre,
  grupo,
  icono,
}))

/** The table of an address, if its rows are kept here. */
function keptTable(seccion = '') {
  // `Object.hasOwn` keeps inherited names such as `constructor` from passing as a section.
  const table = Object.hasOwn(TABLES, seccion) ? TABLES[seccion] : undefined
  // A table with a `mensaje` can be read on the screen, but here it is as good as unknown, so no
  // write reaches it.
  if (!table || table.mensaje) throw notFound()
  return table
}

function sentRow({ columnas, records }: ReturnType<typeof keptTable>, record?: Stored): Fields {
  const rules = columnas.map(
    ({ key, type, opcional, opciones, maximo = 100 }, place): [string, Rules[string]] => {
      if (type === 'boolean') return [key, [flag]]
      const demand = opcional ? optional : required
      // The values of options are strings, so a number column that has options goes on to the next
      // case, which bounds it from 0 to `maximo`.
      if (opciones && type !== 'number') return [key, [demand, oneOf(...opciones.map(({ value }) => value))]]
      if (type === 'number') return [key, [demand, number, min(0), max(maximo)]]
      // By its first column people tell a row from the others.
      const rest = place === 0 ? [unique(records, key as keyof Stored)] : []
      return [key, [demand, type === 'date' ? date : max(255), ...rest]]
    },
  )
  const labels = Object.fromEntries(columnas.map(({ key, label }) => [key, label.toLowerCase()]))
  return validate(Object.fromEntries(rules), { labels, record }) as Fields
}

const toSection = (success: string) => back().with({ success })

export default [
  get('rrhh.configuracion.index', { permission }, ({ query }) => {
    const asked = String(query.seccion ?? '')
    // An unknown section opens the first one of `TABLES` instead of failing as the writing routes
    // do.
    const seccionActiva = Object.hasOwn(TABLES, asked) ? asked : secciones[0]!.id
    const { records, columnas, mensaje, rows = () => records.all() } = TABLES[seccionActiva]!
    const names = ['id', ...columnas.map(({ key }) => key)]
    const items = rows().map(row => {
      const fields = row as unknown as Fields
      // Only the id and the described columns leave the server; a field that isn't set goes out as
      // null.
      return Object.fromEntries(names.map(name => [name, fields[name] ?? null]))
    })
    return page('hr/settings/HrSettings', {
      secciones,
      seccionActiva,
      datos: { items, columnas, readonly: mensaje !== undefined, mensaje: mensaje ?? null },
    })
  }),
  post('rrhh.configuracion.store', { path, permission }, ({ params }) => {
    const table = keptTable(params.seccion)
    table.records.create(sentRow(table) as New<Stored>)
    return toSection('Registro agregado.')
  }),
  put('rrhh.configuracion.update', { path: `${path}/{fila}`, permission }, ({ params }) => {
    const table = keptTable(params.seccion)
    const row = table.records.findOrFail(params.fila)
    table.records.update(row.id, sentRow(table, row))
    return toSection('Registro actualizado.')
  }),
  del('rrhh.configuracion.destroy', { path: `${path}/{fila}`, permission }, ({ params }) => {
    const table = keptTable(params.seccion)
    const row = table.records.findOrFail(params.fila)
    // Tables without `isUsed`, such as `dias_laborales`, let any row go.
    if (table.isUsed?.(row.id)) throw refused('Está en uso en las fichas: no se puede eliminar.')
    table.records.remove(row.id)
    return toSection('Registro eliminado.')
  }),
]
