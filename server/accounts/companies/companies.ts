/*
 * Serves the list of companies and the actions that create, edit, deactivate, reactivate and
 * delete them, and adds a gate that holds up the people of an inactive company. The routes ask for
 * a permission; creating, deleting and reactivating also demand the platform's owner, while the
 * list and editing are narrowed by visibleCompanies and askedCompany. A soft delete only sets
 * estado_empresa to 'Inactivo', which the gate then reads on visits.
 */
import { SUPER_ADMIN } from '@/accounts/model/roles'
import { ownAddress } from '../../core/address'
import { gate } from '../../core/gates'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { hashPassword } from '../../core/passwords'
import type { Saved } from '../../core/records'
import { forbidden, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, post, put, urlOf } from '../../core/routes'
import { roles, type StaffUser, users } from '../../core/staff'
import { storeFile } from '../../core/storage'
import {
  confirmed,
  email,
  idOf,
  image,
  max,
  oneOf,
  optional,
  required,
  unique,
  validate,
} from '../../core/validation'
import { meetsPolicy } from '../auth/passwords'
import { dueFirst } from '../dueFirst'
import { cities, countries, countryChoices, regions } from '../geography/records'
import { prepareModules, tenantModules } from '../modules/records'
import { MAY } from '../permissions'
import { sendCredentials } from '../users/credentials'
import { people } from '../users/records'
import { beginFirstDay } from './firstDay'
import {
  askedCompany,
  type CompanyRecord,
  companies,
  isPlatformOwner,
  PLATFORM_OWNER,
  visibleCompanies,
} from './records'

/**
 * Creation and update both validate against these, so a change here touches both forms. The value
 * of estado_empresa counts only on creation, as update throws it away.
 */
const companyRules = {
  nombre_empresa: [required, max(255), unique(companies, 'nombre_empresa')],
  razon_social: [optional, max(255)],
  ruc_empresa: [required, max(30), unique(companies, 'ruc_empresa')],
  telefono_empresa: [optional, max(30)],
  email_empresa: [optional, email, max(255)],
  direccion_empresa: [optional, max(255)],
  id_pais: [required, idOf(countries)],
  id_region: [optional, idOf(regions)],
  id_ciudad: [optional, idOf(cities)],
  sitio_web: [optional, max(255)],
  logo_empresa: [optional, image, max(10 * 1024)],
  estado_empresa: [optional, oneOf('Activo', 'Inactivo')],
} as const

/**
 * Used on creation alone. The address has to be unique among the people of all companies, since a
 * login sends just address and password and doesn't name a company.
 */
const adminRules = {
  admin_nombre: [required, max(100)],
  admin_apellido: [required, max(100)],
  admin_numero_documento: [optional, max(30)],
  admin_email: [required, email, max(255), unique(people.everywhere, 'email')],
  admin_telefono_corporativo: [optional, max(30)],
  admin_enviar_credenciales_via: [required, oneOf('email', 'whatsapp')],
  admin_password: [optional, meetsPolicy(undefined), confirmed],
} as const

const labels = {
  ruc_empresa: 'RUT de la empresa',
  id_pais: 'país',
  admin_nombre: 'nombre',
  admin_apellido: 'apellido',
  admin_email: 'correo electrónico',
  admin_password: 'contraseña',
}

/**
 * Leaves `withheld` out of what goes to a page and adds the names behind the ids of city and
 * country, or null where none is found. The count covers active users only.
 */
function rowOf(company: Saved<CompanyRecord>) {
  const { withheld: _, ...row } = company
  return {
    ...row,
    ciudad: cities.find(company.id_ciudad)?.nombre_ciudad ?? null,
    pais: countries.find(company.id_pais)?.nombre_pais ?? null,
    usuarios_count: users.of(company.id).count({ estado_usuario: 'Activo' }),
  }
}

/**
 * Stores the file and returns the field to spread into a record. Without a file it returns an
 * empty object, so an update leaves the present logo alone instead of overwriting it with null.
 */
const keptLogo = async (logo: File | null | undefined) =>
  logo ? { logo_empresa: `/storage/${await storeFile(logo, 'logos')}` } : {}

const seeing = { permission: MAY.seeCompanies }

/** Only the platform's owner keeps the list of companies. */
function demandOwner() {
  if (!isPlatformOwner()) throw forbidden()
}

/**
 * The list passes this to its page, and the delete route checks it again, since what a page offers
 * doesn't limit what can be requested.
 */
const mayRemoveForGood = ({ roles }: StaffUser) => isPlatformOwner() && roles.includes(SUPER_ADMIN)

