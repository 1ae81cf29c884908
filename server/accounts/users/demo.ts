import { rutCheckDigit } from '@/accounts/model/rut'
import { asTenant } from '../../core/context'
import { roles } from '../../core/staff'
import { CHILE_ID, cities } from '../geography/records'
import { CREW } from './crew'
import { type Person, people } from './records'

const SUR = 3

export default function demo() {
  const { password } = people.findOrFail(2)
  for (const { id, nombre, apellido, mail, roles, cargo, city, since, estado, tipo } of CREW) {
    people.create({
      id,
      id_empresa_pertenece: 2,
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
  for (const id of [2, 3, 4, 5, 6]) {
    people.update(id, {
      tipo_usuario: 'colaborador',
      fecha_ingreso: `20${14 + id}-0${id}-01`,
      numero_documento: rutOf(id),
      ...placeOf(id === 6 ? 'Valparaíso' : 'Santiago'),
    })
  }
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
  const body = String(1_000_000 + id * 7_919)
  const dotted = body.replace(/\B(?=(\d{3})+$)/g, '.')
  return `${dotted}-${rutCheckDigit(body)}`
}

function placeOf(name: string): Pick<Person, 'id_pais' | 'id_region' | 'id_ciudad'> {
  const city = cities.first({ nombre_ciudad: name, id_pais: CHILE_ID })
  return { id_pais: CHILE_ID, id_region: city?.id_region, id_ciudad: city?.id }
}
