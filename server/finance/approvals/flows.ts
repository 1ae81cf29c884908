/*
 * Keeps the levels by which expenses and invoices are approved or marked as paid or collected. The
 * resource checks each field by its rules, then the saving step checks the fields against one
 * another. What is stored here is read by levelsOf and peopleOf in the approvals, so a changed
 * bound, order or person counts from the next time a document's level is looked up.
 */
import { fullName } from '@/lib/people'
import { holdsWork } from '../../accounts/users/openWork'
import { invalid } from '../../core/refusals'
import { resource } from '../../core/resource'
import { roles, users } from '../../core/staff'
import { flag, idOf, integer, max, min, number, oneOf, optional, required } from '../../core/validation'
import { MAY, writing } from '../permissions'
import { approvalFlows } from '../records'
import { peopleOf } from './approvals'

// Counts only the active levels that name the person directly; one that reaches them through a
// role isn't counted.
holdsWork('nivel de aprobación', 'niveles de aprobación', person =>
  approvalFlows.count({ activo: true, user_id: person }),
)

export default resource('finanzas.flujos', {
  records: approvalFlows,
  permission: MAY.seeFlows,
  permissions: writing(MAY.writeFlows),
  screens: {
    index: 'finance/approvals/ApprovalFlowsIndex',
    create: 'finance/approvals/ApprovalFlowCreate',
    edit: 'finance/approvals/ApprovalFlowEdit',
  },
  props: { list: 'flujos', record: 'flujo' },
  sort: 'orden',
  shape: rows => rows,
  show: flow => {
    const person = users.find(flow.user_id)
    const role = roles.find(flow.rol_id)
    // With sin_personas the screen can tell that nobody active stands behind the level. Such a
    // level isn't skipped: whoever manages the documents decides in its place.
    return {
      ...flow,
      usuario: person ? { nombre: fullName(person) } : null,
      rol: role ? { name: role.name } : null,
      sin_personas: peopleOf(flow).length === 0,
    }
  },
  rules: {
    nombre: [required, max(100)],
    orden: [required, integer, min(1), max(99)],
    modulo: [required, oneOf('gastos', 'facturaciones')],
    tipo_etapa: [required, oneOf('aprobacion', 'marcar_pago', 'marcar_cobro')],
    user_id: [optional, idOf(users)],
    rol_id: [optional, idOf(roles)],
    monto_minimo: [optional, number, min(0)],
    monto_maximo: [optional, number, min(0)],
    activo: [flag],
  },
  labels: {
    user_id: 'persona',
    orden: 'nivel',
    modulo: 'módulo',
    tipo_etapa: 'etapa',
    monto_minimo: 'monto mínimo',
    monto_maximo: 'monto máximo',
  },
  texts: {
    stored: 'Flujo de aprobación creado.',
    updated: 'Flujo de aprobación actualizado.',
    destroyed: 'Flujo de aprobación eliminado.',
  },
  formProps: () => ({
    roles: roles.all().map(({ id, name }) => ({ id, name })),
    usuarios: users
      .where({ estado_usuario: 'Activo' })
      .map(person => ({ id: person.id, nombre: fullName(person) })),
  }),
  saving: (values, flow) => {
    // Laid over the stored level, so that a value missing from the edit is still checked with the
    // one it has. If both a person and a role are given, peopleOf goes by the person.
    const next = { ...flow, ...values }
    if (!next.user_id && !next.rol_id) throw invalid({ rol_id: 'Elige un rol o una persona.' })
    // A bound of 0 counts as none, as in levelsOf: 500.000 to 300.000 is refused, 500.000 to 0 has
    // no upper end.
    if (next.monto_maximo && next.monto_minimo && next.monto_maximo < next.monto_minimo)
      throw invalid({ monto_maximo: 'El máximo es menor que el mínimo.' })
    return values
  },
})
