/*
 * Works out achievements, points and a ranking from tasks alone and stores nothing, so the result
 * follows each change to a task. Both exports rest on earnedBy: achievementsOf gives it all the
 * tasks it gets, rankingOf the tasks of one person at a time.
 */
import type { ProjectGamification, ProjectRankingEntry } from '@/projects/model/summary'
import { assigneesOf, type ProjectTask } from '@/projects/model/tasks'
import { localDay, shownDay } from '../../core/days'
import type { Saved } from '../../core/records'
import { personName } from '../../core/staff'

type Task = Saved<ProjectTask>

/**
 * A completed task without a completion time falls back on its last change.
 */
const completedAt = ({ completada_at, updated_at }: Task) => completada_at ?? updated_at
/**
 * Compares whole local days, so finishing on the due day itself is still in time. A task without a
 * due date doesn't count.
 */
const wasInTime = (task: Task) =>
  !!task.fecha_vencimiento && localDay(completedAt(task)) <= task.fecha_vencimiento.slice(0, 10)
const isUrgent = ({ prioridad }: Task) => prioridad === 'critica'

type Achievement = {
  nombre: string
  descripcion: string
  icono: string
  puntos: number
  /** So many completed tasks, of those that count. */
  tareas: number
  /**
   * Narrows down which completed tasks count; left out, all of them do.
   */
  counts?: (task: Task) => boolean
}

const ACHIEVEMENTS: Achievement[] = [
  { nombre: 'Primer paso', descripcion: 'Una tarea completada', icono: '🚀', puntos: 10, tareas: 1 },
  { nombre: 'En marcha', descripcion: 'Cinco tareas completadas', icono: '⚙️', puntos: 25, tareas: 5 },
  { nombre: 'A buen ritmo', descripcion: 'Quince tareas completadas', icono: '🔥', puntos: 50, tareas: 15 },
  { nombre: 'Gran equipo', descripcion: 'Cuarenta tareas completadas', icono: '🏔️', puntos: 100, tareas: 40 },
  {
    nombre: 'Puntualidad',
    descripcion: 'Tres tareas completadas antes de su vencimiento',
    icono: '⏱️',
    puntos: 30,
    tareas: 3,
    counts: wasInTime,
  },
  {
    nombre: 'Reloj suizo',
    descripcion: 'Diez tareas completadas antes de su vencimiento',
    icono: '🎯',
    puntos: 60,
    tareas: 10,
    counts: wasInTime,
  },
  {
    nombre: 'Sangre fría',
    descripcion: 'Una tarea crítica completada',
    icono: '🧊',
    puntos: 20,
    tareas: 1,
    counts: isUrgent,
  },
]

/** What these tasks have earned. A task that is opened again takes its share back. */
function earnedBy(tasks: readonly Task[]) {
  // Oldest first, so that the position in this list tells which task reached a threshold.
  const completed = tasks
    .filter(({ estado }) => estado === 'completada')
    .toSorted((one, other) => completedAt(one).localeCompare(completedAt(other)))
  // The task at tareas - 1 is the one that earned the achievement, and its day becomes the
  // unlocking day. With five ordinary completed tasks, the first gives 10 points and the fifth 25;
  // with four, the second achievement finds nothing and is left out.
  return ACHIEVEMENTS.flatMap(({ tareas, counts = () => true, ...achievement }) => {
    const last = completed.filter(counts)[tareas - 1]
    return last ? [{ ...achievement, desbloqueado_en: shownDay(completedAt(last)) ?? '' }] : []
  })
}

const pointsOf = (earned: { puntos: number }[]) => earned.reduce((sum, { puntos }) => sum + puntos, 0)

/**
 * Progress is the share of achievements, not of points: three of the seven make 43 per cent.
 */
export function achievementsOf(tasks: readonly Task[]): ProjectGamification {
  const earned = earnedBy(tasks)
  return {
    puntos_total: pointsOf(earned),
    progreso: Math.round((earned.length / ACHIEVEMENTS.length) * 100),
    logros_desbloqueados: earned,
  }
}

export function rankingOf(tasks: readonly Task[]): ProjectRankingEntry[] {
  // A set, so somebody with several tasks is ranked once.
  const people = new Set(tasks.flatMap(assigneesOf))
  return [...people]
    .map(user_id => {
      // A shared task counts in full for each of its people, so the ranking's points can't be
      // added up to the project's. Those without points drop out, and equal points are ordered by
      // name.
      const earned = earnedBy(tasks.filter(task => assigneesOf(task).includes(user_id)))
      const nombre = personName(user_id) ?? `User #${user_id}`
      return { user_id, nombre, logros_count: earned.length, puntos: pointsOf(earned) }
    })
    .filter(({ puntos }) => puntos > 0)
    .sort((one, other) => other.puntos - one.puntos || one.nombre.localeCompare(other.nombre, 'es'))
}
