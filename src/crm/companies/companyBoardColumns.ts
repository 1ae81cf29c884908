import { KANBAN_CONFIGS, type KanbanColumn } from '@/crm/board/kanbanConfigs'
import { capital } from '@/crm/companies/capital'

const USUAL: readonly KanbanColumn[] = KANBAN_CONFIGS.empresas.columns
/** States that the company added take these in turn. */
const LOOKS: Pick<KanbanColumn, 'tone' | 'color'>[] = [
  { color: '#14b8a6' },
  { color: '#ec4899' },
  { tone: 'primary' },
  { tone: 'warning' },
]

/** One column for each state, or the usual five. `names`: what the company calls its own states. */
export function companyBoardColumns(
  states: readonly string[],
  names: ReadonlyMap<string, string> = new Map(),
): readonly KanbanColumn[] {
  if (states.length === 0) return USUAL
  const own = states.filter(state => !USUAL.some(({ id }) => id === state))
  return states.map(
    id =>
      USUAL.find(column => column.id === id) ?? {
        id,
        label: names.get(id) ?? capital(id),
        ...LOOKS[own.indexOf(id) % LOOKS.length],
      },
  )
}
