/*
 * Serves the pages and actions with which staff list, create, edit, deactivate, unlock and delete
 * user accounts. A create or an update runs in a fixed order: readForm validates the request and
 * shapes it as a record, the refuse functions hold it against what the acting user may do, and
 * only then is the account written. Refusals are thrown, so a handler that gets past them needs no
 * further branch. Changes to an existing account's state or roles are written inside
 * keepingAdministrator, so that the company keeps somebody to run it. Deleting only sets
 * estado_usuario to 'Borrar', so the record stays and its address remains taken.
 */
import { randomBytes } from 'node:crypto'
import { fullName } from '@/lib/people'
import { nowIso } from '../../core/clock'
import { forgiveMisses } from '../../core/guessing'
import { filtered, paginated, sentFilters } from '../../core/lists'
import { hashPassword } from '../../core/passwords'
import type { Saved } from '../../core/records'
import { invalid, refused } from '../../core/refusals'
import { back, backToList, page } from '../../core/replies'
import { del, get, patch, post, put } from '../../core/routes'
import type { Session } from '../../core/sessions'
import { NO_COMPANY, permissionsOf, roles, type StaffUser } from '../../core/staff'
import {
  date,
  email,
  idOf,
  max,
  oneOf,
  optional,
  type Rule,
  required,
  unique,
  validate,
} from '../../core/validation'
import { lastSignIns } from '../accessLog/record'
import { passwordFirst, tellChange } from '../auth/freshPassword'
import { changePassword } from '../auth/passwords'
import { cities, countries, countryChoices, regions } from '../geography/records'
import { MAY } from '../permissions'
import { positions } from '../positions'
import { announceAccess } from '../roles/announce'
import { beyond, keepingAdministrator, outranks } from './authority'
import { sendCredentials } from './credentials'
import { openWork } from './openWork'
import { doorOf, type Person, people, sentPerson } from './records'

/**
 * Anything but an array reads as undefined, and readForm turns a missing list into an empty one.
 * The check gives false when every name exists, and the message as soon as one doesn't.
 */
const roleNames: Rule<string[]> = {
  read: sent => (Array.isArray(sent) ? sent.map(String) : undefined),
  check: names =>
    (names as string[]).some(name => !roles.first({ name })) && 'Alguno de los roles ya no existe.',
}

const kinds = oneOf('colaborador', 'externo', 'cliente')
const channels = oneOf('email', 'whatsapp')

/** What the form sends, as the record keeps it. */
function readForm(record?: Saved<Person>) {
  // The form says email_corporativo where the record says email. The field is therefore taken out
  // here and put back under its own name below, while `shown` translates the other way for the
  // comparison with the record.
  const { email_corporativo, ...rest } = validate(
    {
      nombre: [required, max(100)],
      // Whoever registered with one name keeps it.
      apellido: [record?.apellido === '' ? optional : required, max(100)],
      email_corporativo: [required, email, max(255), ownAddress],
      telefono_corporativo: [optional, max(30)],
      numero_documento: [optional, max(30), unique(people, 'numero_documento')],
      tipo_usuario: [optional, kinds],
      estado_usuario: [optional, oneOf('Activo', 'Inactivo', 'Borrar')],
      fecha_ingreso: [optional, date],
      direccion: [optional, max(255)],
      id_cargo: [optional, idOf(positions)],
      id_pais: [optional, idOf(countries)],
      id_region: [optional, idOf(regions)],
      id_ciudad: [optional, idOf(cities)],
      roles: [roleNames],
    },
    {
      record,
      shown: record && { ...record, email_corporativo: record.email },
      labels: {
        email_corporativo: 'correo corporativo',
        telefono_corporativo: 'teléfono corporativo',
        numero_documento: 'número de documento',
        fecha_ingreso: 'fecha de ingreso',
      },
    },
  )
  // A form without a state keeps that of the record, and a new account starts as 'Activo'. The
  // address is stored in lower case because ownAddress and takeIn look it up that way.
  const { estado_usuario, roles: named, ...plain } = rest
  return {
    ...plain,
    apellido: plain.apellido ?? '',
    email: email_corporativo.toLowerCase(),
    estado_usuario: estado_usuario ?? record?.estado_usuario ?? 'Activo',
    roles: named ?? [],
  }
}

