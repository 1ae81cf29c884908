/*
 * Creates three portal roles and seven accounts to sign in with. The roles come with fixed ids
 * because the table of people refers to them by number, and between them the accounts cover an
 * administrator, the default role, a narrow role and someone without a company.
 */
import { SECTIONS } from '@/support/model/portal'
import { hashPassword } from '../../core/passwords'
import { customers, portalRoles } from './customers'

const ALL = SECTIONS.map(({ key }) => key)
const EVERYDAY = ALL.filter(key => !key.startsWith('admin-'))

/** Name, address, position, the company's id in the CRM, and the role's. */
const PEOPLE: [
  nombre: string,
  apellido: string,
  mail: string,
  cargo: string,
  company: number | null,
  role: number | null,
][] = [
  ['Leonor', 'Quintanilla Soto', 'cliente', 'Directora Médica', 2, 1],
  ['Vicente', 'Araneda Pino', 'cliente2', 'Recepcionista', 2, null],
  ['Bastián', 'Urrutia Meza', 'hotel', 'Jefe de Compras', 3, 1],
  ['Paula', 'Reyes Donoso', 'paula', 'Encargada de Local', 1, null],
  ['Jorge', 'Salas Vera', 'jorge', 'Jefe de Flota', 5, null],
  ['Trinidad', 'Olguín Castro', 'hotel2', 'Contadora', 3, 3],
  ['Elena', 'Vidal Rojas', 'elena', 'Asesora externa', null, null],
]

export default function demo() {
  portalRoles.create({
    id: 1,
    nombre: 'Administrador',
    descripcion: 'Ve todo y administra a los usuarios de su empresa',
    es_sistema: true,
    es_default: false,
    items_permitidos: ALL,
  })
  // The default role: the four people whose role is null end up with it through `roleOf`.
  portalRoles.create({
    id: 2,
    nombre: 'Usuario',
    descripcion: 'Pide ayuda y sigue sus tickets',
    es_sistema: true,
    es_default: true,
    items_permitidos: EVERYDAY,
  })
  portalRoles.create({
    id: 3,
    nombre: 'Finanzas',
    descripcion: 'Solo documentos',
    es_sistema: false,
    es_default: false,
    items_permitidos: ['mis-facturas', 'mis-cotizaciones', 'mis-propuestas'],
  })
  // Hashed once and shared by all the accounts; the environment variable, when set, replaces the
  // built-in password.
  const password = hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo')
  PEOPLE.forEach(([nombre, apellido, mail, cargo, crm_empresa_id, soporte_portal_rol_id], index) => {
    // The accounts share one tenant, 2, whichever customer they work for; `crm_empresa_id` tells
    // the customers apart.
    customers.create({
      id: index + 1,
      id_empresa_pertenece: 2,
      nombre,
      apellido,
      email: `${mail}@velora.test`,
      telefono: `+5697700120${index}`,
      cargo,
      password,
      activo: true,
      crm_empresa_id,
      soporte_portal_rol_id,
    })
  })
}