export default [
  get('empresas.index', seeing, ({ user }) => {
    // Filtering and sorting work on the records before paging, so rowOf runs just for the rows of
    // one page. The number of users isn't a field of the record, so sorting by it needs a
    // function, with the same count as in rowOf.
    const rows = filtered(visibleCompanies(), {
      search: ['nombre_empresa', 'razon_social', 'ruc_empresa', 'email_empresa'],
      filters: [{ estado: (company, state) => company.estado_empresa === state }],
      sort: 'nombre_empresa',
      sortable: { usuarios_count: company => users.of(company.id).count({ estado_usuario: 'Activo' }) },
    })
    const { data, meta } = paginated(rows)
    return page('accounts/companies/CompanyIndex', {
      empresas: { data: data.map(rowOf), meta },
      filters: sentFilters(),
      puedeEliminarDefinitivo: mayRemoveForGood(user),
    })
  }),

  get('empresas.create', { permission: MAY.createCompanies }, () => {
    demandOwner()
    return page('accounts/companies/CompanyCreate', countryChoices())
  }),

  post('empresas.store', { permission: MAY.createCompanies }, async () => {
    demandOwner()
    // Company and administrator are validated together, so an error in either stops the request
    // before anything is created. Whatever isn't taken out by name in the next two steps stays in
    // `company` and is saved with it, so a new administrator field has to be taken out there too.
    const values = validate({ ...companyRules, ...adminRules }, { labels })
    const { logo_empresa, estado_empresa, admin_nombre, admin_apellido, admin_email, ...rest } = values
    const {
      admin_password,
      admin_numero_documento,
      admin_telefono_corporativo: phone,
      admin_enviar_credenciales_via: via,
      ...company
    } = rest
    // The await is part of the argument, so the logo is stored first, and if that fails no company
    // has been created.
    const { id } = companies.create({
      ...company,
      estado_empresa: estado_empresa ?? 'Activo',
      ...(await keptLogo(logo_empresa)),
    })
    prepareModules(id)
    // The administrator below gets this role by its name, so both have to be spelled alike.
    roles.of(id).create({ name: 'Admin', permissions: [], all_permissions: true })
    beginFirstDay(id)
    // The address is saved in lower case and counts as verified at once. Without a password in the
    // form, a random one is hashed that isn't kept anywhere, so the account doesn't stand there
    // without one.
    const admin = people.of(id).create({
      id_empresa_pertenece: id,
      nombre: admin_nombre,
      apellido: admin_apellido,
      numero_documento: admin_numero_documento,
      email: admin_email.toLowerCase(),
      email_verified_at: new Date().toISOString(),
      telefono_corporativo: phone,
      password: hashPassword(admin_password ?? crypto.randomUUID()),
      estado_usuario: 'Activo',
      tipo_usuario: 'colaborador',
      roles: ['Admin'],
    })
    // Without a password, sendCredentials takes over. With one, a welcome is enough. The phone is
    // optional even when 'whatsapp' is chosen, and without a number the welcome goes by mail.
    if (!admin_password) sendCredentials(admin, via)
    else if (via === 'whatsapp' && phone) sendWhatsApp(phone, welcome(admin.email))
    else sendMail(admin.email, 'Tu empresa ya está en Velora', welcome(admin.email))
    return backToList('empresas.index').with({
      success: `${company.nombre_empresa} fue creada exitosamente.`,
    })
  }),

  get('empresas.edit', { permission: MAY.editCompanies }, ({ params }) =>
    page('accounts/companies/CompanyEdit', { empresa: rowOf(askedCompany(params)), ...countryChoices() }),
  ),

  put('empresas.update', { permission: MAY.editCompanies }, async ({ params }) => {
    const company = askedCompany(params)
    // The state is dropped on purpose of the rule that only destroy and reactivar change it: both
    // demand the platform's owner, while this route is also open to a company's own people.
    const { logo_empresa, estado_empresa: _, ...values } = validate(companyRules, { labels, record: company })
    companies.update(company.id, { ...values, ...(await keptLogo(logo_empresa)) })
    return backToList('empresas.index').with({ success: 'Empresa actualizada exitosamente.' })
  }),

  del('empresas.destroy', { permission: MAY.removeCompanies }, ({ user, params }) => {
    demandOwner()
    const company = askedCompany(params)
    // Holds for both kinds of deletion. If company 1 were inactive, the gate would hold up its
    // people, who are the only ones allowed to reactivate a company.
    if (company.id === PLATFORM_OWNER) throw refused('Velora no se puede eliminar a sí misma.')
    // What comes without a word on the kind is the one that can be undone.
    const { delete_type } = validate({ delete_type: [optional, oneOf('soft', 'hard')] })
    if (delete_type === 'hard') {
      if (!mayRemoveForGood(user)) throw forbidden()
      removeForGood(company)
      return back().with({ success: `${company.nombre_empresa} fue eliminada definitivamente.` })
    }
    companies.update(company.id, { estado_empresa: 'Inactivo' })
    return back().with({ success: `${company.nombre_empresa} quedó desactivada.` })
  }),

  post(
    'empresas.reactivar',
    { path: '/empresas/{empresa}/reactivar', permission: MAY.editCompanies },
    visit => {
      demandOwner()
      const company = askedCompany(visit.params)
      companies.update(company.id, { estado_empresa: 'Activo' })
      return back().with({ success: `${company.nombre_empresa} está activa otra vez.` })
    },
  ),

  gate(user => {
    const company = companies.find(user.id_empresa_pertenece)
    // Returning undefined lets the visit go on. Only the exact state 'Inactivo' stops someone, so
    // a user whose company isn't found passes here.
    if (company?.estado_empresa !== 'Inactivo') return undefined
    const empresa = company.nombre_empresa
    // Someone opening a page sees CompanyInactive; writes and JSON requests get a 503 with the
    // sentence instead.
    return dueFirst(page('accounts/companies/CompanyInactive', { empresa }), `${empresa} está desactivada.`)
  }),
]

/**
 * Mentions the password without repeating it, so it only suits an administrator whose password was
 * typed in the form.
 */
const welcome = (address: string) =>
  `Ya puedes entrar a Velora con ${address} y la contraseña que acordaron: ${ownAddress()}${urlOf('login')}`

/**
 * The company goes last: if a step before it throws, the company is still listed and can be
 * deleted again.
 */
function removeForGood({ id }: CompanyRecord) {
  for (const user of people.of(id).all()) people.of(id).remove(user.id)
  for (const role of roles.of(id).all()) roles.of(id).remove(role.id)
  for (const module of tenantModules.of(id).all()) tenantModules.of(id).remove(module.id)
  companies.remove(id)
}
