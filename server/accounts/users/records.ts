/*
 * Keeps staff users together with their administrative details, and shapes one of them for the
 * screens. A listener on positions clears a removed position from the people who held it, so their
 * records don't point at nothing. The shaping step looks up company, position, city and country by
 * id, and asks through the sign-in door whether the person is shut out somewhere.
 */
import type { UserKind, UserRecord } from '@/accounts/model/users'
import { isShutForSomebody } from '../../core/guessing'
import { collection, type Saved } from '../../core/records'
import { companies, type StaffUser } from '../../core/staff'
import { cities, countries } from '../geography/records'
import { positions } from '../positions'

/** A staff user with what the administration knows besides. Their work e-mail is the name they sign in with. */
export type Person = StaffUser & {
  /**
   * These are all optional, so a user created without them is still valid; sentPerson turns the
   * gaps into null.
   */
  tipo_usuario?: UserKind | null
  fecha_ingreso?: string | null
  numero_documento?: string | null
  direccion?: string | null
  id_pais?: number | null
  id_region?: number | null
  id_ciudad?: number | null
  firma_usuario_url?: string | null
  google_email?: string | null
}

export const people = collection<Person>('users', { tenant: 'id_empresa_pertenece' })

// Had they kept its id, their forms would send it back and be refused.
positions.whenSaved(({ action, record: { id } }) => {
  // Other changes keep the id, so the people who hold the position need no update.
  if (action !== 'removed') return
  for (const person of people.where({ id_cargo: id })) people.update(person.id, { id_cargo: null })
})

/**
 * In lower case, so that one address typed in different ways counts its misses at one door. The
 * key follows the address: a changed address means another door.
 */
export const doorOf = ({ email }: StaffUser) => `password:${email.toLowerCase()}`

/** The user as lists and forms receive them: never with the password. */
export function sentPerson(person: Saved<Person>) {
  const company = companies.find(person.id_empresa_pertenece)
  const position = positions.find(person.id_cargo)
  const city = cities.find(person.id_ciudad)
  const country = countries.find(person.id_pais)
  // Named field by field instead of spread, so a field added to Person stays on the server until
  // it is listed here.
  return {
    id: person.id,
    nombre: person.nombre,
    apellido: person.apellido,
    foto_perfil_url: person.foto_perfil_url ?? null,
    estado_usuario: person.estado_usuario,
    tipo_usuario: person.tipo_usuario ?? null,
    fecha_ingreso: person.fecha_ingreso ?? null,
    email_corporativo: person.email,
    telefono_corporativo: person.telefono_corporativo ?? null,
    numero_documento: person.numero_documento ?? null,
    direccion: person.direccion ?? null,
    firma_usuario_url: person.firma_usuario_url ?? null,
    id_cargo: person.id_cargo ?? null,
    id_pais: person.id_pais ?? null,
    id_region: person.id_region ?? null,
    id_ciudad: person.id_ciudad ?? null,
    empresa: company ? { nombre_empresa: company.nombre_empresa } : null,
    cargo: position ? { nombre_cargo: position.nombre_cargo } : null,
    ciudad: city ? { nombre_ciudad: city.nombre_ciudad } : null,
    pais: country ? { nombre_pais: country.nombre_pais } : null,
    roles: person.roles.map(name => ({ name })),
    google_linked: person.google_linked ?? false,
    google_email: person.google_email ?? null,
    bloqueado: isShutForSomebody(doorOf(person)),
  } satisfies UserRecord & Record<string, unknown>
}
