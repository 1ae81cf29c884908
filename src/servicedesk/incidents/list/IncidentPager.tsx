/*
 * Shows which rows of the total are on screen, a choice of page size and the links to other pages.
 * It keeps no state: a new size goes to the caller, and the select follows `perPage` when it comes
 * back.
 */
import type { LinkedData } from '@/lib/page'
import { PageEntries } from '@/shell/lists/LinkPager'
import { PagerBar } from '@/shell/lists/PagerBar'
import { PAGE_SIZES } from '@/shell/lists/pageLinks'

type IncidentPagerProps = {
  incidentes: LinkedData<unknown>
  perPage: number
  setPerPage: (size: number) => void
}

/** The foot of the list. */
export function IncidentPager({ incidentes, perPage, setPerPage }: IncidentPagerProps) {
  const { from, to, total } = incidentes
  // A total of zero and a missing one both leave the foot out.
  if (!total) return null
  return (
    <PagerBar
      from={from}
      to={to}
      total={total}
      aside={
        <label className="flex items-center gap-2">
          Mostrar:
          <select
            className="control w-auto"
            value={perPage}
            onChange={event => setPerPage(Number(event.target.value))}
          >
            {PAGE_SIZES.map(size => (
              <option key={size}>{size}</option>
            ))}
          </select>
        </label>
      }
    >
      <PageEntries data={incidentes} captions={{ previous: '← Anterior', next: 'Siguiente →' }} />
    </PagerBar>
  )
}
