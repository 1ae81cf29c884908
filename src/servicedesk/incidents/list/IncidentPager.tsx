import clsx from 'clsx'
import type { LinkedData } from '@/lib/page'
import { type PagerLink, pagerLinks } from '@/servicedesk/incidents/list/pagerLinks'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'
import { PAGE_SIZES } from '@/shell/lists/pageLinks'

type IncidentPagerProps = {
  incidentes: LinkedData<unknown>
  perPage: number
  setPerPage: (size: number) => void
}

/** The foot of the list. Phones get the pages around the present one, and both ends. */
export function IncidentPager({ incidentes, perPage, setPerPage }: IncidentPagerProps) {
  const { from, to, total } = incidentes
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
      {pagerLinks(incidentes).map((link, index) => (
        <PageEntry key={`${link.label}${index}`} link={link} />
      ))}
    </PagerBar>
  )
}

const CAPTIONS = {
  previous: ['← Anterior', '←'],
  next: ['Siguiente →', '→'],
} as const

function PageEntry({
  link: { kind, url, label, active, isHiddenOnPhone, hasGapOnPhone },
}: {
  link: PagerLink
}) {
  if (kind !== 'page') {
    const [wide, short] = CAPTIONS[kind]
    return (
      <PageButton url={url} name={kind === 'previous' ? 'Anterior' : 'Siguiente'}>
        <span className="max-phone:hidden">{wide}</span>
        <span className="phone:hidden">{short}</span>
      </PageButton>
    )
  }
  return (
    <>
      {hasGapOnPhone && <span className="px-1 phone:hidden">...</span>}
      <span className={clsx('contents', isHiddenOnPhone && 'max-phone:hidden')}>
        <PageButton url={url} active={active}>
          {label}
        </PageButton>
      </span>
    </>
  )
}
