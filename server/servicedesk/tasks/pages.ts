/*
 * Answers the field task list, the detail page of one task and the workbook export. Stored tasks
 * become rows through taskRow, and the list and the export pass those rows through filtered with
 * the same LIST, so one query selects the same tasks in both; only the list is then cut into
 * pages. The two page functions are handed to answerTickets, while the redirect and the export are
 * exported as routes.
 */
import { fullName } from '@/lib/people'
import { taskKinds, taskResults, taskStates } from '@/servicedesk/model/fieldTask'
import type { Visit } from '../../core/context'
import { filtered, type ListOptions, paginated, sentFilters } from '../../core/lists'
import { page, redirect } from '../../core/replies'
import { get } from '../../core/routes'
import { technicians } from '../../core/staff'
import { workbook } from '../../core/workbooks'
import { MAY } from '../permissions'
import { answerTickets } from '../terreno/sharedAddresses'
import { fieldTasks } from './fieldTasks'
import { isInTime, type TaskRow, taskCommune, taskRegion, taskRow } from './taskRow'

/**
 * Serves search, sorting and a workbook column alike, so a row without an incident or name gives
 * an empty string rather than undefined.
 */
const merchantName = ({ incidente }: TaskRow) => incidente?.nombre_fantasia ?? ''
const technicianName = ({ tecnico }: TaskRow) => (tecnico ? fullName(tecnico) : '')

const LIST: ListOptions<TaskRow> = {
  search: [
    ({ incidente }) => incidente?.incidente,
    ({ incidente }) => incidente?.ticket_qpl_interno,
    ({ incidente }) => incidente?.codigo_comercio,
    ({ incidente }) => incidente?.dir_concat,
    merchantName,
    technicianName,
  ],
  filters: [
    'estado',
    'tecnico_id',
    'subtipo',
    'resultado',
    {
      // Several come with commas.
      region: (task, names) => names.split(',').includes(taskRegion(task)),
      // Each piece between commas must match exactly: 'Maipú,Ñuñoa' finds both communes, while a
      // space after the comma would lose the second.
      comuna: (task, names) => names.split(',').includes(taskCommune(task)),
      // Without a planned date isInTime gives undefined, which equals neither true nor false, so
      // such a task is missing from both choices.
      sla: (task, wanted) => isInTime(task) === (wanted === 'en_plazo'),
    },
  ],
  days: {
    fecha: ['fecha_desde', 'fecha_hasta'],
    fecha_cierre: ['fecha_cierre_desde', 'fecha_cierre_hasta'],
  },
  sortable: { comercio: merchantName, tecnico: technicianName },
  sort: '-created_at',
}

/**
 * Rows without a place give an empty name, which is dropped. The Spanish order puts Ñ right after
 * N instead of behind Z.
 */
const namesOf = (rows: TaskRow[], name: (row: TaskRow) => string) =>
  [...new Set(rows.map(name))].filter(Boolean).sort((a, b) => a.localeCompare(b, 'es'))

/**
 * The regions and communes on offer come from all rows, not from the filtered ones, so choosing
 * one region does not take the others off the menu.
 */
function taskList() {
  const rows = fieldTasks.all().map(taskRow)
  // The tareas mark belongs to the address, as the redirect below shows, and must not come back to
  // the page as a filter.
  const { tareas: _mark, ...filters } = sentFilters()
  return page('servicedesk/tasks/TareasTerrenoIndex', {
    tareas: paginated(filtered(rows, LIST)),
    filters,
    tecnicos: technicians(),
    regiones: namesOf(rows, taskRegion),
    comunas: namesOf(rows, taskCommune),
  })
}

function taskDetail({ params }: Visit) {
  const task = fieldTasks.findOrFail(params.ticket)
  const siblings = fieldTasks.where(
    ({ id, qpl_incidente_id }) => qpl_incidente_id === task.qpl_incidente_id && id !== task.id,
  )
  return page('servicedesk/tasks/TareaTerrenoShow', {
    tarea: taskRow(task),
    tareasSibling: siblings.map(taskRow),
    tecnicos: technicians(),
  })
}

answerTickets('tasks', { permission: MAY.seeTasks, index: taskList, show: taskDetail })

export default [
  /** The menu knows routes, not addresses. */
  get('qpl.tareas.index', { permission: MAY.seeTasks }, () =>
    redirect('qpl.terreno.tickets.index', { tareas: 1 }),
  ),

  get('qpl.terreno.tickets.exportar-excel', { permission: MAY.seeTasks }, () =>
    workbook<TaskRow>(
      'tareas_terreno',
      [
        { title: 'Tarea', value: ({ id, numero_tarea }) => numero_tarea ?? id },
        { title: 'Incidente', value: ({ incidente }) => incidente?.incidente },
        { title: 'Ticket QPL', value: ({ incidente }) => incidente?.ticket_qpl_interno },
        { title: 'Comercio', value: merchantName },
        { title: 'Código', value: ({ incidente }) => incidente?.codigo_comercio },
        { title: 'Dirección', value: ({ incidente }) => incidente?.dir_concat },
        { title: 'Comuna', value: taskCommune },
        { title: 'Región', value: taskRegion },
        { title: 'Técnico', value: technicianName },
        { title: 'Tipo', value: ({ subtipo }) => taskKinds.label(subtipo) },
        {
          title: 'Estado',
          // This state has its own spelling in the workbook; the others take their label from
          // taskStates.
          value: ({ estado }) => (estado === 'en_espera' ? 'En Espera' : taskStates.label(estado)),
        },
        { title: 'Resultado', value: ({ resultado }) => resultado && taskResults.label(resultado) },
        { title: 'Fecha programada', value: ({ fecha_programada }) => fecha_programada },
        { title: 'Creada', value: ({ created_at }) => created_at },
        { title: 'Cerrada', value: ({ fecha_cierre }) => fecha_cierre },
      ],
      filtered(fieldTasks.all().map(taskRow), LIST),
    ),
  ),
]
