import { nowIso } from './clock'
import type { Guard } from './guards'
import { forgiveMisses, noteMiss, secondsShut } from './guessing'
import { noteLeaver, takeAddress } from './intended'
import { hashPassword, passwordMatches } from './passwords'
import type { Collection } from './records'
import { invalid } from './refusals'
import { back, page, RedirectReply, redirect } from './replies'
import { get, post, put, type Route, urlOf } from './routes'
import { endCustomerSessions, renewCustomer, type Session } from './sessions'
import { isActive } from './staff'
import { confirmed, flag, max, min, optional, required, validate } from './validation'

/** Someone who signs in to a portal: a customer of one of the companies. An address is known once in each portal. */
export type PortalPerson = {
  id: number
  nombre: string
  apellido: string
  email: string
  telefono?: string | null
  cargo?: string | null
  password: string
  activo: boolean
  ultimo_login_at?: string | null
  /** The sign-in before the present one: only that one is news to whoever has just signed in. */
  acceso_anterior_at?: string | null
}

type PortalOptions<Person extends PortalPerson> = {
  /** Of its routes: `soporte.cliente` */
  name: string
  /** Where its pages stand: `/portal-soporte` */
  path: string
  people: Collection<Person>
  tenantOf: (person: Person) => number
  /** The sections that this person may open. What a permission is for staff, a section's key is here. */
  sectionsOf: (person: Person) => string[]
  /** `support/portal/account/` holds the screens Login, CambiarPassword and Perfil. */
  screens: string
  /** The props that all its pages get. */
  shared: (person: Person) => Record<string, unknown>
}

type Portal<Person extends PortalPerson> = {
  guard: Guard<Person>
  /** The path of a route below the portal's: `inPortal('tickets/{ticket}')` */
  inPortal: (path: string) => string
  changePassword: (person: Person, password: string, session?: Session) => void
  /** Sign-in and sign-out, password and profile. */
  accountRoutes: Route[]
}

/** Those that the areas have made, for whoever greets all who can sign in. */
export const portals: { path: string; emails: () => string[] }[] = []

/** A site of its own for a company's customers, beside the staff's. */
export function portal<Person extends PortalPerson>(options: PortalOptions<Person>): Portal<Person> {
  const { name, path, people, tenantOf, sectionsOf, screens, shared } = options
  portals.push({ path, emails: () => people.everywhere.all().map(({ email }) => email) })
  const inPortal = (rest: string) => (rest ? `${path}/${rest}` : path)
  const signedIn = (session: Session) => {
    const person = people.everywhere.find(session.customers[name])
    return person?.activo && isActive(tenantOf(person)) ? person : undefined
  }
  const guard: Guard<Person> = {
    who: signedIn,
    entrance: `${name}.login`,
    tenant: tenantOf,
    may: (person, section) => sectionsOf(person).includes(section),
    shared,
  }
  const entrance: Guard<null> = {
    who: session => (signedIn(session) ? undefined : null),
    entrance: `${name}.dashboard`,
    tenant: () => null,
    may: () => false,
    shared: () => ({}),
  }

  const changePassword = (person: Person, password: string, session?: Session) => {
    people.of(tenantOf(person)).update(person.id, { password: hashPassword(password) } as Partial<Person>)
    endCustomerSessions(name, person.id, session)
  }

  const accountRoutes = [
    get(`${name}.login`, { path: inPortal('login'), guard: entrance }, () => page(`${screens}Login`)),

    post(`${name}.login.post`, { path: inPortal('login'), guard: entrance }, ({ session }) => {
      const { email, password, remember } = validate(
        { email: [required], password: [required], remember: [flag] },
        { labels: { email: 'correo electrónico', password: 'contraseña' } },
      )
      const address = email.toLowerCase()
      const door = `${name}:${address}`
      const seconds = secondsShut(door, session.ip)
      if (seconds) throw invalid({ email: `Demasiados intentos. Espera ${seconds} segundos.` })
      const person = people.everywhere.first(known => known.email.toLowerCase() === address)
      if (!person?.activo || !isActive(tenantOf(person)) || !passwordMatches(password, person.password)) {
        noteMiss(door, session.ip)
        throw invalid({ email: 'Estas credenciales no coinciden con nuestros registros.' })
      }
      forgiveMisses(door)
      const intended = takeAddress(session, guard.entrance, person.id)
      renewCustomer(session, name, person.id)
      session.remember ||= remember ?? false
      people.of(tenantOf(person)).update(person.id, {
        ultimo_login_at: nowIso(),
        acceso_anterior_at: person.ultimo_login_at ?? null,
      } as Partial<Person>)
      return new RedirectReply(intended ?? urlOf(`${name}.dashboard`))
    }),

    post(`${name}.logout`, { path: inPortal('logout'), guard }, ({ user, session }) => {
      renewCustomer(session, name, null)
      noteLeaver(session, guard.entrance, user.id)
      return redirect(`${name}.login`)
    }),

    get(`${name}.password`, { path: inPortal('password'), guard }, () => page(`${screens}CambiarPassword`)),

    post(`${name}.password.post`, { path: inPortal('password'), guard }, ({ user, session }) => {
      const { password_actual, password } = validate(
        { password_actual: [required], password: [required, min(8), confirmed] },
        { labels: { password_actual: 'contraseña actual', password: 'nueva contraseña' } },
      )
      const door = `${name}:password:${user.id}`
      const seconds = secondsShut(door)
      if (seconds) throw invalid({ password_actual: `Demasiados intentos. Espera ${seconds} segundos.` })
      if (!passwordMatches(password_actual, user.password)) {
        noteMiss(door)
        throw invalid({ password_actual: 'La contraseña actual no es correcta.' })
      }
      changePassword(user, password, session)
      return back().with({ success: 'Contraseña actualizada correctamente.' })
    }),

    get(`${name}.perfil`, { path: inPortal('perfil'), guard }, () => page(`${screens}Perfil`)),

    put(`${name}.perfil.update`, { path: inPortal('perfil'), guard }, ({ user }) => {
      const values = validate({
        nombre: [required, max(100)],
        apellido: [optional, max(100)],
        telefono: [optional, max(30)],
        cargo: [optional, max(100)],
      })
      people.update(user.id, values as Partial<Person>)
      return back().with({ success: 'Perfil actualizado correctamente.' })
    }),
  ]
  return { guard, inPortal, changePassword, accountRoutes }
}
