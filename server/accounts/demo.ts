/*
 * Lays the ground for the demo: three companies, their first roles, the people who can sign in,
 * and areas with positions. Ids are written out because the records refer to each other by number,
 * and demoCompanies.ts finds the companies by theirs. What belongs to company 1 is created through
 * of(OWNER) or asTenant; the other roles and areas go to the tenant in which the demo runs.
 */
import { asTenant } from '../core/context'
import { hashPassword } from '../core/passwords'
import { companies, roles, users } from '../core/staff'
import { areas } from './areas'
import { positions } from './positions'

const OWNER = 1
const ANDES = 2
const SUR = 3

export default function demo() {
  // Id and name are enough here, as fillCompanies adds the rest from the first three lines of its
  // table. The ids have to follow the order of those lines.
  companies.create({ id: OWNER, nombre_empresa: 'Velora SpA' })
  companies.create({ id: ANDES, nombre_empresa: 'Servicios Andes SpA' })
  companies.create({ id: SUR, nombre_empresa: 'Redes del Sur Ltda.' })

  // People hold their roles by name, so renaming one here means renaming it in PEOPLE as well.
  roles.of(OWNER).create({ id: 1, name: 'Velora SuperAdmin', permissions: [], all_permissions: true })
  roles.create({ id: 2, name: 'Admin', permissions: [], all_permissions: true })
  roles.create({ id: 3, name: 'Coordinador', permissions: ['ver areas', 'ver cargos'] })
  roles.create({ id: 4, name: 'Agente', permissions: [] })
  roles.create({ id: 5, name: 'Técnico', permissions: [] })

  fillPeople()
  fillAreas()
  asTenant(OWNER, () => {
    // The 101 stays clear of the numbers of the other areas, which run from 1 to 12. The position
    // below has the same number, and PEOPLE refers to it for user 1.
    areas.create({
      id: 101,
      nombre_area: 'Plataforma',
      descripcion_area: 'Producto y operación de Velora',
      estado: true,
    })
    positions.create({ id: 101, id_area: 101, nombre_cargo: 'Ingeniera de Plataforma', estado: true })
  })
}

/** Address, names, role and position of everyone who can sign in. */
const PEOPLE: [
  id: number,
  company: number,
  mail: string,
  nombre: string,
  apellido: string,
  role?: string,
  cargo?: number,
][] = [
  [1, OWNER, 'superadmin', 'Valentina', 'Rojas Fuentes', 'Velora SuperAdmin', 101],
  [2, ANDES, 'admin', 'Rodrigo', 'Soto Maldonado', 'Admin', 1],
  [3, ANDES, 'coordinador', 'Camila', 'Muñoz Paredes', 'Coordinador', 5],
  [4, ANDES, 'agente', 'Felipe', 'Contreras Vidal', 'Agente', 9],
  [5, ANDES, 'tecnico', 'Matías', 'Araya Huenchullán', 'Técnico', 6],
  [6, ANDES, 'tecnico2', 'Javiera', 'Pizarro Lagos', 'Técnico', 7],
  [7, ANDES, 'nuevo', 'Ignacio', 'Tapia Reyes'],
  [95, ANDES, 'agente2', 'Daniela', 'Morales Castro', 'Agente', 9],
  [96, ANDES, 'agente3', 'Sebastián', 'Vergara Núñez', 'Agente', 9],
]

function fillPeople() {
  // Hashed once, so all these people share one hash. The companies test reads the same variable
  // with the same default, and both have to agree for its login to work.
  const password = hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo')
  for (const [id, company, mail, nombre, apellido, role, cargo] of PEOPLE) {
    // The id fills the last two digits of the phone: 7 becomes 07 and gives +56981234507, 95 gives
    // +56981234595. An id of three digits would make the number too long. Someone without a role,
    // such as user 7, gets an empty list and no position.
    users.create({
      id,
      id_empresa_pertenece: company,
      nombre,
      apellido,
      email: `${mail}@velora.test`,
      email_verified_at: '2025-03-03T12:00:00.000Z',
      telefono_corporativo: `+569812345${String(id).padStart(2, '0')}`,
      password,
      estado_usuario: 'Activo',
      roles: role ? [role] : [],
      id_cargo: cargo ?? null,
      tieneCredencial: role === 'Técnico',
    })
  }
}

/**
 * The order counts. An area's id is its place in this list, and the position numbers in PEOPLE
 * count through all areas: the first has positions 1 and 2, the second 3 to 8, so 9 is 'Agente de
 * Mesa de Ayuda'. A position inserted in the middle would shift those after it.
 */
const AREAS: [name: string, description: string, positions: string[]][] = [
  [
    'Gerencia General',
    'Dirección de la empresa y relación con los socios',
    ['Gerente General', 'Asistente de Gerencia'],
  ],
  [
    'Operaciones en Terreno',
    'Visitas, instalaciones y retiros en todo Chile',
    [
      'Jefe de Operaciones',
      'Supervisor de Terreno',
      'Coordinadora de Despacho',
      'Técnico en Terreno Santiago',
      'Técnico en Terreno Valparaíso',
      'Técnico en Terreno Biobío',
    ],
  ],
  [
    'Mesa de Ayuda',
    'Atención telefónica y por WhatsApp a los comercios',
    ['Agente de Mesa de Ayuda', 'Supervisora de Mesa de Ayuda', 'Analista de Calidad'],
  ],
  [
    'Bodega y Logística',
    'Terminales, repuestos y guías de despacho',
    ['Jefe de Bodega', 'Bodeguero', 'Conductor'],
  ],
  [
    'Comercial',
    'Nuevos clientes, propuestas y contratos',
    ['Gerente Comercial', 'Ejecutiva de Cuentas', 'Ejecutivo de Ventas'],
  ],
  [
    'Finanzas',
    'Facturación, pagos y presupuesto',
    ['Gerenta de Finanzas', 'Analista de Facturación', 'Tesorero'],
  ],
  ['Contabilidad', 'Libros, impuestos y balances', ['Contador General', 'Analista Contable']],
  [
    'Recursos Humanos',
    'Contratación, remuneraciones y bienestar',
    ['Jefa de Recursos Humanos', 'Analista de Remuneraciones', 'Prevencionista de Riesgos'],
  ],
  [
    'Tecnología',
    'Sistemas internos y seguridad de la información',
    ['Jefe de Tecnología', 'Desarrolladora', 'Administrador de Sistemas'],
  ],
  ['Proyectos', 'Renovaciones de parque y puestas en marcha', ['Jefa de Proyectos', 'Gestor de Proyectos']],
  ['Legal', 'Contratos y cumplimiento', ['Abogada']],
  ['Capacitación', 'Cursos internos, hoy a cargo de Recursos Humanos', ['Instructor']],
]

function fillAreas() {
  AREAS.forEach(([nombre_area, descripcion_area, names], index) => {
    // Capacitación is the one inactive area, and its position takes over the same state.
    const estado = nombre_area !== 'Capacitación'
    const area = areas.create({ id: index + 1, nombre_area, descripcion_area, estado })
    for (const nombre_cargo of names)
      positions.create({ id_area: area.id, nombre_cargo, descripcion_cargo: null, estado })
  })
}
