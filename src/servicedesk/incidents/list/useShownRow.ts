import { useState } from 'react'
import type { IncidentRow } from '@/servicedesk/incidents/list/incidentRow'

/**
 * The incident that a dialog is about, as the newest page has it. What was just written may take it off the page: then
 * it stands as it was last seen. `shown` stays while the dialog fades away.
 */
export function useShownRow(rows: IncidentRow[]) {
  const [shown, setShown] = useState<IncidentRow>()
  const [isOpen, setIsOpen] = useState(false)
  const fresh = rows.find(({ id }) => id === shown?.id)
  if (fresh && fresh !== shown) setShown(fresh)
  return {
    shown: fresh ?? shown,
    isOpen,
    open: (incidente: IncidentRow) => {
      setShown(incidente)
      setIsOpen(true)
    },
    close: () => setIsOpen(false),
  }
}
