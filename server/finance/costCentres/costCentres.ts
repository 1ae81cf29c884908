/*
 * Manages cost centres, which form a tree through parent_id, and compares this month's spending
 * with their budget. The tree must stay free of loops: branchOf finds what hangs below a centre,
 * the form leaves those out as parents, and saving checks once more. A centre is only removed when
 * no sub-centre, expense or employee file refers to it. Loading the module also subscribes to
 * saved banks, because centres hold a bank's name rather than its id.
 */
import type { CentroCosto } from '@/finance/model/costCentres'
import { round, sum } from '@/lib/amounts'
import { fullName } from '@/lib/people'
import { today } from '../../core/days'
import { linked } from '../../core/lists'
import { invalid, refused } from '../../core/refusals'
import { resource } from '../../core/resource'
import { personOf, users } from '../../core/staff'
import { flag, idOf, max, min, number, optional, required, unique } from '../../core/validation'
import { usableCurrency } from '../../crm/currencies/usableCurrency'
import { employeeFiles } from '../../hr/records'
import { expenseName, pesosOf, spending } from '../expenses/records'
import { currencyChoices } from '../invoices/invoices'
import { MAY, WRITING } from '../permissions'
import { lastRate } from '../rates'
import { banks, costCentres, expenseCategories, expenses } from '../records'

type Centre = CentroCosto

const nameOf = ({ id, codigo, nombre }: Centre) => ({ id, codigo, nombre })

/** A centre and what lies below it. */
function branchOf(id: number): Set<number> {
  const branch = new Set([id])
  // Passes over the list repeat until one adds nothing, since a grandchild may stand before its
  // parent. In the demo, branchOf(1) starts with {1}, gains 2 and 3, and the next pass ends it. As
  // a set holds an id once, even a loop in the data would end.
  for (let size = 0; size !== branch.size; ) {
    size = branch.size
    for (const { id, parent_id } of costCentres.all()) if (parent_id && branch.has(parent_id)) branch.add(id)
  }
  return branch
}

function statsOf(centre: Centre) {
  // All expenses of the centre are counted; only those of the current month go into the amount.
  const own = expenses.where({ centro_costo_id: centre.id })
  const month = today().slice(0, 7)
  // Sums in pesos first; the next step divides by the last rate, or by 1 when the centre names no
  // currency or there is no rate for it.
  const pesos = sum(spending(own.filter(({ fecha }) => fecha.startsWith(month))).map(pesosOf))
  // A budget in another currency is compared in that one.
  const spent = round(pesos / ((centre.moneda && lastRate(centre.moneda)) || 1), 2)
  // An empty budget becomes 0, which gives no percentage and is never exceeded. With 900_000 and
  // 1_280_000 spent, the share is 142.2 and the centre is over.
  const budget = Number(centre.presupuesto_mensual) || 0
  return {
    total_gastos_mes: spent,
    porcentaje_presupuesto: budget > 0 ? round((spent / budget) * 100, 1) : null,
    sobre_presupuesto: budget > 0 && spent > budget,
    cantidad_gastos: own.length,
  }
}

/** Centres keep their bank's name. */
banks.whenSaved(({ record, before }) => {
  // A new bank has no earlier name that a centre could still hold.
  if (!before || before.nombre === record.nombre) return
  for (const { id } of costCentres.where({ banco: before.nombre }))
    costCentres.update(id, { banco: record.nombre })
})

export default resource('finanzas.centros-costos', {
  records: costCentres,
  permission: MAY.seeCostCentres,
  permissions: WRITING,
  also: ['show'],
  screens: {
    index: 'finance/costCentres/CostCentresIndex',
    create: 'finance/costCentres/CostCentreCreate',
    edit: 'finance/costCentres/CostCentreEdit',
    show: 'finance/costCentres/CostCentreShow',
  },
  props: { list: 'centrosCostos', record: 'centroCosto' },
  param: 'centro_costo',
  search: ['codigo', 'nombre'],
  sort: 'codigo',
  shape: (rows, options) => linked(rows, { ...options, size: 12 }),
  show: centre => {
    const parent = costCentres.find(centre.parent_id)
    return {
      ...centre,
      parent: parent ? nameOf(parent) : null,
      responsable: personOf(centre.responsable_id),
      gastos_count: expenses.count({ centro_costo_id: centre.id }),
    }
  },
  rules: {
    codigo: [required, max(20), unique(costCentres, 'codigo')],
    nombre: [required, max(150)],
    descripcion: [optional, max(1000)],
    parent_id: [optional, idOf(costCentres)],
    responsable_id: [optional, idOf(users)],
    presupuesto_mensual: [optional, number, min(0)],
    moneda: [optional, max(10), usableCurrency],
    banco: [optional, max(100)],
    activo: [flag],
  },
  labels: { codigo: 'código', parent_id: 'centro padre', presupuesto_mensual: 'presupuesto' },
  texts: {
    stored: 'Centro de costo creado exitosamente.',
    updated: 'Centro de costo actualizado exitosamente.',
    destroyed: 'Centro de costo eliminado exitosamente.',
  },
  formProps: (_, centre) => {
    // A new centre has nothing below it, so every centre is offered as its parent.
    const branch = centre ? branchOf(centre.id) : new Set()
    return {
      centros: costCentres.where(({ id }) => !branch.has(id)).map(nameOf),
      usuarios: users
        .where({ estado_usuario: 'Activo' })
        .map(person => ({ id: person.id, nombre: fullName(person) })),
      bancos: banks.all(),
      monedas: currencyChoices(),
    }
  },
  showProps: (_, centre) => {
    const parent = costCentres.find(centre.parent_id)
    return {
      centroCosto: {
        ...centre,
        parent: parent ? nameOf(parent) : null,
        responsable: personOf(centre.responsable_id),
        children: costCentres.where({ parent_id: centre.id }),
        gastos: expenses
          .where({ centro_costo_id: centre.id })
          .sort((a, b) => b.fecha.localeCompare(a.fecha))
          .slice(0, 10)
          .map(expense => ({
            ...expense,
            nombre_item: expenseName(expense),
            categoria: expenseCategories.find(expense.categoria_id),
          })),
      },
      stats: statsOf(centre),
    }
  },
  saving: (values, centre) => {
    // The form's choices don't bind a request, so the parent is checked again: centre 1 under its
    // own child 2 would close a loop.
    if (centre && values.parent_id && branchOf(centre.id).has(values.parent_id))
      throw invalid({ parent_id: 'Un centro no puede estar debajo de sí mismo.' })
    return values
  },
  removing: ({ id, nombre }) => {
    if (costCentres.first({ parent_id: id })) throw refused(`${nombre} tiene sub-centros y se queda.`)
    if (expenses.first({ centro_costo_id: id })) throw refused(`${nombre} tiene gastos y se queda.`)
    if (employeeFiles.first({ centro_costo_id: id }))
      throw refused(`${nombre} tiene colaboradores y se queda.`)
  },
})
