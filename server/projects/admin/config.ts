/*
 * Keeps the settings of projects: two lists of values, tipos and categorias, and the fields a
 * company adds of its own. One function builds the routes of both lists, and fields have theirs
 * below. Each write validates first and then looks at the projects that use the value or field, so
 * a refusal leaves the records as they were. Projects refer to a list value by its slug and to a
 * field by its id, which is why neither changes on an update.
 */
import { counted } from '@/lib/format'
import type { ProjectCatalogue, ProjectCatalogValue } from '@/projects/model/projects'
import { kindOf } from '@/shell/customFields/customField'
import { invalid, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put, type Route } from '../../core/routes'
import { fold } from '../../core/text'
import { flag, list, matches, max, oneOf, optional, required, unique, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { catalogValues, projectFields, projects } from '../records'
import { shownField } from './fields'

const PATH = '/proyectos/configuracion'

const VALUE = {
  nombre: [required, max(100)],
  color: [optional, matches(/^#[0-9a-f]{6}$/i)],
} as const

/**
 * Each run of other characters becomes one underscore, and one at either end is cut: "obra
 * nueva!" gives obra_nueva. A name such as "***" leaves nothing and becomes valor.
 */
const slugOf = (name: string) =>
  fold(name)
    .replace(/[^a-z0-9]+/g, '_')
    .replace(/^_|_$/g, '') || 'valor'

export const valuesIn = (catalogo: ProjectCatalogue) => catalogValues.where({ catalogo })

/** The list of kinds, and the list of categories: the same routes for both. */
function catalogue(plural: string, catalogo: ProjectCatalogue, permission: string[]): Route[] {
  const path = `${PATH}/${plural}`
  const sent = (held?: ProjectCatalogValue) => {
    const values = validate(VALUE, { record: held })
    // Names are compared folded and within one list, so tipos and categorias may share a name. The
    // value being edited is left out, or saving it under its own name would fail.
    const same = valuesIn(catalogo).find(
      one => fold(one.nombre) === fold(values.nombre) && one.id !== held?.id,
    )
    if (same) throw invalid({ nombre: `"${same.nombre}" ya existe.` })
    return values
  }
  const asked = (id: string | undefined) => {
    const value = catalogValues.findOrFail(id)
    // An id from the other list is looked up as undefined, so it ends like an id that doesn't
    // exist.
    if (value.catalogo !== catalogo) return catalogValues.findOrFail(undefined)
    return value
  }
  return [
    post(`proyectos.config.${plural}.store`, { path, permission }, () => {
      const values = sent()
      const taken = new Set(valuesIn(catalogo).map(({ slug }) => slug))
      let slug = slugOf(values.nombre)
      // Two names can give the same slug, so a number is added until one is free: with obra and
      // obra_2 taken, the next is obra_3.
      for (let count = 2; taken.has(slug); count++) slug = `${slugOf(values.nombre)}_${count}`
      catalogValues.create({ ...values, slug, catalogo })
      return back().with({ success: `"${values.nombre}" agregado` })
    }),
    put(`proyectos.config.${plural}.update`, { path: `${path}/{valor}`, permission }, ({ params }) => {
      const value = asked(params.valor)
      // Only name and colour are written. A slug made anew from the name would cut off the
      // projects that hold the old one.
      catalogValues.update(value.id, sent(value))
      return back().with({ success: 'Valor actualizado' })
    }),
    del(`proyectos.config.${plural}.destroy`, { path: `${path}/{valor}`, permission }, ({ params }) => {
      const { id, slug, nombre } = asked(params.valor)
      // Removing a value in use would leave projects with a slug that no list explains.
      const count = projects.count(({ catalogos }) => catalogos?.[catalogo] === slug)
      if (count) throw refused(`"${nombre}" está en uso en ${counted(count, 'proyecto')} y se queda.`)
      catalogValues.remove(id)
      return back().with({ success: `"${nombre}" eliminado` })
    }),
  ]
}

export const FIELD_KINDS = {
  texto: 'Texto',
  numero: 'Número',
  fecha: 'Fecha',
  select: 'Selección única',
  multiselect: 'Selección múltiple',
  casilla: 'Casilla',
}

const HAS_OPTIONS = ['select', 'multiselect']

/** The dialog speaks of `nombre_campo`; what all areas share calls it `nombre`. */
function sentField(field?: ReturnType<typeof projectFields.findOrFail>) {
  const sent = validate(
    {
      nombre_campo: [required, max(100), unique(projectFields, 'nombre')],
      tipo_campo: [required, oneOf(...Object.keys(FIELD_KINDS))],
      requerido: [flag],
      descripcion: [optional, max(255)],
      opciones: [optional, list, max(100)],
    },
    {
      labels: { nombre_campo: 'nombre', tipo_campo: 'tipo', descripcion: 'descripción' },
      record: field,
      shown: shownField,
    },
  )
  // An option without a label becomes an empty string and is dropped below: [{ label: ' A ' }, {
  // label: '' }, 'B'] leaves just A.
  const options = (sent.opciones ?? []).map(one => String((one as { label?: unknown })?.label ?? '').trim())
  return {
    nombre: sent.nombre_campo,
    tipo: sent.tipo_campo,
    es_requerido: sent.requerido ?? false,
    placeholder: sent.descripcion ?? null,
    opciones: HAS_OPTIONS.includes(sent.tipo_campo) ? options.filter(Boolean) : [],
  }
}

// Whoever writes projects adds to their lists while doing so.
const WRITERS = [MAY.configure, MAY.create, MAY.edit]
/**
 * Narrower than WRITERS: it guards the page itself and the changing or removing of a field, while
 * adding one is open to WRITERS.
 */
const permission = MAY.configure

export default [
  get('proyectos.config.index', { path: PATH, permission }, () =>
    page('projects/admin/ProjectSettings', {
      tipos: valuesIn('tipo'),
      categorias: valuesIn('categoria'),
      campos: projectFields.all().map(shownField),
      tiposCampo: FIELD_KINDS,
    }),
  ),
  ...catalogue('tipos', 'tipo', WRITERS),
  ...catalogue('categorias', 'categoria', WRITERS),

  post('proyectos.config.campos.store', { path: `${PATH}/campos`, permission: WRITERS }, () => {
    projectFields.create(sentField())
    return back().with({ success: 'Campo creado exitosamente' })
  }),
  put('proyectos.config.campos.update', { path: `${PATH}/campos/{campo}`, permission }, ({ params }) => {
    const field = projectFields.findOrFail(params.campo)
    const next = sentField(field)
    const isUsed = projects.count(({ campos }) => Boolean(campos?.[field.id])) > 0
    // Compares what kindOf makes of both versions, not tipo_campo as sent. Name, description and
    // the rest can still change while projects hold values.
    if (isUsed && kindOf(next) !== kindOf(field))
      throw invalid({ tipo_campo: 'Hay proyectos con este campo: su tipo ya no cambia.' })
    projectFields.update(field.id, next)
    return back().with({ success: 'Campo actualizado exitosamente' })
  }),
  del('proyectos.config.campos.destroy', { path: `${PATH}/campos/{campo}`, permission }, ({ params }) => {
    const { id, nombre } = projectFields.findOrFail(params.campo)
    // Projects keep their values under the field's id, and these would be left without a field to
    // describe them.
    const count = projects.count(({ campos }) => Boolean(campos?.[id]))
    if (count) throw refused(`"${nombre}" tiene valores en ${counted(count, 'proyecto')} y se queda.`)
    projectFields.remove(id)
    return back().with({ success: 'Campo eliminado exitosamente' })
  }),
]
