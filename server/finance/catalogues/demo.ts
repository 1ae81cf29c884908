/*
 * Fills the demo's expense names, banks, usual lists and expense accounts by creating records one
 * after another. Ids of names and banks come from array position plus one.
 */
import { banks, expenseAccounts, expenseNames } from '../records'
import { fillUsualLists } from './firstDay'

/**
 * Append rather than reorder: the demo expenses point here by number, so nombre_gasto_id 2 means
 * 'Viaje a terreno', the second row.
 */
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
/** The lists behind the selects of finance and human resources. */
export default function demo() {
  for (const [index, [nombre = '', color]] of NAMES.entries())
    expenseNames.create({ id: index + 1, nombre, color })
  for (const [index, [nombre = '', codigo]] of BANKS.entries())
    banks.create({ id: index + 1, nombre, codigo })
  fillUsualLists()
  for (const [codigo, nombre] of [
    ['6101', 'Gastos de terreno'],
    ['6102', 'Gastos de oficina'],
    ['6103', 'Servicios de terceros'],
  ] as const)
    expenseAccounts.create({ codigo, nombre })
}
