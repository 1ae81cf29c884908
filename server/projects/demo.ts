/*
 * Fills the demo with projects, their milestones and tasks, and what these rest on: a project
 * manager, role permissions, catalogue values and custom fields. The rows are tied together by
 * position, as a row's place in PROJECTS becomes the project's id and its milestone's id, which
 * the tasks then name. Dates are offsets in days handed to dayIn, so the demo keeps its mix of
 * late, current and coming work whenever it is loaded.
 */
import { dayIn } from '../core/days'
import { grant } from '../core/demo'
import { hashPassword } from '../core/passwords'
import { users } from '../core/staff'
import { MAY } from './permissions'
import { catalogValues, milestones, projectFields, projects, projectTasks } from './records'

/**
 * These four people aren't created here, so their ids have to match staff that exists already;
 * only Pilar is added below.
 */
const COORDINATOR = 3
const AGENT = 4
const MATIAS = 5
const JAVIERA = 6
/** She leads whatever isn't a customer's own. */
const PILAR = 84

/**
 * Joins every project next to its leader. No leader is in this list, or that person would be a
 * member twice.
 */
const TEAM = [AGENT, MATIAS, JAVIERA]

/**
 * The two numbers after the priority are day offsets for start and end: -20 and 35 mean begun
 * twenty days ago and due in thirty-five. Without a company the project is internal.
 */
type Row = [
  name: string,
  code: string,
  color: string | null,
  state: string,
  priority: string,
  from: number,
  until: number,
  leader: number,
  company: number | null,
]

/**
 * The order matters: the first row becomes project 1. Add new rows at the end, because one put in
 * between would move the tasks below, and the estimates that name a project by id, to another
 * project.
 */
const PROJECTS: Row[] = [
  ['Red del Hotel Mirador', 'HMA-01', '#3B82F6', 'en_progreso', 'alta', -20, 35, COORDINATOR, 3],
  ['Recambio de terminales 2025', 'REC-25', '#10B981', 'en_progreso', 'critica', -70, -2, COORDINATOR, null],
  ['Bodega en Concepción', 'BOD-08', '#F59E0B', 'planificacion', 'media', 14, 90, COORDINATOR, null],
  ['Cobro en caja de la clínica', 'CVP-02', '#8B5CF6', 'en_progreso', 'media', -30, 10, COORDINATOR, 2],
  ['Manual de atención telefónica', 'MAN-03', null, 'en_revision', 'baja', -45, 5, PILAR, null],
  ['Certificación de técnicos', 'CER-11', '#EC4899', 'completado', 'media', -120, -30, PILAR, null],
  ['Sucursal en Temuco', 'TEM-01', '#6B7280', 'cancelado', 'alta', -90, 60, PILAR, null],
  ['Flota de camionetas eléctricas', 'FLO-04', '#06B6D4', 'pausado', 'media', -15, 150, PILAR, null],
]

/**
 * The first number is the project's id, counted from 1. An empty list of people leaves a task
 * unassigned, and a negative offset on an unfinished one makes it late.
 */
const TASKS: [
  project: number,
  title: string,
  state: string,
  priority: string,
  people: number[],
  due: number,
][] = [
  [1, 'Medir la señal por piso', 'completada', 'alta', [MATIAS], -12],
  [1, 'Tender cable entre los pisos 3 y 7', 'en_progreso', 'alta', [MATIAS, JAVIERA], 4],
  [1, 'Configurar la red de huéspedes', 'pendiente', 'media', [JAVIERA], 18],
  [1, 'Capacitar a recepción', 'pendiente', 'baja', [AGENT], 30],
  [2, 'Avisar a los comercios de la zona norte', 'en_progreso', 'critica', [AGENT], -1],
  [2, 'Retirar los equipos antiguos', 'pendiente', 'alta', [], 6],
  [3, 'Comparar arriendos', 'pendiente', 'media', [COORDINATOR], 20],
  [4, 'Instalar los dos terminales', 'completada', 'media', [MATIAS], -8],
  [4, 'Probar el cierre de caja', 'en_progreso', 'media', [MATIAS], 3],
  [5, 'Escribir los saludos', 'completada', 'media', [AGENT], -20],
  [5, 'Revisar con la mesa de ayuda', 'en_progreso', 'media', [AGENT, PILAR], 3],
  [6, 'Tomar el examen teórico', 'completada', 'alta', [MATIAS, JAVIERA], -60],
  [6, 'Entregar las credenciales', 'completada', 'media', [PILAR], -31],
  [7, 'Visitar el local de calle Bulnes', 'cancelada', 'media', [PILAR], -40],
  [8, 'Cotizar tres modelos', 'en_progreso', 'media', [PILAR], 25],
]