/** The address is what people sign in with, so it's taken whichever company has it. */
const ownAddress: Rule = {
  // While creating there is no record, so an account at NO_COMPANY passes and takeIn picks it up
  // later. While editing, the person's own id is passed over, or saving an unchanged address would
  // count as a duplicate.
  check: (value, { record }) => {
    const holder = people.everywhere.first(
      other =>
        other.email === String(value).toLowerCase() &&
        other.id !== record?.id &&
        // An account without a company can be taken in, but not merged with another.
        (record !== undefined || other.id_empresa_pertenece !== NO_COMPANY),
    )
    if (!holder) return undefined
    // The list leaves out whoever was deleted: nobody would find them there who comes back to the company.
    const isFormer = people.find(holder.id)?.estado_usuario === 'Borrar'
    // The name is told only if people.find yields the holder too. Otherwise the answer is the
    // plain one, which says nothing about whose account it is.
    return isFormer
      ? `Es el correo de ${fullName(holder)}, que ya tuvo una cuenta: búscala con el estado «Borrar» y actívala.`
      : 'Ya hay un usuario con este correo.'
  },
}

/** Nobody gives a role that may do more than they may. */
function mayGive(user: StaffUser): (role: string) => boolean {
  const own = new Set(permissionsOf(user))
  // Measures a role by giving it, alone, to a copy of the user. If the user has permissions a and
  // b, a role with a passes and one with a and c fails. A role without permissions passes unless
  // it outranks the user.
  return role =>
    !outranks({ roles: [role] }, user) &&
    permissionsOf({ ...user, roles: [role] }).every(permission => own.has(permission))
}

/**
 * Roles already held are skipped, so a person with a higher role can still be saved by somebody
 * who couldn't give it. With X held and X and Y wanted, only Y is tested. Roles taken away are
 * left to refuseTakingOver.
 */
function refuseBeyondOwn(user: StaffUser, wanted: readonly string[], held: readonly string[]) {
  const isOwn = mayGive(user)
  // This local name hides the imported function `beyond` inside this body.
  const beyond = wanted.find(name => !held.includes(name) && !isOwn(name))
  if (beyond) throw invalid({ roles: `No puedes dar el rol ${beyond}: permite más que los tuyos.` })
}

/** The way into an account and what it opens: only for those who may do everything that the account may. */
const GUARDED = ['email', 'telefono_corporativo', 'estado_usuario', 'roles'] as const
/**
 * Puts the error on the field that the form shows; a name that isn't listed is the same in form
 * and record.
 */
const FIELDS = { email: 'email_corporativo' } as Partial<Record<(typeof GUARDED)[number], string>>

function refuseTakingOver(user: StaffUser, person: Person, changes: Partial<Person>) {
  // Values are compared as text, with null and undefined equal to an empty string, so clearing an
  // empty phone is no change. Roles compare as joined names: 'A,B' and 'B,A' differ.
  const changed = GUARDED.find(
    field => field in changes && String(changes[field] ?? '') !== String(person[field] ?? ''),
  )
  // Both must hold: a form that leaves the guarded fields alone may still change, say, the address
  // or position of somebody with more authority.
  if (changed && beyond(user, person)) {
    throw invalid({
      [FIELDS[changed] ?? changed]: `No puedes cambiar esto: ${person.nombre} puede más que tú.`,
    })
  }
}

/**
 * For actions that have no form field to blame: it refuses the request as a whole, where
 * refuseTakingOver marks one field.
 */
function refuseWithoutAuthority(user: StaffUser, person: Person) {
  if (beyond(user, person)) throw refused(`No puedes hacerlo: ${fullName(person)} puede más que tú.`)
}

const LAST = 'La empresa se quedaría sin nadie que la administre.'

/**
 * Spanish collation keeps accented letters beside the plain ones, where a bare sort would put them
 * after z. `compare` is a bound getter, so it can be passed on without its collator.
 */
const roleChoices = () =>
  roles
    .all()
    .map(({ name }) => name)
    .sort(new Intl.Collator('es').compare)

/** Who can be asked for the roles that somebody may not give. */
function giversOf(names: string[]): string[] {
  // Without this, `every` on an empty list would hold for each active editor, and all of them
  // would be named.
  if (!names.length) return []
  const able = people.where(person => {
    if (person.estado_usuario !== 'Activo' || !permissionsOf(person).includes(MAY.editUsers)) return false
    // One person must be able to give all the names; whoever can give only some of them isn't
    // listed. mayGive runs once per person, and its result is tried on each name.
    return names.every(mayGive(person))
  })
  return able.map(person => fullName(person))
}

