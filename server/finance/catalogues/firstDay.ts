/*
 * Creates account kinds, expense kinds and units as a company's starting lists. Importing the
 * module is enough to register the function with onFirstDay; the demo calls the same function
 * directly, so both begin with equal lists.
 */
import { onFirstDay } from '../../accounts/companies/firstDay'
import { accountKinds, expenseKinds, units } from '../records'

const ACCOUNTS = [
  ['Cuenta Corriente', 'CC'],
  ['Cuenta Vista', 'CV'],
  ['Cuenta de Ahorro', 'CA'],
] as const
const UNITS = [
  ['Unidad', 'unidad'],
  ['Hora', 'hora'],
  ['Metro', 'metro'],
  ['Caja', 'caja'],
  ['Kilogramo', 'kg'],
  ['Mes', 'mes'],
] as const

/** What is the same in nearly every company. */
export function fillUsualLists() {
  for (const [nombre, codigo] of ACCOUNTS) accountKinds.create({ nombre, codigo })
  for (const nombre of ['Operacional', 'Administrativo', 'Inversión']) expenseKinds.create({ nombre })
  for (const [nombre, abreviatura] of UNITS) units.create({ nombre, abreviatura, activo: true })
}

onFirstDay(fillUsualLists)
