/*
 * Fills the demo company with people and gives a second company its own administrator. The crew
 * and a few extra accounts are created first, then the users who already exist get the details
 * they lack, and last comes the other company. All new accounts share the stored password of user
 * 2, so that user has to exist before this runs, and so do the cities.
 */
import { rutCheckDigit } from '@/accounts/model/rut'
import { asTenant } from '../../core/context'
import { roles } from '../../core/staff'
import { CHILE_ID, cities } from '../geography/records'
import { CREW } from './crew'
import { type Person, people } from './records'

const ANDES = 2
const SUR = 3

/** Those who try out what only their trade sees. Their areas give the roles their permissions. */
const SIGNING_IN = [
  {
    id: 81,
    email: 'contador@velora.test',
    nombre: 'Gabriel',
    apellido: 'Inzunza Lagos',
    roles: ['Contador'],
    id_cargo: 21,
    tipo_usuario: 'colaborador',
    fecha_ingreso: '2018-09-03',
  },
  {
    id: 82,
    email: 'proveedor@velora.test',
    nombre: 'Ricardo',
    apellido: 'Gallardo Pinto',
    roles: ['Proveedor'],
    id_cargo: null,
    tipo_usuario: 'externo',
    fecha_ingreso: '2023-04-10',
  },
  {
    id: 83,
    email: 'bodega@velora.test',
    nombre: 'Marcos',
    apellido: 'Leyton Cabrera',
    roles: ['Bodeguero'],
    id_cargo: 13,
    tipo_usuario: 'colaborador',
    fecha_ingreso: '2020-08-17',
  },
] satisfies Partial<Person>[]

export default function demo() {
  const { password } = people.findOrFail(2)
  for (const { id, nombre, apellido, mail, roles, cargo, city, since, estado, tipo } of CREW) {
    people.create({
      id,
      id_empresa_pertenece: ANDES,
      nombre,
      apellido,
      email: mail,
      email_verified_at: '2025-03-03T12:00:00.000Z',
      telefono_corporativo: `+56987650${String(id).padStart(3, '0')}`,
      password,
      estado_usuario: estado ?? 'Activo',
      roles,
      id_cargo: cargo,
      tieneCredencial: roles.includes('Técnico'),
      tipo_usuario: tipo ?? 'colaborador',
      fecha_ingreso: since,
      numero_documento: rutOf(id),
      ...placeOf(city),
    })
  }
  // The type lets each entry leave fields out, so what they have in common is added here. Their
  // ids, 81 to 83, stay clear of the crew's.
  for (const person of SIGNING_IN) {
    people.create({
      ...person,
      id_empresa_pertenece: ANDES,
      email_verified_at: '2025-03-03T12:00:00.000Z',
      telefono_corporativo: `+569812345${person.id}`,
      password,
      estado_usuario: 'Activo',
      numero_documento: rutOf(person.id),
      ...placeOf('Santiago'),
    })
  }
  // These users are there already and only gain details. The date follows from the id: user 2
  // started on 2016-02-01 and user 6 on 2020-06-01. The pattern holds for one-digit ids only.
  for (const id of [2, 3, 4, 5, 6]) {
    people.update(id, {
      tipo_usuario: 'colaborador',
      fecha_ingreso: `20${14 + id}-0${id}-01`,
      numero_documento: rutOf(id),
      ...placeOf(id === 6 ? 'Valparaíso' : 'Santiago'),
    })
  }
  // The role names no company itself, so it is created while acting for the second one, and before
  // the person who holds it.
  asTenant(SUR, () => {
    roles.create({ name: 'Admin', permissions: [], all_permissions: true })
    people.create({
      id: 8,
      id_empresa_pertenece: SUR,
      nombre: 'Elisa',
      apellido: 'Barría Oyarzún',
      email: 'sur@velora.test',
      email_verified_at: '2025-03-03T12:00:00.000Z',
      telefono_corporativo: '+56981234508',
      password,
      estado_usuario: 'Activo',
      roles: ['Admin'],
    })
  })
}

/** With the right check digit, as forms expect. */
function rutOf(id: number): string {
  // Each id gives a different number: for 11 it is 1,000,000 + 87,109 = 1087109, written 1.087.109
  // before the check digit. The digit is worked out from the body without dots.
  const body = String(1_000_000 + id * 7_919)
  const dotted = body.replace(/\B(?=(\d{3})+$)/g, '.')
  return `${dotted}-${rutCheckDigit(body)}`
}

/**
 * A city that isn't found leaves region and city undefined and still sets the country.
 */
function placeOf(name: string): Pick<Person, 'id_pais' | 'id_region' | 'id_ciudad'> {
  const city = cities.first({ nombre_ciudad: name, id_pais: CHILE_ID })
  return { id_pais: CHILE_ID, id_region: city?.id_region, id_ciudad: city?.id }
}
