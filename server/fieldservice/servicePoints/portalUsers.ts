/*
 * Lets staff manage the people who sign in to the field service portal: list, create, edit,
 * remove, switch on or off, and hand out passwords. Only a hash of a password is stored, so the
 * plain one exists just in the request that makes it. It leaves in the answer or in a message, and
 * to send it later the page has to give it back. createPortalUser and updatePortalUser are
 * exported and accept a fixed site, for callers that may not let the form choose it.
 */
import { randomInt } from 'node:crypto'
import type { FieldPortalUserRecord } from '@/fieldservice/model/sites'
import { fullName } from '@/lib/people'
import { ownAddress } from '../../core/address'
import { currentTenant } from '../../core/context'
import { filtered, linked, sentFilters } from '../../core/lists'
import { sendMail, sendWhatsApp } from '../../core/outbox'
import { hashPassword, passwordMatches } from '../../core/passwords'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import {
  email,
  flag,
  idOf,
  max,
  oneOf,
  optional,
  required,
  validate,
  wantedState,
} from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'
import {
  type FieldPortalPerson,
  fieldPortal,
  fieldPortalPeople,
  fieldPortalRoles,
  portalRoles,
} from '../portal/customers'
import { byName, servicePoints } from '../records'

const BASE = '/fieldservice/{empresa}/usuarios-portal'
const permission = MAY.seePortalUsers
/**
 * Puts the same permission on each route below, so reading and changing portal users take the same
 * right.
 */
const at = (path: string) => ({ path, permission })

const RULES = {
  nombre: [required, max(100)],
  apellido: [optional, max(100)],
  cargo: [optional, max(100)],
  email: [required, email, max(150)],
  telefono: [optional, max(30)],
  punto_servicio_id: [optional, idOf(servicePoints)],
  rol_id: [required, idOf(fieldPortalRoles)],
  chat_habilitado: [flag],
  notificaciones_email: [flag],
  activo: [flag],
  enviar_credenciales: [flag],
} as const
const LABELS = { rol_id: 'rol', telefono: 'teléfono' }

export function shownPortalUser(person: FieldPortalPerson): FieldPortalUserRecord {
  // Takes the password hash, the company and the login times out by name. Everything else goes to
  // the page, so a new private field of a person has to be added here.
  const {
    password: _,
    id_empresa_pertenece: __,
    ultimo_login_at: ___,
    acceso_anterior_at: ____,
    ...known
  } = person
  const point = servicePoints.find(person.punto_servicio_id)
  const role = fieldPortalRoles.find(person.rol_id)
  return {
    ...known,
    rol: role ? { nombre: role.nombre, color: role.color } : null,
    punto_servicio: point ? { nombre: point.nombre } : null,
  }
}

/** The portal knows people by their address alone, whatever company they belong to. */
function checkAddress(address: string, id?: number) {
  // Case is ignored, so Ana@ and ana@ are one address. On an edit the person's own id is passed,
  // or keeping the address would be refused; on creation there is no id and everybody is compared.
  const same = fieldPortalPeople.everywhere
    .all()
    .find(one => one.email.toLowerCase() === address.toLowerCase() && one.id !== id)
  if (same) throw invalid({ email: 'Ya hay un usuario del portal con este correo.' })
}

/** Without letters and digits that are taken for each other. */
const LETTERS = 'abcdefghjkmnpqrstuvwxyz23456789'
/**
 * Draws from node:crypto, not Math.random. The upper bound of randomInt is exclusive, so the index
 * stays within LETTERS.
 */
const newPassword = () => Array.from({ length: 12 }, () => LETTERS[randomInt(LETTERS.length)]).join('')

/** It travels once, with the answer; the page that gets it keeps no copy. */
const credentials = (person: FieldPortalPerson, password: string) => ({
  password_temporal: password,
  password_temporal_usuario: fullName(person),
  password_temporal_email: person.email,
  password_temporal_telefono: person.telefono ?? '',
})

