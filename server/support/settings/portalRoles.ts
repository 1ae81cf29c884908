/*
 * Lets staff manage the roles that decide which portal sections a customer sees. The rule that
 * shapes the code is that one role is the default: a write that makes a role the default then
 * takes the mark from the others, and neither an update nor a deletion can remove the last one.
 */
import { SECTIONS } from '@/support/model/portal'
import { refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { flag, list, max, optional, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { customers, portalRoles, roleOf } from '../portal/customers'

/**
 * Typed as plain strings so that keys from a request can be compared with them.
 */
const KEYS: string[] = SECTIONS.map(({ key }) => key)

/**
 * Sections are picked from the known keys, not from what was sent: unknown ones vanish, repeated
 * ones count once, and the order is that of `SECTIONS`. From "mis-facturas" and "dinero" only the
 * first is left. Sending none gives a role without sections.
 */
function valid(record?: { id: number }) {
  const { items_permitidos, es_default, ...role } = validate(
    {
      nombre: [required, max(100)],
      descripcion: [optional, max(500)],
      es_default: [flag],
      items_permitidos: [optional, list],
    },
    { record, labels: { descripcion: 'descripción' } },
  )
  const sections = (items_permitidos ?? []).map(String)
  return {
    ...role,
    es_default: es_default ?? false,
    items_permitidos: KEYS.filter(key => sections.includes(key)),
  }
}

/** New customers get one role: there is exactly one such. */
function keepOneDefault(id: number) {
  // Runs after the chosen role has been written, so at no point is there no default. Roles without
  // the mark aren't touched.
  for (const role of portalRoles.where(({ es_default, id: other }) => es_default && other !== id)) {
    portalRoles.update(role.id, { es_default: false })
  }
}

export default [
  get('soporte.admin.roles-portal.index', { permission: MAY.writePortalRoles }, () => {
    // Read once for all roles. The count goes by `roleOf`, the role that applies to a customer,
    // rather than by the stored id.
    const people = customers.all()
    return page('support/agent/settings/RolesPortal', {
      roles: portalRoles
        .all()
        .map(role => ({ ...role, usuarios_count: people.filter(one => roleOf(one)?.id === role.id).length })),
      secciones: SECTIONS,
    })
  }),
  post('soporte.admin.roles-portal.store', { permission: MAY.writePortalRoles }, () => {
    // `es_sistema` comes after the spread, so a role made here can always be deleted later, unless
    // it is the default or in use.
    const role = portalRoles.create({ ...valid(), es_sistema: false })
    if (role.es_default) keepOneDefault(role.id)
    return back().with({ success: 'Rol creado.' })
  }),
  put(
    'soporte.admin.roles-portal.update',
    { permission: MAY.writePortalRoles, path: '/soporte/admin/roles-portal/{rol}' },
    ({ params }) => {
      const before = portalRoles.findOrFail(params.rol)
      const values = valid(before)
      // Without a default, customers without a role would see nothing.
      const role = portalRoles.update(before.id, {
        ...values,
        es_default: values.es_default || before.es_default,
      })
      // Unticking the default has no effect, as the `||` above keeps the mark. It moves only when
      // another role is made the default.
      if (role.es_default) keepOneDefault(role.id)
      return back().with({ success: 'Rol actualizado.' })
    },
  ),
  del(
    'soporte.admin.roles-portal.destroy',
    { permission: MAY.writePortalRoles, path: '/soporte/admin/roles-portal/{rol}' },
    ({ params }) => {
      const { id, es_sistema, es_default } = portalRoles.findOrFail(params.rol)
      // Refusing the default here is the other half of keeping one at all times.
      if (es_sistema || es_default) throw refused('Este rol no se puede eliminar.')
      // Counts customers who were given this role explicitly, by the stored id.
      if (customers.count({ soporte_portal_rol_id: id }) > 0) throw refused('Hay usuarios con este rol.')
      portalRoles.remove(id)
      return back().with({ success: 'Rol eliminado.' })
    },
  ),
]
