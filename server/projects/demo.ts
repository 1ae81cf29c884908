import { dayIn } from '../core/days'
import { milestones, projects, projectTasks } from './records'

const COORDINATOR = 3
const AGENT = 4
const MATIAS = 5
const JAVIERA = 6

const PROJECTS: [
  name: string,
  code: string,
  color: string,
  state: string,
  priority: string,
  progress: number,
  from: number,
  until: number,
  company: number | null,
][] = [
  ['Red del Hotel Mirador', 'HMA-01', '#3B82F6', 'en_progreso', 'alta', 40, -20, 35, 3],
  ['Recambio de terminales 2025', 'REC-25', '#10B981', 'en_progreso', 'critica', 65, -70, -2, null],
  ['Bodega en Concepción', 'BOD-08', '#F59E0B', 'planificacion', 'media', 0, 14, 90, null],
  ['Cobro en caja de la clínica', 'CVP-02', '#8B5CF6', 'en_progreso', 'media', 66.6, -30, 10, 2],
]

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
]

export default function demo() {
  for (const [index, project] of PROJECTS.entries()) {
    const [nombre, codigo, color, estado, prioridad, porcentaje_avance, from, until, company] = project
    const id = index + 1
    projects.create({
      id,
      nombre,
      codigo,
      color,
      estado,
      prioridad,
      porcentaje_avance,
      objetivos: 'Entregar en la fecha acordada, sin cortar la atención de público.',
      fecha_inicio: dayIn(from),
      fecha_fin_estimada: dayIn(until),
      responsable_id: COORDINATOR,
      miembros: [COORDINATOR, AGENT, MATIAS, JAVIERA].map((user_id, place) => ({
        id: id * 10 + place,
        user_id,
        rol: place === 0 ? 'lider' : 'miembro',
      })),
      crm_empresa_id: company,
    })
    milestones.create({
      id,
      proyecto_id: id,
      titulo: 'Entrega al cliente',
      estado: 'pendiente',
      color,
      fecha_limite: dayIn(until),
      responsables_ids: [COORDINATOR],
    })
  }
  for (const [index, [proyecto_id, titulo, estado, prioridad, asignados_ids, due]] of TASKS.entries()) {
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
      porcentaje_avance: estado === 'completada' ? 100 : 0,
    })
  }
}
