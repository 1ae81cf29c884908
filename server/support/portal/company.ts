/*
 * Serves the portal pages where a customer's people keep their company's contact details, manage
 * its accounts and choose what each role opens. `section` guards each route, and the company is
 * taken from the signed-in user, not from the request. An id of another person passes `colleague`
 * and `subordinate` before anything is written, and a chosen role passes `checkedRole`. Roles are
 * shared between companies; a company's own choice for one is a separate record, which
 * `sectionsOfRole` lays over the general list.
 */
import { fullName } from '@/lib/people'
import { SECTIONS } from '@/support/model/portal'
import { namesIn } from '../../accounts/names'
import { ownAddress } from '../../core/address'
import { filtered, linked, sentFilters } from '../../core/lists'
import { hashPassword } from '../../core/passwords'
import { invalid, notFound, refused } from '../../core/refusals'
import { back, page } from '../../core/replies'
import { del, get, patch, post, put, urlOf } from '../../core/routes'
import { email, idOf, list, max, optional, required, validate, wantedState } from '../../core/validation'
import { companies } from '../../crm/records'
import { mailCustomer } from '../tickets/mails'
import {
  customers,
  newPassword,
  ownSections,
  type PortalCustomer,
  portalRoles,
  roleOf,
  section,
  sectionsOf,
  sectionsOfRole,
  supportPortal,
} from './customers'

const PERSONS = ['contacto_admin', 'contacto_comercial', 'contacto_tecnico'] as const
/**
 * Four fields of the company plus four for each of three contact persons, such as
 * `contacto_admin_email`. The list decides both what the page shows and what the form may change,
 * so a name added here becomes writable too.
 */
const EDITED = [
  'telefono',
  'email',
  'sitio_web',
  'direccion',
  ...PERSONS.flatMap(person =>
    ['nombre', 'apellido', 'email', 'telefono'].map(field => `${person}_${field}`),
  ),
]
/** Beside those: what the company's own people read of it. The rest of its record is the sales team's. */
const READ = [
  'nombre_empresa',
  'rut',
  'giro',
  'industria',
  'condicion_iva',
  'moneda_preferida',
  'metodo_pago',
  'comuna',
  'ciudad_texto',
  'contacto_facturacion',
]
/**
 * Matches `email` as well as names that end in it, such as `contacto_tecnico_email`.
 */
const IS_MAIL = /email$/

/** Only people of the customer's own company. */
function colleague(user: PortalCustomer, id: unknown) {
  const found = customers.find(String(id))
  // The middle check is needed because two accounts without a company would otherwise match, null
  // being equal to null. A stranger gives the same answer as an id that doesn't exist.
  if (!found || !user.crm_empresa_id || found.crm_empresa_id !== user.crm_empresa_id) throw notFound()
  return found
}

/** Nobody takes over the account of someone who may administer more. */
function subordinate(user: PortalCustomer, id: unknown) {
  const found = colleague(user, id)
  const own = sectionsOf(user)
  // Only administrative sections count; lacking an everyday one doesn't matter. Someone with
  // `admin-usuarios` alone is refused for a person who also has `admin-roles`, and let through for
  // one who has no such section.
  if (sectionsOf(found).some(key => key.startsWith('admin-') && !own.includes(key)))
    throw refused('Esta persona administra más que tú.')
  return found
}

/**
 * The role's id has one name in the record, `soporte_portal_rol_id`, and another in the form,
 * `soporte_rol_portal_id`. This is where it changes. An account without a role shows null here,
 * though `roleOf` gives it the default one.
 */
const shownUser = (customer: PortalCustomer) => {
  const role = portalRoles.find(customer.soporte_portal_rol_id)
  return {
    id: customer.id,
    nombre: fullName(customer),
    email: customer.email,
    telefono: customer.telefono,
    cargo: customer.cargo,
    activo: customer.activo,
    soporte_rol_portal_id: customer.soporte_portal_rol_id,
    rol_portal: role ? { id: role.id, nombre: role.nombre } : null,
  }
}

/** Nobody hands out sections that he doesn't have. */
function checkedRole(user: PortalCustomer, id: unknown): number | null {
  // No choice is stored as null, which leaves the account to the default role.
  if (!id) return null
  const role = portalRoles.findOrFail(String(id))
  const own = sectionsOf(user)
  // The role's general list is enough here, because a company's own selection has no say over
  // administrative sections.
  if (role.items_permitidos.some(key => key.startsWith('admin-') && !own.includes(key)))
    throw invalid({ soporte_rol_portal_id: 'Ese rol permite más que el tuyo.' })
  return role.id
}

