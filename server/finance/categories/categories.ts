/*
 * Manages expense categories and the extra fields they ask of their expenses. What the form sends
 * passes through fieldsOf, which brings it into a known shape, and is then compared with the
 * stored fields. Expenses keep their answers under the field names in datos_adicionales, so a name
 * with answers is protected from renaming, and a category with expenses can't be removed.
 */
import { type CampoAdicional, fieldKey } from '@/finance/model/categories'
import { counted } from '@/lib/format'
import { invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { flag, list, matches, max, optional, required, unique } from '../../core/validation'
import { MAY, WRITING } from '../permissions'
import { expenseCategories, expenses } from '../records'

const KINDS = ['text', 'textarea', 'number', 'date', 'select', 'boolean', 'select_user', 'array']

/** Which of a category's fields expenses have filled in: their names stay. */
const usedFields = (id: number) => {
  // Names come from the answers themselves, so a field that the category has since dropped still
  // counts as used.
  const used = new Set(
    expenses.where({ categoria_id: id }).flatMap(one => Object.keys(one.datos_adicionales)),
  )
  return [...used]
}

const textOf = (value: unknown, most = 255) =>
  String(value ?? '')
    .trim()
    .slice(0, most)

/**
 * Cuts the list to 50 rows, turns unknown kinds into text and gives a row without a name the key
 * of its label. Calls itself for the columns of an array field; isColumn stops it there, since an
 * array inside an array becomes text. Anything but a list yields no fields.
 */
function fieldsOf(sent: unknown, isColumn = false): CampoAdicional[] {
  const rows = Array.isArray(sent) ? (sent as Partial<CampoAdicional>[]).slice(0, 50) : []
  const fields = rows.map(field => {
    const label = textOf(field.label, 100)
    const tipo = KINDS.includes(field.tipo ?? '') ? field.tipo! : 'text'
    return {
      nombre: fieldKey(textOf(field.nombre, 60) || label),
      label,
      tipo: isColumn && tipo === 'array' ? 'text' : tipo,
      requerido: field.requerido === true,
      placeholder: textOf(field.placeholder) || null,
      opciones:
        tipo === 'select' ? (field.opciones ?? []).map(option => textOf(option)).filter(Boolean) : null,
      campos: tipo === 'array' && !isColumn ? fieldsOf(field.campos, true) : null,
    }
  })
  const names = fields.map(({ nombre }) => nombre)
  if (names.includes('')) throw invalid({ campos_adicionales: 'Cada campo necesita un nombre.' })
  // Two fields with one name would share a single answer, so the second occurrence is refused.
  const double = names.find((name, at) => names.indexOf(name) !== at)
  if (double) throw invalid({ campos_adicionales: `El campo ${double} está dos veces.` })
  return fields
}

export default resource('finanzas.categorias', {
  records: expenseCategories,
  permission: MAY.seeCategories,
  permissions: WRITING,
  screens: {
    index: 'finance/categories/ExpenseCategoriesIndex',
    create: 'finance/categories/ExpenseCategoryCreate',
    edit: 'finance/categories/ExpenseCategoryEdit',
  },
  props: { list: 'categorias', record: 'categoria' },
  sort: 'nombre',
  shape: rows => rows,
  show: category => ({ ...category, gastos_count: expenses.count({ categoria_id: category.id }) }),
  rules: {
    nombre: [required, max(100), unique(expenseCategories, 'nombre')],
    codigo: [required, max(30), unique(expenseCategories, 'codigo')],
    descripcion: [optional, max(500)],
    color: [optional, matches(/^#[0-9a-f]{6}$/i)],
    icono: [optional, max(60)],
    activa: [flag],
    campos_adicionales: [optional, list],
  },
  labels: { codigo: 'código', descripcion: 'descripción' },
  texts: {
    stored: 'Categoría creada exitosamente.',
    updated: 'Categoría actualizada exitosamente.',
    destroyed: 'Categoría eliminada exitosamente.',
  },
  formProps: (_, category) => ({ camposEnUso: category ? usedFields(category.id) : [] }),
  saving: (values, category) => {
    const next = { ...values, codigo: values.codigo?.toUpperCase() }
    // Without this return, fieldsOf(undefined) would give an empty list and that would be saved.
    if (values.campos_adicionales === undefined) return next
    const campos_adicionales = fieldsOf(values.campos_adicionales)
    const before = category?.campos_adicionales ?? []
    const used = category ? usedFields(category.id) : []
    // A rename shows as a used name that is gone while the count is unchanged and the same
    // position has the same label: 'monto' turning into 'total' under the label 'Monto'. Dropping
    // a field changes the count and passes.
    const renamed = before.find(
      (field, at) =>
        used.includes(field.nombre) &&
        campos_adicionales.length === before.length &&
        !campos_adicionales.some(({ nombre }) => nombre === field.nombre) &&
        campos_adicionales[at]?.label === field.label,
    )
    if (renamed)
      throw invalid({ campos_adicionales: `Hay gastos con el campo ${renamed.nombre}: su nombre se queda.` })
    return { ...next, campos_adicionales }
  },
  removing: ({ id, nombre, es_sistema }) => {
    if (es_sistema) throw refused('Las categorías del sistema no se eliminan.')
    const count = expenses.count({ categoria_id: id })
    if (count > 0)
      throw refused(
        `No se puede eliminar "${nombre}" porque tiene ${counted(count, 'gasto asociado', 'gastos asociados')}.`,
      )
  },
})