/**
 * One text for both email and WhatsApp. It contains the plain password, so it shouldn't be logged
 * or stored.
 */
const greeting = (person: FieldPortalPerson, password: string) =>
  `Hola ${person.nombre}: entra en ${ownAddress()}/portal-fieldservice con ${person.email} y la contraseña temporal ${password}. Cámbiala al entrar.`

const mail = (person: FieldPortalPerson, password: string) =>
  sendMail(person.email, 'Tu acceso al portal', greeting(person, password))

/** Gives what the next page is told. */
export function createPortalUser(fixed: { punto_servicio_id?: number } = {}) {
  // enviar_credenciales says what to do after saving and isn't a property of the person, so it is
  // split off before the rest is stored.
  const { enviar_credenciales, ...sent } = validate(RULES, { labels: LABELS })
  // Comes before the write, so a taken address leaves no half-made user behind.
  checkAddress(sent.email)
  const password = newPassword()
  // fixed is spread after the form's values, so a site set by the caller wins over one that was
  // sent. The company comes from the current tenant and is no field of RULES.
  const person = fieldPortalPeople.create({
    ...sent,
    ...fixed,
    apellido: sent.apellido ?? '',
    id_empresa_pertenece: currentTenant(),
    chat_habilitado: sent.chat_habilitado ?? true,
    notificaciones_email: sent.notificaciones_email ?? true,
    activo: sent.activo ?? true,
    password: hashPassword(password),
  } as never)
  // When the credentials are mailed, the answer leaves the password out; otherwise it is the one
  // chance to see it.
  if (enviar_credenciales) {
    mail(person, password)
    return { success: `Usuario creado: las credenciales van a ${person.email}` }
  }
  return { success: 'Usuario creado', ...credentials(person, password) }
}

/**
 * Works like creation, but leaves password and company as they are. The flag for sending
 * credentials is accepted and dropped here, since there is no plain password to send.
 */
export function updatePortalUser(person: FieldPortalPerson, fixed: { punto_servicio_id?: number } = {}) {
  const { enviar_credenciales: _, ...sent } = validate(RULES, { labels: LABELS, record: person })
  checkAddress(sent.email, person.id)
  fieldPortalPeople.update(person.id, { ...sent, ...fixed, apellido: sent.apellido ?? '' } as never)
}

/**
 * An id that isn't found ends the request here, so the handlers can use the person without a
 * check.
 */
const asked = (id: string | undefined) => fieldPortalPeople.findOrFail(id)

/**
 * The list uses these too, for its filters, and so gets the same sites and roles as the forms.
 */
const formProps = () => ({
  puntosServicio: servicePoints
    .all()
    .map(({ id, nombre, codigo_referencia }) => ({ id, nombre, codigo_referencia }))
    .sort(byName),
  roles: portalRoles().map(({ id, nombre, color, es_gerente }) => ({ id, nombre, color, es_gerente })),
})

const toList = (empresa: string | undefined) =>
  backToList('fieldservice.usuarios-portal.index', { empresa: empresa! })

