import { importStates } from '@/servicedesk/model/importStatus'
import { StatusBadge } from '@/ui/StatusBadge'

/** An import's state on its own page, larger than in the history. */
export const ImportBadge = ({ state }: { state: string }) => (
  <StatusBadge of={importStates} value={state} className="h-7 px-3 text-sm" />
)
