import { hashPassword } from '../../core/passwords'
import { invalid, notFound } from '../../core/refusals'
import { back } from '../../core/replies'
import { post, put } from '../../core/routes'
import { email, idOf, max, min, optional, required, type Valid, validate } from '../../core/validation'
import { companies, contacts } from '../../crm/records'
import { MAY } from '../permissions'
import { customers, newPassword, portalRoles } from '../portal/customers'

const PATH = '/soporte/api/empresa/{empresaId}/usuarios'

const PERSON = {
  nombre: [required, max(100)],
  apellido: [optional, max(100)],
  email: [required, email, max(255)],
  telefono: [optional, max(30)],
  cargo: [optional, max(100)],
  id_contacto_crm: [optional, idOf(contacts)],
  soporte_rol_portal_id: [optional, idOf(portalRoles)],
} as const
const labels = { soporte_rol_portal_id: 'rol', id_contacto_crm: 'contacto' }

function stored({ soporte_rol_portal_id, ...person }: Valid<typeof PERSON>, id?: number) {
  const address = person.email.toLowerCase()
  if (customers.everywhere.first(known => known.email.toLowerCase() === address && known.id !== id))
    throw invalid({ email: 'Ya hay un usuario con este correo.' })
  return { ...person, apellido: person.apellido ?? '', soporte_portal_rol_id: soporte_rol_portal_id ?? null }
}

/** The accounts that staff keep for a customer's people, from the company's page. */
export default [
  post(
    'soporte.api.empresa.usuarios.store',
    { permission: MAY.writePortalRoles, path: PATH },
    ({ user, params }) => {
      const company = companies.findOrFail(params.empresaId)
      const { password, ...person } = validate(
        { ...PERSON, password: [optional, min(8), max(100)] },
        { labels: { ...labels, password: 'contraseña' } },
      )
      const chosen = password ?? newPassword()
      customers.create({
        ...stored(person),
        id_empresa_pertenece: user.id_empresa_pertenece,
        crm_empresa_id: company.id,
        password: hashPassword(chosen),
        activo: true,
      })
      return back().with({
        success: 'Usuario del portal creado.',
        ...(password ? {} : { password_generada: chosen }),
      })
    },
  ),

  put(
    'soporte.api.empresa.usuarios.update',
    { permission: MAY.writePortalRoles, path: `${PATH}/{id}` },
    ({ params }) => {
      const known = customers.find(params.id)
      if (!known || known.crm_empresa_id !== Number(params.empresaId)) throw notFound()
      const shown = { ...known, soporte_rol_portal_id: known.soporte_portal_rol_id }
      customers.update(known.id, stored(validate(PERSON, { labels, record: known, shown }), known.id))
      return back().with({ success: 'Usuario del portal actualizado.' })
    },
  ),
]
