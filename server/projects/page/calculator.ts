/*
 * Gives a project's page its own estimates with their totals, and tells whether this user may open
 * the calculator.
 */
import type { StaffUser } from '../../core/staff'
import { permissionsOf } from '../../core/staff'
import { shownEstimate } from '../calculator/calculator'
import { MAY } from '../permissions'
import { estimates } from '../records'

export const calculatorShare = ({ id }: { id: number }, user: StaffUser) => ({
  estimaciones: estimates.where({ proyecto_id: id }).map(shownEstimate),
  canCalculate: permissionsOf(user).includes(MAY.calculate),
})
