/*
 * Shows the project, its milestones and its tasks as a Gantt chart with a choice of scale, and
 * writes back what is dragged. Rows are built again on each render from the tasks that
 * useTasksWithWaiting returns. A drag reaches save, which finds the task behind the row, maps the
 * bar's ends to the task's date fields and sends only the changed parts. The boolean it resolves
 * to tells the chart whether the write counts as done.
 */
import { router } from '@inertiajs/react'
import { useState } from 'react'
import { dayOf } from '@/lib/format'
import { buildGanttRows, type ScheduleRow } from '@/projects/model/schedule'
import type { TabProps } from '@/projects/page/pageProps'
import { GanttChart, type RowChange } from '@/projects/page/schedule/GanttChart'
import { useTasksWithWaiting } from '@/projects/page/withWaiting'
import { isDone } from '@/shell/forms/judgedWrite'
import { write } from '@/shell/forms/write'
import { TabList } from '@/ui/Tabs'

/**
 * Values are strings for the tab list and become the chart's numeric width through Number(scale).
 */
const SCALES = [
  { value: '32', label: 'Días' },
  { value: '12', label: 'Semanas' },
  { value: '4', label: 'Meses' },
]

export function ScheduleTab({ proyecto, tareas = [], hitos = [], canManage }: TabProps) {
  const [scale, setScale] = useState('12')
  const tasks = useTasksWithWaiting(tareas, proyecto.id)
  const rows = buildGanttRows(proyecto, hitos, tasks)
  // By the whole id: a task 7 and a milestone 7 both exist.
  const states = new Map<string, string>([
    ...tasks.map(({ id, estado }) => [`tarea-${id}`, estado] as const),
    ...hitos.map(({ id, estado }) => [`hito-${id}`, estado] as const),
  ])
  const save = async ({ id, name }: ScheduleRow, { start, end, progress }: RowChange) => {
    // Project and milestone rows match no task id, so dragging them writes nothing and gives
    // false.
    const task = tasks.find(task => `tarea-${task.id}` === id)
    if (!task) return false
    const { fecha_inicio: from, fecha_vencimiento: due } = task
    // A task that is due before it starts is drawn the other way round.
    const isTurned = !!from && !!due && from.slice(0, 10) > due.slice(0, 10)
    // For a task that starts on 2025-05-10 and is due on 2025-05-05, the bar begins at the due
    // date, so a new bar start goes to fecha_vencimiento and a new end to fecha_inicio.
    const [first, last] = isTurned
      ? (['fecha_vencimiento', 'fecha_inicio'] as const)
      : (['fecha_inicio', 'fecha_vencimiento'] as const)
    // Parts that were not dragged stay out of the request. Progress is compared with undefined
    // because 0 is a real value that must be sent.
    const change = {
      ...(start && { [first]: dayOf(start) }),
      ...(end && { [last]: dayOf(end) }),
      ...(progress !== undefined && { porcentaje_avance: progress }),
    }
    const outcome = await write('PUT', route('proyectos.update-tarea', [proyecto.id, task.id]), change, {
      preserveScroll: true,
      failed: 'La tarea no cambió',
      unanswered: 'No llegó la respuesta: el cronograma muestra cómo quedó',
      queuedAs: { title: `Cambiar ${name.trim()}`, href: route('proyectos.show', proyecto.id) },
    })
    // Without an answer it is unknown whether the server took the change, so the page is loaded
    // again to show what it holds.
    if (outcome.kind === 'unanswered') router.reload()
    return isDone(outcome)
  }
  return (
    <div className="flex flex-col gap-3">
      <TabList value={scale} onChange={setScale} items={SCALES} />
      <GanttChart
        label={`Cronograma de ${proyecto.nombre}`}
        rows={rows}
        width={Number(scale)}
        stateOf={({ id }) => states.get(id)}
        onDrag={canManage ? save : undefined}
      />
    </div>
  )
}
