/*
 * Fills the hotel project with sample content that runs from finished work to work not yet begun.
 * The default function patches the project record, has fillTasks write one milestone per phase
 * with its tasks, has fillTalk add subtasks, a dependency and a short exchange, and ends with
 * guests, documents and rules. Dates are offsets handed to dayIn, so the sample keeps its shape on
 * whatever day it runs. The records go straight to the stores, past the checks the routes make, so
 * the constants here must already have the stored form.
 */
import type { StoredRule } from '@/projects/model/automation'
import type { ProjectTask } from '@/projects/model/tasks'
import { dayIn } from '../../core/days'
import type { New } from '../../core/records'
import { storePrivateBytes } from '../../core/storage'
import {
  automations,
  comments,
  dependencies,
  guests,
  milestones,
  projectDocuments,
  projects,
  projectTasks,
} from '../records'

/** The hotel's network: the project that has everything. */
const HOTEL = 1
/**
 * From here down to STOREKEEPER the numbers are user ids, written as they stand into members,
 * assignees, authors and guests.
 */
const COORDINATOR = 3
const AGENT = 4
const MATIAS = 5
const JAVIERA = 6
const PILAR = 84
/** Without a role: what they see of a project is what their invitation says. */
const NEWCOMER = 7
const STOREKEEPER = 83

/**
 * The due number is an offset in days, negative for the past, and the tasks are one string with a
 * title per line. Order matters: fillTasks counts through all phases, 7 + 8 + 7 + 10 = 32 tasks,
 * and derives priority, people and hours from that count, so an added line shifts every later
 * task.
 */
const PHASES: [title: string, color: string, state: string, due: number, tasks: string][] = [
  [
    'Levantamiento',
    '#10B981',
    'completado',
    -10,
    `Pedir los planos del edificio
     Recorrer los pisos 1 a 3
     Recorrer los pisos 4 a 7
     Anotar los puntos sin señal
     Contar las habitaciones por piso
     Acordar los horarios de trabajo
     Revisar los tableros eléctricos`,
  ],
  [
    'Cableado',
    '#F59E0B',
    'en_progreso',
    8,
    `Comprar 900 m de cable
     Pasar el cable del subterráneo
     Cablear el ala norte
     Cablear el ala sur
     Rotular los extremos
     Montar el gabinete del piso 4
     Certificar los enlaces
     Reparar los cielos abiertos`,
  ],
  [
    'Equipos',
    '#8B5CF6',
    'pendiente',
    20,
    `Recibir los puntos de acceso
     Instalar el equipo de cada pasillo
     Conectar el respaldo eléctrico
     Medir la temperatura del gabinete
     Cargar la configuración base
     Separar la red del personal
     Probar el cambio de piso con una llamada`,
  ],
  [
    'Puesta en marcha',
    '#06B6D4',
    'pendiente',
    30,
    `Medir de nuevo todos los pisos
     Pedir opinión a diez huéspedes
     Corregir los puntos débiles
     Entregar las claves en sobre cerrado
     Escribir la guía de recepción
     Retirar el material sobrante
     Limpiar los pasillos
     Firmar el acta con la gerencia
     Acordar la primera mantención
     Cerrar la cuenta del proveedor`,
  ],
]

/**
 * Trimming takes off the indentation of the template strings above. A blank line is not skipped:
 * it would become a task with an empty title.
 */
const linesOf = (text: string) => text.split('\n').map(line => line.trim())
const PRIORITIES = ['media', 'alta', 'baja', 'critica', 'media']

/** A page with one line, as any viewer opens it. */
const pdf = (line: string) =>
  `%PDF-1.4
1 0 obj<</Type/Catalog/Pages 2 0 R>>endobj
2 0 obj<</Type/Pages/Kids[3 0 R]/Count 1>>endobj
3 0 obj<</Type/Page/Parent 2 0 R/MediaBox[0 0 595 842]/Contents 4 0 R/Resources<</Font<</F1 5 0 R>>>>>>endobj
4 0 obj<</Length ${line.length + 36}>>stream
BT /F1 18 Tf 60 760 Td (${line}) Tj ET
endstream endobj
5 0 obj<</Type/Font/Subtype/Type1/BaseFont/Helvetica>>endobj
trailer<</Root 1 0 R>>`