function formProps(user: StaffUser, person?: Person) {
  const isOwn = mayGive(user)
  const known = roleChoices()
  // Roles the person already holds are offered too, in line with refuseBeyondOwn, which lets them
  // stay. The rest are only counted: with five roles known and three offered, cantidad is 2.
  const own = known.filter(name => person?.roles.includes(name) || isOwn(name))
  const others = known.filter(name => !own.includes(name))
  return {
    roles: own,
    rolesAjenos: { cantidad: others.length, los_da: giversOf(others) },
    cargos: positions
      .where(({ id, estado }) => estado || id === person?.id_cargo)
      .map(({ id, nombre_cargo }) => ({ id, nombre_cargo })),
    ...countryChoices(),
  }
}

const editing = { permission: MAY.editUsers }

export default [
  get('users.index', { permission: MAY.seeUsers }, ({ query }) => {
    const times = lastSignIns()
    // Deleted accounts are left out unless the query names a state. Then everybody is loaded and
    // the estado filter below narrows the list, which is how 'Borrar' can be asked for.
    const known = query.estado ? people.all() : people.where(person => person.estado_usuario !== 'Borrar')
    const rows = filtered(known, {
      search: [
        'nombre',
        'apellido',
        'email',
        'numero_documento',
        'telefono_corporativo',
        person => positions.find(person.id_cargo)?.nombre_cargo,
      ],
      filters: [
        {
          estado: (person, state) => person.estado_usuario === state,
          // Somebody without a type counts as 'colaborador'.
          tipo: (person, kind) => (person.tipo_usuario ?? 'colaborador') === kind,
          // 'ninguno' is no role: it asks for the people who have none.
          rol: (person, role) => (role === 'ninguno' ? !person.roles.length : person.roles.includes(role)),
        },
      ],
      sort: 'nombre',
      sortable: {
        rol: person => person.roles[0],
        ultimo_acceso: person => times.get(person.id),
      },
    })
    // Only the rows of the page are prepared for sending. A missing last sign-in becomes null,
    // because JSON would drop an undefined field.
    const { data, meta } = paginated(rows)
    return page('accounts/users/UserIndex', {
      users: {
        data: data.map(person => ({ ...sentPerson(person), ultimo_acceso: times.get(person.id) ?? null })),
        meta,
      },
      filters: sentFilters(),
      roles: roleChoices(),
    })
  }),

  get('users.create', { permission: MAY.createUsers }, ({ user }) =>
    page('accounts/users/UserCreate', formProps(user)),
  ),

  post('users.store', { permission: MAY.createUsers }, ({ user, session }) => {
    const values = readForm()
    // Validated apart from readForm, since the channel is an instruction for this request and
    // mustn't end up in the record.
    const { enviar_via } = validate({ enviar_via: [optional, channels] })
    if (enviar_via === 'whatsapp' && !values.telefono_corporativo) {
      throw invalid({ telefono_corporativo: 'Para enviar las credenciales por WhatsApp falta el teléfono.' })
    }
    // A new person holds nothing yet, so with the empty list every wanted role is tested.
    refuseBeyondOwn(user, values.roles, [])
    // The company is that of the acting user, never a value from the form. The credentials go out
    // afterwards, because they need the created record.
    const created = takeIn(values, user.id_empresa_pertenece, session)
    if (enviar_via) sendCredentials(created, enviar_via)
    const sent = enviar_via ? ' Sus datos de acceso van en camino.' : ''
    return backToList('users.index').with({ success: `Usuario creado exitosamente.${sent}` })
  }),

  get('users.show', { permission: MAY.seeUsers }, ({ params }) =>
    page('accounts/users/UserShow', { user: sentPerson(people.findOrFail(params.user)) }),
  ),

  get('users.edit', editing, ({ user, params }) => {
    const person = people.findOrFail(params.user)
    const trabajo = openWork(person.id)
    return page('accounts/users/UserEdit', { user: sentPerson(person), trabajo, ...formProps(user, person) })
  }),

  get(
    'users.trabajo',
    { path: '/users/{user}/trabajo', permission: [MAY.editUsers, MAY.removeUsers] },
    ({ params }) => ({ trabajo: openWork(people.findOrFail(params.user).id) }),
  ),

  put('users.update', editing, ({ user, params, session }) => {
    const person = people.findOrFail(params.user)
    const values = readForm(person)
    refuseBeyondOwn(user, values.roles, person.roles)
    refuseTakingOver(user, person, values)
    // Checks the record as it would be after saving, so it has to run before the update.
    if (person.id === user.id) refuseLockingOut({ ...person, ...values })
    const moved = movedWaysIn(person, values)
    // Their own form is no way around the question that the profile asks.
    if (moved.length && person.id === user.id) passwordFirst(session)
    const updated = keepingAdministrator(invalid({ roles: LAST }), () => people.update(person.id, values))
    // With both changed, the joined text reads 'el correo y cambió el teléfono'.
    if (moved.length) tellChange(person, moved.join(' y cambió '))
    announceAccess([updated])
    return backToList('users.index').with({ success: 'Usuario actualizado exitosamente.' })
  }),

  patch('users.estado', { path: '/users/{user}/estado', ...editing }, ({ user, params }) => {
    const person = people.findOrFail(params.user)
    // 'Borrar' isn't accepted here; that state is set by users.destroy, which asks for another
    // permission.
    const { estado_usuario } = validate({ estado_usuario: [required, oneOf('Activo', 'Inactivo')] })
    if (person.id === user.id) throw refused('No puedes desactivar tu propia cuenta.')
    refuseWithoutAuthority(user, person)
    keepingAdministrator(refused(LAST), () => people.update(person.id, { estado_usuario }))
    const done = estado_usuario === 'Activo' ? 'puede entrar otra vez' : 'ya no puede entrar'
    return back().with({ success: `${fullName(person)} ${done}.` })
  }),

  post('users.unlock', { path: '/users/{user}/unlock', ...editing }, ({ params }) => {
    const person = people.findOrFail(params.user)
    forgiveMisses(doorOf(person))
    return back().with({ success: `${fullName(person)} puede intentarlo otra vez.` })
  }),

  post('users.reset-password', { path: '/users/{user}/reset-password', ...editing }, ({ user, params }) => {
    const person = people.findOrFail(params.user)
    refuseWithoutAuthority(user, person)
    const { enviar_via } = validate({ enviar_via: [required, channels] })
    if (enviar_via === 'whatsapp' && !person.telefono_corporativo) {
      throw refused('El usuario no tiene un teléfono para recibirla por WhatsApp.')
    }
    // Earlier misses are cleared as well, so that they don't count against the person who arrives
    // with the new password.
    forgiveMisses(doorOf(person))
    sendCredentials(person, enviar_via)
    const place = enviar_via === 'email' ? person.email : person.telefono_corporativo
    return { message: `Contraseña blanqueada y enviada a ${place}` }
  }),

  del('users.destroy', { permission: MAY.removeUsers }, ({ user, params }) => {
    const person = people.findOrFail(params.user)
    if (person.id === user.id) throw refused('No puedes eliminar tu propia cuenta.')
    refuseWithoutAuthority(user, person)
    // Tickets and documents keep their author: the account only stops to be one.
    keepingAdministrator(refused(LAST), () => people.update(person.id, { estado_usuario: 'Borrar' }))
    return back().with({ success: `${fullName(person)} quedó marcado para borrar.` })
  }),
]

