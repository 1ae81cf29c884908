/*
 * Creates four approval levels and grants permissions to five roles. Two levels name their role
 * through roleId, which looks it up by name and gives null when there is none, so the roles have
 * to exist before this runs.
 */
import { grant } from '../../core/demo'
import { roles } from '../../core/staff'
import { MAY } from '../permissions'
import { approvalFlows } from '../records'

const roleId = (name: string) => roles.first({ name })?.id ?? null

/** Coordinators approve expenses, the administrator large ones and large invoices. */
export default function demo() {
  approvalFlows.create({
    id: 1,
    nombre: 'Coordinación',
    orden: 1,
    modulo: 'gastos',
    tipo_etapa: 'aprobacion',
    rol_id: roleId('Coordinador'),
    activo: true,
  })
  // By its lower bound an expense of 999.999 pesos meets only the level before this one. One of
  // 1.000.000 meets both, the other first because of orden.
  approvalFlows.create({
    id: 2,
    nombre: 'Gerencia',
    orden: 2,
    modulo: 'gastos',
    tipo_etapa: 'aprobacion',
    user_id: 2,
    monto_minimo: 1_000_000,
    activo: true,
  })
  approvalFlows.create({
    id: 3,
    nombre: 'Visto bueno de Gerencia',
    orden: 1,
    modulo: 'facturaciones',
    tipo_etapa: 'aprobacion',
    user_id: 2,
    monto_minimo: 500_000,
    activo: true,
  })
  // While activo is false, levelsOf skips it.
  approvalFlows.create({
    id: 4,
    nombre: 'Tesorería',
    orden: 1,
    modulo: 'facturaciones',
    tipo_etapa: 'marcar_cobro',
    rol_id: roleId('Tesorería'),
    activo: false,
  })
  grant('Facturación', [
    MAY.seeInvoices,
    MAY.writeInvoices,
    MAY.seeTaxDocuments,
    MAY.seeBudgets,
    MAY.seeProformas,
    MAY.writeBudgets,
  ])
  grant('Tesorería', [
    MAY.seeInvoices,
    MAY.seeExpenses,
    MAY.writeExpenses,
    MAY.seeReports,
    MAY.configureAlerts,
  ])
  grant('Compras', [MAY.seeExpenses, MAY.writeExpenses, MAY.seeOrders, MAY.seeSuppliers, MAY.seeCategories])
  grant('Coordinador', [MAY.seeExpenses, MAY.seeOwnExpenses, MAY.seeInvoices])
  grant('Técnico', [MAY.seeOwnExpenses])
}
