/*
 * Shows a sync status as a coloured badge, passing "Desconocido" when the status is null, missing
 * or empty.
 */
import { StatusBadge } from '@/ui/StatusBadge'
import { defineVocabulary } from '@/ui/vocabulary'

const syncStates = defineVocabulary({
  synced: { label: 'Sincronizado', tone: 'success' },
  pending: { label: 'Pendiente', tone: 'warning' },
  failed: { label: 'Error', tone: 'error' },
})

export const GpsSyncBadge = ({ status }: { status?: string | null }) => (
  <StatusBadge of={syncStates} value={status || 'Desconocido'} />
)
