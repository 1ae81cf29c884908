/*
 * Answers the requests with which other forms read, add, rename and delete units of measure, and
 * holds the two helpers that the units page shares. Products and document lines refer to a unit by
 * its short form, not by id, so both helpers search by that text. Changing or deleting a unit
 * therefore has to look at those texts first.
 */
import type { UnidadMedida } from '@/finance/model/catalogues'
import type { New } from '../../core/records'
import { refused } from '../../core/refusals'
import { del, get, post, put } from '../../core/routes'
import { max, required, unique, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { budgets, products, proformas, units } from '../records'

/** Documents and products keep the same list from within their own forms. */
const WRITERS = [MAY.writeBudgets, MAY.writeExpenses, MAY.writeInvoices, MAY.writeStock]

const rules = {
  nombre: [required, max(100), unique(units, 'nombre')],
  abreviatura: [required, max(20), unique(units, 'abreviatura')],
} as const

/**
 * The unit of a budget or proforma stands inside its items, so their lines are read through;
 * products can be asked directly and go first.
 */
export const isUnitUsed = ({ abreviatura }: UnidadMedida) =>
  products.first({ unidad_medida: abreviatura }) !== undefined ||
  [...budgets.all(), ...proformas.all()].some(({ items }) =>
    items.some(({ unidad_medida }) => unidad_medida === abreviatura),
  )

/** Products name their unit by its short form; documents keep what was written. */
export function renameUnit({ abreviatura }: UnidadMedida, next: string) {
  if (next === abreviatura) return
  for (const { id } of products.where({ unidad_medida: abreviatura }))
    products.update(id, { unidad_medida: next })
}

const inline = { path: '/finanzas/unidades-medida/{unidad}/inline', permission: WRITERS }

export default [
  get('finanzas.unidades-medida.for-select', { permission: [MAY.seeUnits, ...WRITERS] }, () => ({
    data: units.where({ activo: true }).sort((a, b) => a.nombre.localeCompare(b.nombre)),
  })),
  post('finanzas.unidades-medida.store-inline', { permission: WRITERS }, () =>
    units.create(validate(rules) as New<UnidadMedida>),
  ),
  put('finanzas.unidades-medida.update-inline', inline, ({ params }) => {
    const unit = units.findOrFail(params.unidad)
    const values = validate(rules, { record: unit })
    // Before the update, while the unit still has the short form its products are found by.
    renameUnit(unit, values.abreviatura)
    return units.update(unit.id, values)
  }),
  del('finanzas.unidades-medida.destroy-inline', inline, ({ params }) => {
    const unit = units.findOrFail(params.unidad)
    if (isUnitUsed(unit)) throw refused(`${unit.nombre} está en uso y no se puede eliminar.`)
    return units.remove(unit.id)
  }),
]