const PLAN = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 160" fill="none" stroke="#334155" stroke-width="3">
<path d="M10 10h220v140H10zM10 60h220M10 100h220M70 10v50M130 10v50M190 10v50M70 100v50M130 100v50M190 100v50"/>
<circle cx="100" cy="80" r="8" fill="#3B82F6" stroke="none"/><circle cx="180" cy="80" r="8" fill="#3B82F6" stroke="none"/></svg>`

/**
 * The ending goes to the storage call and not into the name. The text for pdf() lands raw between
 * the parentheses of a PDF string, so an unbalanced parenthesis or a backslash in it would need
 * escaping.
 */
const DOCUMENTS: [name: string, kind: string, type: string, ending: string, content: string][] = [
  ['Contrato de instalación', 'contrato', 'application/pdf', '.pdf', pdf('Contrato de instalacion HMA-01')],
  ['Plano del piso 4', 'plano', 'image/svg+xml', '.svg', PLAN],
  ['Acta de la primera visita', 'acta', 'text/plain', '.txt', 'Asisten Camila y la gerenta del hotel.'],
  [
    'Presupuesto de cable',
    'presupuesto',
    'text/csv',
    '.csv',
    'material;metros;precio\nCable categoría 6;900;610',
  ],
]

/**
 * The project id is added when the rules are created. Each config must carry the keys its kind
 * asks for, such as usuario_id beside the recipient 'especifico'. The last rule is stored switched
 * off.
 */
const RULES: Omit<StoredRule, 'id' | 'proyecto_id'>[] = [
  {
    nombre: 'Avisar al terminar',
    descripcion: 'La coordinadora sabe de cada tarea lista.',
    trigger_tipo: 'tarea_completada',
    trigger_config: {},
    accion_tipo: 'enviar_notificacion',
    accion_config: { destinatario: 'especifico', usuario_id: COORDINATOR, mensaje: 'Hay una tarea lista.' },
    activo: true,
  },
  {
    nombre: 'Apurar lo que vence',
    descripcion: '',
    trigger_tipo: 'fecha_vencimiento_cercana',
    trigger_config: { dias_antes: 2 },
    accion_tipo: 'cambiar_prioridad',
    accion_config: { prioridad: 'urgente' },
    activo: true,
  },
  {
    nombre: 'Cerrar con sus partes',
    descripcion: '',
    trigger_tipo: 'todas_subtareas_completadas',
    trigger_config: {},
    accion_tipo: 'cambiar_estado_tarea',
    accion_config: { estado: 'completada' },
    activo: false,
  },
]

export default function demo() {
  // The patch holds the whole member list, so the present members are spread in first; without
  // them only the two new ones would remain.
  projects.update(HOTEL, {
    descripcion: 'Señal en cada habitación, en los salones y en la terraza.',
    alcance: 'Siete pisos, 84 habitaciones y el restaurante. La telefonía queda fuera.',
    crm_contacto_id: 5,
    crm_deal_id: 1,
    miembros: [
      ...projects.findOrFail(HOTEL).miembros,
      { id: 14, user_id: PILAR, rol: 'observador' },
      { id: 15, user_id: 95, rol: 'cliente' },
    ],
    campos: { 1: 'HMA-2201-7', 2: 'Un año' },
  })
  fillTasks()
  fillTalk()
  const guest = { proyecto_id: HOTEL, notas: 'Del hotel, solo mira.' }
  // A running invitation that opens two sections and no others.
  guests.create({
    ...guest,
    user_id: NEWCOMER,
    permiso: 'ver',
    secciones_visibles: ['tareas', 'cronograma'],
    fecha_expiracion: dayIn(40),
  })
  // An invitation that ran out three days ago. Null for the sections stands for all of them, the
  // same form the guest routes store.
  guests.create({
    ...guest,
    user_id: STOREKEEPER,
    permiso: 'editar',
    secciones_visibles: null,
    fecha_expiracion: dayIn(-3),
  })
  // The size is counted in UTF-8 bytes, not characters: the accented letter in the cable budget
  // counts as two.
  for (const [nombre, categoria, tipo_archivo, ending, content] of DOCUMENTS)
    projectDocuments.create({
      proyecto_id: HOTEL,
      nombre,
      categoria,
      tipo_archivo,
      tamano: new TextEncoder().encode(content).length,
      archivo_path: storePrivateBytes(content, 'proyectos', ending),
      subido_por_id: COORDINATOR,
    })
  for (const rule of RULES) automations.create({ ...rule, proyecto_id: HOTEL })
}

function fillTasks() {
  let turn = 0
  for (const [titulo, color, estado, due, tasks] of PHASES) {
    // The counter still holds the tasks of the earlier phases here: 0, 7, 15 and 22. Even gives
    // the coordinator and odd gives MATIAS, so the two middle milestones are his.
    const milestone = milestones.create({
      proyecto_id: HOTEL,
      titulo,
      color,
      estado,
      fecha_limite: dayIn(due),
      responsables_ids: [turn % 2 ? MATIAS : COORDINATOR],
    })
    for (const [place, name] of linesOf(tasks).entries()) {
      turn++
      // In the phase under way, places 0 to 2 are done, 3 and 4 are in progress and the rest wait.
      const isCompleted = estado === 'completado' || (estado === 'en_progreso' && place < 3)
      const isCancelled = name.startsWith('Limpiar')
      // Tasks end one day apart, starting eight days before the milestone is due. With due 8, the
      // first ends at offset 0 and the eighth at offset 7.
      const end = due - 8 + place
      // Some came in by telephone: nobody said until when.
      const hasDays = turn % 11 !== 0
      // A finished task must not be completed in the future, so its day is capped at yesterday: in
      // the wiring phase the offsets 0, 1 and 2 all become -1. Turn 20 is the one task stored with
      // the single asignado_a instead of a list. Turns 11 and 22 get neither start nor due date.
      projectTasks.create({
        proyecto_id: HOTEL,
        titulo: name,
        estado: isCompleted
          ? 'completada'
          : isCancelled
            ? 'cancelada'
            : estado === 'en_progreso' && place < 5
              ? 'en_progreso'
              : 'pendiente',
        prioridad: PRIORITIES[turn % PRIORITIES.length]!,
        ...(turn === 20
          ? { asignado_a: JAVIERA }
          : { asignados_ids: [[MATIAS], [JAVIERA], [AGENT, MATIAS]][turn % 3] }),
        hito_id: milestone.id,
        fecha_inicio: hasDays ? dayIn(end - 3) : null,
        fecha_vencimiento: hasDays ? dayIn(end) : null,
        horas_estimadas: 2 + (turn % 5) * 3,
        orden: 10 + turn,
        porcentaje_avance: 0,
        completada_at: isCompleted ? `${dayIn(Math.min(end, -1))}T17:30:00.000Z` : null,
        creador_id: COORDINATOR,
      })
    }
  }
}

/** What is said about the cable, and what it waits for. */
function fillTalk() {
  const CABLE = 2
  // The first part is done and the other two are open, so the parent is not yet complete. The cast
  // through unknown switches off the type check for this literal: a missing or misspelt field
  // would go unnoticed.
  for (const [place, titulo] of ['Pisos 3 y 4', 'Piso 5', 'Pisos 6 y 7'].entries())
    projectTasks.create({
      proyecto_id: HOTEL,
      tarea_padre_id: CABLE,
      titulo,
      estado: place === 0 ? 'completada' : 'pendiente',
      orden: place,
      asignados_ids: [],
      creador_id: MATIAS,
    } as unknown as New<ProjectTask>)
  // Task 3 waits for the cable task to end, with no days of delay.
  dependencies.create({ tarea_id: 3, depende_de_id: CABLE, tipo: 'fin_inicio', retraso_dias: 0 })
  // Created first because the answer below needs its id as parent_id; null marks the start of a
  // thread.
  const question = comments.create({
    tarea_id: CABLE,
    user_id: JAVIERA,
    contenido: 'El shaft del piso 5 está cerrado con llave. ¿Quién la tiene?',
    parent_id: null,
  })
  comments.create({
    tarea_id: CABLE,
    user_id: COORDINATOR,
    contenido: 'Recepción, hasta las 18:00.',
    parent_id: question.id,
  })
}
