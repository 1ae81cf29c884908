import { accountKinds, banks, expenseAccounts, expenseKinds, expenseNames, units } from '../records'

const NAMES = [
  ['Combustible', '#F59E0B'],
  ['Viaje a terreno', '#3B82F6'],
  ['Material de oficina', '#8B5CF6'],
  ['Repuestos', '#EF4444'],
  ['Servicios básicos', '#14B8A6'],
  ['Arriendo', '#6B7280'],
]
const BANKS = [
  ['Banco Cordillera', 'BCOR'],
  ['Banco Austral', 'BAUS'],
  ['Banco Pampa', 'BPAM'],
  ['Caja del Valle', 'CVAL'],
]
const UNITS = [
  ['Unidad', 'unidad'],
  ['Hora', 'hora'],
  ['Metro', 'metro'],
  ['Caja', 'caja'],
  ['Kilogramo', 'kg'],
  ['Mes', 'mes'],
]

/** The lists behind the selects of finance and human resources. */
export default function demo() {
  for (const [index, [nombre = '', color]] of NAMES.entries())
    expenseNames.create({ id: index + 1, nombre, color })
  for (const [index, [nombre = '', codigo]] of BANKS.entries())
    banks.create({ id: index + 1, nombre, codigo })
  for (const [nombre, codigo] of [
    ['Cuenta Corriente', 'CC'],
    ['Cuenta Vista', 'CV'],
    ['Cuenta de Ahorro', 'CA'],
  ] as const)
    accountKinds.create({ nombre, codigo })
  for (const nombre of ['Operacional', 'Administrativo', 'Inversión']) expenseKinds.create({ nombre })
  for (const [codigo, nombre] of [
    ['6101', 'Gastos de terreno'],
    ['6102', 'Gastos de oficina'],
    ['6103', 'Servicios de terceros'],
  ] as const)
    expenseAccounts.create({ codigo, nombre })
  for (const [index, [nombre = '', abreviatura = '']] of UNITS.entries())
    units.create({ id: index + 1, nombre, abreviatura, activo: true })
}