/** Where a new password can be asked for. */
const movedWaysIn = (person: Person, { email, telefono_corporativo }: ReturnType<typeof readForm>) => [
  ...(email === person.email.toLowerCase() ? [] : ['el correo']),
  ...((telefono_corporativo ?? '') === (person.telefono_corporativo ?? '') ? [] : ['el teléfono']),
]

/** A new account, or the one that the person has already made at this address. */
function takeIn(values: ReturnType<typeof readForm>, company: number, session: Session) {
  // Nobody knows this one: a first password only comes with the credentials.
  const unknown = randomBytes(24).toString('hex')
  // Finds an account that somebody made without a company. The match is exact, which works because
  // readForm has lower-cased the address.
  const waiting = people.of(NO_COMPANY).first({ email: values.email })
  // Anybody can register an address; only who has confirmed it keeps the password.
  if (waiting && !waiting.email_verified_at) changePassword(waiting, unknown, { session })
  // The company vouches for the addresses that it gives out.
  const person = { ...values, id_empresa_pertenece: company, email_verified_at: nowIso() }
  // An account taken in keeps its id, and its password too if the address was confirmed, since
  // `person` carries none. It's updated through people.everywhere because it still belongs to no
  // company. A new account gets the hash of 24 random bytes, written as 48 hex characters.
  return waiting
    ? people.everywhere.update(waiting.id, person)
    : people.create({ ...person, password: hashPassword(unknown) })
}

/** Whoever takes this screen away from themselves can't give it back. */
function refuseLockingOut(person: Person) {
  // Both are needed: an inactive account, or roles that no longer include MAY.editUsers, would end
  // the access to this screen.
  const stays = person.estado_usuario === 'Activo' && permissionsOf(person).includes(MAY.editUsers)
  if (!stays) throw invalid({ roles: 'Perderías el acceso a esta pantalla. Pídeselo a otro administrador.' })
}
