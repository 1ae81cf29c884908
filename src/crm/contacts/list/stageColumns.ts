import { KANBAN_CONFIGS, type KanbanColumn } from '@/crm/board/kanbanConfigs'
import type { CrmContactoEtapa } from '@/crm/model/catalogues'

export const NO_STAGE = 'sin_etapa'

/** For stages without a colour of their own, by their place on the board. */
const PALETTE: Pick<KanbanColumn, 'tone' | 'color'>[] = [
  { color: '#14b8a6' },
  { color: '#ec4899' },
  { tone: 'primary' },
  { tone: 'warning' },
]

/** The board's columns: contacts without a stage first, then a column for each stage of the company. */
export function stageColumns(stages: readonly Pick<CrmContactoEtapa, 'slug' | 'nombre' | 'color'>[]) {
  if (!stages.length) return KANBAN_CONFIGS.contactos.columns as KanbanColumn[]
  return [
    { id: NO_STAGE, label: 'Sin Etapa', tone: 'neutral' },
    ...stages
      .filter(({ slug }) => slug !== NO_STAGE)
      .map(({ slug, nombre, color }, index) => ({
        id: slug,
        label: nombre,
        ...(color ? { color } : PALETTE[index % PALETTE.length]),
      })),
  ] satisfies KanbanColumn[]
}
