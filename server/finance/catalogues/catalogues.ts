import type { Collection, Stored } from '../../core/records'
import { refused } from '../../core/refusals'
import { type ResourceOptions, resource } from '../../core/resource'
import { matches, max, optional, required, unique } from '../../core/validation'
import { MAY } from '../permissions'
import { accountKinds, banks, costCentres, expenseKinds, expenseNames, expenses } from '../records'

type Named = Stored & { nombre: string }

/** Lists behind a select, at JSON addresses: read by whoever fills in the forms, changed by who manages expenses. */
function catalogue<T extends Named>(
  path: string,
  records: Collection<T>,
  rules: ResourceOptions<T>['rules'],
  isUsed: (entry: T) => boolean,
) {
  const change = MAY.writeExpenses
  return resource<T>(`api.v1.finanzas.${path}`, {
    records,
    only: ['index', 'store', 'update', 'destroy'],
    permission: [MAY.seeExpenses, MAY.seeOwnExpenses, MAY.seeCostCentres],
    permissions: { store: change, update: change, destroy: change },
    sort: 'nombre',
    shape: rows => ({ data: rows }),
    rules: { nombre: [required, max(100), unique(records, 'nombre')], ...rules },
    labels: { codigo: 'código', descripcion: 'descripción' },
    removing: entry => {
      if (isUsed(entry)) throw refused(`"${entry.nombre}" está en uso y se queda.`)
    },
  })
}

const code = { codigo: [optional, max(20)] }
const text = { descripcion: [optional, max(500)] }

export default [
  ...catalogue('bancos', banks, code, ({ nombre }) => costCentres.first({ banco: nombre }) !== undefined),
  ...catalogue('tipos-cuenta', accountKinds, code, () => false),
  ...catalogue(
    'nombres-gastos',
    expenseNames,
    { color: [optional, matches(/^#[0-9a-f]{6}$/i)], ...text },
    ({ id }) => expenses.first({ nombre_gasto_id: id }) !== undefined,
  ),
  ...catalogue(
    'tipos-gasto',
    expenseKinds,
    text,
    ({ id }) => expenses.first({ tipo_gasto_id: id }) !== undefined,
  ),
]