export default [
  get('fieldservice.usuarios-portal.index', at(BASE), visit => {
    // Each handler calls this before it reads or writes anything; a new route should begin the
    // same way.
    ownCompany(visit)
    const rows = filtered(fieldPortalPeople.all(), {
      search: ['nombre', 'apellido', 'email'],
      filters: ['punto_servicio_id', 'rol_id'],
      sort: 'nombre',
    })
    // Pages of 20. Only the rows of the page are turned into their shown form; the rest of the
    // result is passed on beside them.
    const { data, ...place } = linked(rows, { size: 20 })
    return page('fieldservice/servicePoints/UsuariosPortalIndex', {
      usuarios: { data: data.map(shownPortalUser), ...place },
      ...formProps(),
      filters: sentFilters(),
    })
  }),
  get('fieldservice.usuarios-portal.create', at(`${BASE}/create`), visit => {
    ownCompany(visit)
    // A site can be named in the query as punto. One that isn't found gives null, and the form
    // opens without a choice.
    return page('fieldservice/servicePoints/UsuarioPortalCreate', {
      ...formProps(),
      puntoPreseleccionado: servicePoints.find(visit.query.punto as string)?.id ?? null,
    })
  }),
  post('fieldservice.usuarios-portal.store', at(BASE), visit => {
    ownCompany(visit)
    return toList(visit.params.empresa).with(createPortalUser())
  }),
  get('fieldservice.usuarios-portal.edit', at(`${BASE}/{usuarioPortal}/edit`), visit => {
    ownCompany(visit)
    return page('fieldservice/servicePoints/UsuarioPortalEdit', {
      ...formProps(),
      usuario: shownPortalUser(asked(visit.params.usuarioPortal)),
    })
  }),
  put('fieldservice.usuarios-portal.update', at(`${BASE}/{usuarioPortal}`), visit => {
    ownCompany(visit)
    updatePortalUser(asked(visit.params.usuarioPortal))
    return toList(visit.params.empresa).with({ success: 'Usuario actualizado' })
  }),
  del('fieldservice.usuarios-portal.destroy', at(`${BASE}/{usuarioPortal}`), visit => {
    ownCompany(visit)
    fieldPortalPeople.remove(asked(visit.params.usuarioPortal).id)
    return toList(visit.params.empresa).with({ success: 'Usuario eliminado' })
  }),
  post('fieldservice.usuarios-portal.reset-password', at(`${BASE}/{usuarioPortal}/reset-password`), visit => {
    ownCompany(visit)
    const person = asked(visit.params.usuarioPortal)
    const password = newPassword()
    // Changed before the answer is built, so a password is shown only once it is in force.
    fieldPortal.changePassword(person, password)
    return back().with(credentials(person, password))
  }),
  post('fieldservice.usuarios-portal.toggle-activo', at(`${BASE}/{usuarioPortal}/toggle-activo`), visit => {
    ownCompany(visit)
    const person = asked(visit.params.usuarioPortal)
    // The message follows the stored result and not the request, so it tells the state the person
    // really has now.
    const { activo } = fieldPortalPeople.update(person.id, {
      activo: wantedState('activo', person.activo),
    })
    return back().with({ success: activo ? 'Usuario activado' : 'Usuario desactivado' })
  }),
  post('fieldservice.usuarios-portal.enviar-credenciales', at(`${BASE}/enviar-credenciales`), visit => {
    ownCompany(visit)
    // The password comes back from the page because the server has only its hash.
    const sent = validate({
      email: [optional, max(150)],
      password: [required, max(100)],
      usuario_nombre: [optional, max(200)],
      telefono: [optional, max(30)],
      via: [required, oneOf('email', 'whatsapp')],
    })
    // Only to people of the company: else anybody of the staff could write to anybody in its name.
    const person = fieldPortalPeople.first(one => one.email === sent.email)
    if (!person) throw refused('Este correo no es de un usuario del portal.')
    // If it was reset since the page was opened, the old password no longer matches and nothing is
    // sent. That way nobody receives credentials that don't work.
    if (!passwordMatches(sent.password, person.password))
      throw refused('Esta contraseña ya no es la del usuario: genera otra.')
    // Checked before sending; the WhatsApp call below takes the telephone as given.
    if (sent.via === 'whatsapp' && !person.telefono) throw refused('El usuario no tiene teléfono.')
    if (sent.via === 'email') mail(person, sent.password)
    else sendWhatsApp(person.telefono!, greeting(person, sent.password))
    return back().with({
      success: `Credenciales enviadas por ${sent.via === 'email' ? 'correo' : 'WhatsApp'} a ${fullName(person)}`,
    })
  }),
]
