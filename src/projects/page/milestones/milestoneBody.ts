import type { Milestone } from '@/projects/model/tasks'

export type MilestoneFields = {
  titulo: string
  descripcion: string
  estado: string
  color: string
  fecha_limite: string
  responsables_ids: number[]
}

export const milestoneFields = (milestone?: Partial<Milestone>): MilestoneFields => ({
  titulo: milestone?.titulo ?? '',
  descripcion: milestone?.descripcion ?? '',
  estado: milestone?.estado ?? 'pendiente',
  color: milestone?.color ?? '#3B82F6',
  fecha_limite: milestone?.fecha_limite?.slice(0, 10) ?? '',
  responsables_ids: milestone?.responsables_ids ?? [],
})

/**
 * What goes to the server. Without a deadline or people their fields stay away, unless there were some: then they say
 * that there are none any more.
 */
export function milestoneBody(fields: MilestoneFields, before: MilestoneFields) {
  const { fecha_limite, responsables_ids, ...body } = fields
  return {
    ...body,
    ...((fecha_limite || before.fecha_limite) && { fecha_limite: fecha_limite || null }),
    ...((responsables_ids.length > 0 || before.responsables_ids.length > 0) && { responsables_ids }),
  }
}
