import { useEffect, useEffectEvent, useState } from 'react'
import { type CompanyListCache, keepCopy, readCopy } from '@/crm/companies/companyCopy'
import type { CrmCompany } from '@/crm/model/companies'
import type { PaginatedData } from '@/lib/page'
import { useOnlineStatus } from '@/offline/useOnlineStatus'
import type { Filters, ServerList } from '@/shell/lists/useServerList'

/** Keeps what the server sends, and gives it back while there is no connection. */
export function useCompanyCopy(
  sent: PaginatedData<CrmCompany>,
  filters: Filters,
  list: ServerList,
): CompanyListCache | undefined {
  const { isOnline } = useOnlineStatus()
  const [copy, setCopy] = useState<CompanyListCache>()

  const keep = useEffectEvent(() => keepCopy(sent, filters))
  useEffect(() => {
    if (isOnline) keep()
  }, [isOnline, sent])

  useEffect(() => setCopy(isOnline ? undefined : readCopy()), [isOnline])

  // Fields that stand while the connection goes are their person's own; only a page opened without one knows none.
  const recallFilters = useEffectEvent(() => {
    const kept = isOnline || list.isFiltered ? undefined : readCopy()?.filters
    if (kept && Object.values(kept).some(Boolean)) list.choose(kept)
  })
  useEffect(() => recallFilters(), [])
  return copy
}