/**
 * The mail address is missing on purpose: only creation adds a rule for it, so an update doesn't
 * change the address people sign in with.
 */
const USER_RULES = {
  nombre: [required, max(150)],
  telefono: [optional, max(30)],
  cargo: [optional, max(100)],
  soporte_rol_portal_id: [optional, idOf(portalRoles)],
} as const
const labels = { soporte_rol_portal_id: 'rol' }

export default [
  get('soporte.cliente.empresa.index', section('mi-empresa', 'empresa'), ({ user }) => {
    const company = companies.find(user.crm_empresa_id)
    // Read by name below, hence the loose type. Without a company this is an empty object, and the
    // page gets `sinEmpresa` instead.
    const known: Record<string, unknown> = { ...company }
    return page('support/portal/company/MiEmpresa', {
      empresa: company && {
        ...Object.fromEntries([...READ, ...EDITED].map(name => [name, known[name] ?? null])),
        razon_social: company.nombre_legal,
      },
      sinEmpresa: !company,
    })
  }),

  put('soporte.cliente.empresa.update', section('mi-empresa', 'empresa'), ({ user }) => {
    const company = companies.findOrFail(user.crm_empresa_id)
    // Builds the rules from the list of editable fields: `contacto_tecnico_email` becomes
    // optional, a mail address and at most 255 characters.
    const values = validate(
      Object.fromEntries(
        EDITED.map(name => [
          name,
          [optional, ...(IS_MAIL.test(name) ? [email] : []), max(name === 'telefono' ? 30 : 255)],
        ]),
      ),
      { record: company },
    )
    companies.update(company.id, values)
    return back().with({ success: 'Datos de contacto actualizados.' })
  }),

  get('soporte.cliente.admin.usuarios.index', section('admin-usuarios', 'admin/usuarios'), ({ user }) => {
    // An account without a company gets an empty list, not the other accounts that have none.
    const own = user.crm_empresa_id ? customers.where({ crm_empresa_id: user.crm_empresa_id }) : []
    // Splits the rows from the rest of the list's data, so that they can go through `shownUser`,
    // which leaves out the password hash.
    const { data, ...place } = linked(
      filtered(own, { search: ['nombre', 'apellido', 'email'], sort: 'nombre' }),
    )
    return page('support/portal/company/Usuarios', {
      usuarios: { ...place, data: data.map(shownUser) },
      roles: portalRoles.all().map(({ id, nombre }) => ({ id, nombre })),
      filters: sentFilters(),
    })
  }),

  post('soporte.cliente.admin.usuarios.store', section('admin-usuarios', 'admin/usuarios'), ({ user }) => {
    if (!user.crm_empresa_id) throw refused('Tu cuenta no está vinculada a una empresa.')
    const sent = validate({ ...USER_RULES, email: [required, email, max(255)] }, { labels })
    const address = sent.email.toLowerCase()
    // Compared in lower case and through `everywhere`, beyond the user's own company, because the
    // address is what people sign in with. It is stored as it was typed.
    if (customers.everywhere.first(known => known.email.toLowerCase() === address))
      throw invalid({ email: 'Ya hay un usuario con este correo.' })
    const password = newPassword()
    // Company and tenant are copied from the administrator, not read from the form. `checkedRole`
    // runs while the arguments are built, so a refused role leaves no account behind.
    customers.create({
      ...namesIn(sent.nombre),
      email: sent.email,
      telefono: sent.telefono,
      cargo: sent.cargo,
      soporte_portal_rol_id: checkedRole(user, sent.soporte_rol_portal_id),
      id_empresa_pertenece: user.id_empresa_pertenece,
      crm_empresa_id: user.crm_empresa_id,
      password: hashPassword(password),
      activo: true,
    })
    // Sent once the account exists. The plain password goes into this mail, while the record holds
    // only its hash.
    mailCustomer(sent.email, {
      subject: 'Tu acceso al portal de soporte',
      text: `Entra con este correo. Tu contraseña temporal es ${password}`,
      link: `Entrar al portal: ${ownAddress()}${urlOf('soporte.cliente.login')}`,
    })
    return back().with({ success: 'Usuario creado. Le enviamos su contraseña por correo.' })
  }),

  put(
    'soporte.cliente.admin.usuarios.update',
    section('admin-usuarios', 'admin/usuarios/{usuario}'),
    ({ user, params }) => {
      const person = subordinate(user, params.usuario)
      const sent = validate(USER_RULES, { labels, record: person, shown: shownUser(person) })
      // The role is checked before the update is called, so a refusal changes nothing, name and
      // phone included.
      customers.update(person.id, {
        ...namesIn(sent.nombre, person),
        telefono: sent.telefono,
        cargo: sent.cargo,
        soporte_portal_rol_id: checkedRole(user, sent.soporte_rol_portal_id),
      })
      return back().with({ success: 'Usuario actualizado.' })
    },
  ),

  patch(
    'soporte.cliente.admin.usuarios.toggle',
    section('admin-usuarios', 'admin/usuarios/{usuario}/toggle'),
    ({ user, params }) => {
      const customer = subordinate(user, params.usuario)
      // `subordinate` lets people through to themselves, since they administer no more than they
      // do, so this needs its own check.
      if (customer.id === user.id) throw refused('No puedes desactivar tu propia cuenta.')
      const activo = wantedState('activo', customer.activo)
      customers.update(customer.id, { activo })
      return back().with({ success: activo ? 'Usuario activado.' : 'Usuario desactivado.' })
    },
  ),

  del(
    'soporte.cliente.admin.usuarios.destroy',
    section('admin-usuarios', 'admin/usuarios/{usuario}'),
    ({ user, params }) => {
      const { id } = subordinate(user, params.usuario)
      // Checked here for the same reason as when deactivating.
      if (id === user.id) throw refused('No puedes eliminar tu propia cuenta.')
      customers.remove(id)
      return back().with({ success: 'Usuario eliminado.' })
    },
  ),

  post(
    'soporte.cliente.admin.usuarios.reset-password',
    section('admin-usuarios', 'admin/usuarios/{usuario}/reset-password'),
    ({ user, params, session }) => {
      const person = subordinate(user, params.usuario)
      const password = newPassword()
      supportPortal.changePassword(person, password, session)
      // Answers with data instead of going back to the page, because the administrator has to read
      // the password from this reply. No mail is sent here, unlike on creation.
      return {
        success: true,
        message: `Comparte esta contraseña con ${fullName(person)}. No se mostrará de nuevo.`,
        password,
      }
    },
  ),

  get('soporte.cliente.admin.roles.index', section('admin-roles', 'admin/roles'), ({ user }) => {
    // With -1 an account without a company counts nobody; null would count the accounts that have
    // no company either.
    const own = customers.where({ crm_empresa_id: user.crm_empresa_id ?? -1 })
    // People are counted by the role that applies to them, so those without one add to the default
    // role. The sections shown are those in force for this company.
    return page('support/portal/company/Roles', {
      roles: portalRoles.all().map(role => ({
        id: role.id,
        nombre: role.nombre,
        descripcion: role.descripcion,
        es_sistema: role.es_sistema,
        es_default: role.es_default,
        items_permitidos: sectionsOfRole(role, user),
        usuarios_count: own.filter(one => roleOf(one)?.id === role.id).length,
      })),
      portalItems: Object.fromEntries(SECTIONS.map(({ key, label }) => [key, { label, descripcion: null }])),
    })
  }),

  // For this company alone, over the general list.
  put(
    'soporte.cliente.admin.roles.update',
    section('admin-roles', 'admin/roles/{rol}'),
    ({ user, params }) => {
      if (!user.crm_empresa_id) throw refused('Tu cuenta no está vinculada a una empresa.')
      const role = portalRoles.findOrFail(params.rol)
      // Both the search key and the start of a new record, which keeps it to one record per
      // company and role.
      const own = { crm_empresa_id: user.crm_empresa_id, rol_id: role.id }
      const known = ownSections.first(own)
      const { items_permitidos } = validate({ items_permitidos: [optional, list] }, { record: known })
      const wanted = new Set((items_permitidos ?? []).map(String))
      // Going through `SECTIONS` instead of what was sent drops unknown keys and duplicates and
      // gives a fixed order: "x", "mis-facturas", "mis-facturas" is stored as "mis-facturas"
      // alone.
      const sections = SECTIONS.map(({ key }) => key as string).filter(key => wanted.has(key))
      // An empty selection is stored too, and differs from having no record: it closes the
      // everyday sections of the role, where no record would leave the general list in force.
      if (known) ownSections.update(known.id, { items_permitidos: sections })
      else ownSections.create({ ...own, items_permitidos: sections })
      return back().with({ success: 'Permisos actualizados.' })
    },
  ),
]
