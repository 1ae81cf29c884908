import type { ProjectTab, ShownGuest } from '@/projects/model/guests'
import type { Participant, ProjectRecord, ShownMember } from '@/projects/model/projects'
import type { ShownMilestone, ShownTask } from '@/projects/model/tasks'

export type ShownProject = Pick<
  ProjectRecord,
  'id' | 'nombre' | 'codigo' | 'color' | 'estado' | 'prioridad' | 'porcentaje_avance' | 'updated_at'
> &
  Pick<ProjectRecord, 'fecha_inicio' | 'fecha_fin_estimada' | 'fecha_fin_real'> & { esta_vencido: boolean }

/** What all tabs get. Those that need more ask for it by their own name in the page's props. */
export type ProjectPageProps = {
  proyecto: ShownProject
  /** The tabs that this person may see; what the others would need isn't here. */
  pestanas: ProjectTab[]
  canManage: boolean
  /** Moves cards, comments, keeps subtasks and dependencies. */
  canWork: boolean
  tareas?: ShownTask[]
  hitos?: ShownMilestone[]
  miembros?: ShownMember[]
  invitados?: ShownGuest[]
  /** No longer of the project, and still at its tasks or milestones. */
  anteriores?: Participant[]
  [tab: string]: unknown
}

export type TabProps = ProjectPageProps & { isOnline: boolean; openTab: (tab: ProjectTab) => void }