const GOAL = 'Entregar en la fecha acordada, sin cortar la atención de público.'

export default function demo() {
  users.create({
    id: PILAR,
    id_empresa_pertenece: 2,
    nombre: 'Pilar',
    apellido: 'Cienfuegos Araos',
    email: 'proyectos@velora.test',
    email_verified_at: '2025-03-03T12:00:00.000Z',
    telefono_corporativo: '+56981234584',
    password: hashPassword(process.env.DEMO_PASSWORD ?? 'velora-demo'),
    estado_usuario: 'Activo',
    roles: ['Jefe de Proyectos'],
  })
  // The coordinator gets every permission there is.
  grant('Coordinador', Object.values(MAY))
  // Without the permissions to edit or remove: this role manages a project by leading it.
  grant('Jefe de Proyectos', [MAY.see, MAY.create, MAY.seeDashboard, MAY.calculate, MAY.seeWhiteboards])
  grant('Agente', [MAY.see])
  fillCatalogues()

  for (const [index, row] of PROJECTS.entries()) {
    const [nombre, codigo, color, estado, prioridad, from, until, leader, company] = row
    const id = index + 1
    // Member ids are the project's id times ten plus the place: project 2 has 20 to 23. With four
    // members to a project the ranges can't meet. Place 0 is the leader. Only a completed project
    // gets a real end date, the same as the planned one.
    projects.create({
      id,
      nombre,
      codigo,
      color,
      estado,
      prioridad,
      porcentaje_avance: 0,
      objetivos: GOAL,
      fecha_inicio: dayIn(from),
      fecha_fin_estimada: dayIn(until),
      fecha_fin_real: estado === 'completado' ? dayIn(until) : null,
      responsable_id: leader,
      miembros: [leader, ...TEAM].map((user_id, place) => ({
        id: id * 10 + place,
        user_id,
        rol: place === 0 ? 'lider' : 'miembro',
      })),
      crm_empresa_id: company,
      catalogos: { tipo: company ? 'cliente' : 'interno', categoria: index % 2 ? 'personas' : 'redes' },
    })
    // One milestone for each project, under the project's own id, which is what lets the tasks
    // below use proyecto_id as their hito_id.
    milestones.create({
      id,
      proyecto_id: id,
      titulo: 'Entrega al cliente',
      estado: estado === 'completado' ? 'completado' : 'pendiente',
      color,
      fecha_limite: dayIn(until),
      responsables_ids: [leader],
    })
  }
  for (const [index, [proyecto_id, titulo, estado, prioridad, asignados_ids, due]] of TASKS.entries()) {
    // Each task starts five days before it is due, and a completed one was finished the day
    // before, so it counts as in time. Hours grow with the position: 4 for the first task, 32 for
    // the fifteenth.
    projectTasks.create({
      id: index + 1,
      proyecto_id,
      titulo,
      estado,
      prioridad,
      asignados_ids,
      hito_id: proyecto_id,
      fecha_inicio: dayIn(due - 5),
      fecha_vencimiento: dayIn(due),
      horas_estimadas: 4 + index * 2,
      orden: index,
      porcentaje_avance: 0,
      completada_at: estado === 'completada' ? `${dayIn(due - 1)}T18:00:00.000Z` : null,
      creador_id: COORDINATOR,
    })
  }
}

/**
 * Projects name these values by slug, so the slugs 'interno', 'cliente', 'redes' and 'personas'
 * must stay as the loop above writes them. The const assertion keeps the catalogue names as
 * literal types instead of plain strings.
 */
function fillCatalogues() {
  for (const [catalogo, slug, nombre, color] of [
    ['tipo', 'interno', 'Interno', '#6B7280'],
    ['tipo', 'cliente', 'De un cliente', '#3B82F6'],
    ['categoria', 'redes', 'Redes', '#10B981'],
    ['categoria', 'personas', 'Personas', '#EC4899'],
    ['categoria', 'locales', 'Locales', null],
  ] as const)
    catalogValues.create({ catalogo, slug, nombre, color })
  // The ids are fixed because a project keeps its answers under the id of the field, not under its
  // name.
  projectFields.create({
    id: 1,
    nombre: 'Número de contrato',
    tipo: 'texto',
    es_requerido: false,
    placeholder: 'Como figura en el original',
    opciones: [],
  })
  // The options of a select are plain texts here; the form gets them through fieldOption.
  projectFields.create({
    id: 2,
    nombre: 'Garantía',
    tipo: 'select',
    es_requerido: false,
    opciones: ['Sin garantía', 'Seis meses', 'Un año'],
  })
}
