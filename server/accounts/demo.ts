import { asTenant } from '../core/context'
import { hashPassword } from '../core/passwords'
import { companies, roles, type StaffUser, users } from '../core/staff'
import { areas } from './areas'

export default function demo() {
  companies.create({ id: 1, nombre_empresa: 'Velora SpA' })
  companies.create({ id: 2, nombre_empresa: 'Servicios Andes SpA' })
  companies.create({ id: 3, nombre_empresa: 'Redes del Sur Ltda.' })

  roles.create({ id: 1, name: 'SuperAdmin', permissions: [], all_permissions: true })
  roles.create({ id: 2, name: 'Administrador', permissions: [], all_permissions: true })
  roles.create({ id: 3, name: 'Coordinador', permissions: ['ver areas', 'ver cargos'] })
  roles.create({ id: 4, name: 'Agente', permissions: [] })
  roles.create({ id: 5, name: 'Técnico', permissions: [] })

  const password = hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo')
  const person = (
    id: number,
    company: number,
    mail: string,
    nombre: string,
    apellido: string,
    ...held: string[]
  ) =>
    users.create({
      id,
      id_empresa_pertenece: company,
      nombre,
      apellido,
      email: `${mail}@velora.test`,
      email_verified_at: '2025-01-02T12:00:00.000Z',
      password,
      estado_usuario: 'Activo',
      roles: held,
    } satisfies StaffUser)

  person(1, 1, 'superadmin', 'Valentina', 'Rojas Fuentes', 'SuperAdmin')
  person(2, 2, 'admin', 'Rodrigo', 'Soto Maldonado', 'Administrador')
  person(3, 2, 'coordinador', 'Camila', 'Muñoz Paredes', 'Coordinador')
  person(4, 2, 'agente', 'Felipe', 'Contreras Vidal', 'Agente')
  person(5, 2, 'tecnico', 'Matías', 'Araya Huenchullán', 'Técnico')
  person(6, 2, 'tecnico2', 'Javiera', 'Pizarro Lagos', 'Técnico')
  person(7, 2, 'nuevo', 'Ignacio', 'Tapia Reyes')

  areas.create({ id: 1, nombre_area: 'Operaciones', estado: true })
  asTenant(1, () => areas.create({ id: 101, nombre_area: 'Plataforma', estado: true }))
}
