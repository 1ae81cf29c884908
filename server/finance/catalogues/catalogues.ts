/*
 * Builds the JSON routes for the small lists that expense and staff forms choose from, all through
 * one function. A list differs from the others in its extra fields, in who else may use it and in
 * its test for being in use. That test runs before an entry is removed and refuses as long as some
 * record points to it.
 */
import type { Collection, Stored } from '../../core/records'
import { refused } from '../../core/refusals'
import { type ResourceOptions, resource } from '../../core/resource'
import { matches, max, optional, required, unique } from '../../core/validation'
import { MAY as HR } from '../../hr/permissions'
import { employeeFiles } from '../../hr/records'
import { MAY } from '../permissions'
import { accountKinds, banks, costCentres, expenseKinds, expenseNames, expenses } from '../records'

type Named = Stored & { nombre: string }

/**
 * Lists behind a select, at JSON addresses: read by whoever fills in the forms, changed by who manages expenses, and by
 * others where those have a use for them.
 */
function catalogue<T extends Named>(
  path: string,
  records: Collection<T>,
  rules: ResourceOptions<T>['rules'],
  isUsed: (entry: T) => boolean,
  others: string[] = [],
) {
  // The others are added to reading and to changing alike.
  const change = [MAY.writeExpenses, ...others]
  return resource<T>(`api.v1.finanzas.${path}`, {
    records,
    only: ['index', 'store', 'update', 'destroy'],
    permission: [MAY.seeExpenses, MAY.seeOwnExpenses, MAY.seeCostCentres, ...others],
    permissions: { store: change, update: change, destroy: change },
    sort: 'nombre',
    // Puts the rows under a data key instead of sending a bare array.
    shape: rows => ({ data: rows }),
    rules: { nombre: [required, max(100), unique(records, 'nombre')], ...rules },
    labels: { codigo: 'código', descripcion: 'descripción' },
    // Throwing here stops the removal.
    removing: entry => {
      if (isUsed(entry)) throw refused(`"${entry.nombre}" está en uso y se queda.`)
    },
  })
}

/** Salaries are paid into accounts of banks too. */
export const isBankUsed = (id: number) =>
  employeeFiles.first({ id_banco: id }) !== undefined ||
  costCentres.first({ banco: banks.find(id)?.nombre }) !== undefined
/**
 * Looks at employee files alone, whereas a bank can also be named by a cost centre.
 */
export const isAccountKindUsed = (id: number) =>
  employeeFiles.first({ id_tipo_cuenta_banco: id }) !== undefined

const code = { codigo: [optional, max(20)] }
const text = { descripcion: [optional, max(500)] }

/**
 * A colour needs all six digits: #1a2B3c passes, #fff does not.
 */
export default [
  ...catalogue('bancos', banks, code, ({ id }) => isBankUsed(id), [HR.configure]),
  ...catalogue('tipos-cuenta', accountKinds, code, ({ id }) => isAccountKindUsed(id), [HR.configure]),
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
