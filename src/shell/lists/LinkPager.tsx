import clsx from 'clsx'
import type { LinkedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'
import { type PagerLink, pagerLinks } from '@/shell/lists/pagerLinks'

/** The foot of a list whose server sends its page links ready-made. */
export function LinkPager<Row>({ data }: { data: LinkedData<Row> }) {
  // Previous, one page and next: there is nowhere to go.
  if ((data.links ?? []).length <= 3) return null
  return (
    <PagerBar from={data.from} to={data.to} total={data.total}>
      <PageEntries data={data} />
    </PagerBar>
  )
}

type PageEntriesProps = {
  data: LinkedData<unknown>
  /** Words of the list's own for the ways to the neighbours. */
  captions?: { previous: string; next: string }
}

/** Phones get the pages around the present one, and both ends. */
export function PageEntries({ data, captions }: PageEntriesProps) {
  const captionOf = ({ kind, label }: PagerLink) =>
    ((kind === 'previous' || kind === 'next') && captions?.[kind]) || decode(label)
  return pagerLinks(data).map((link, index) => (
    <PageEntry key={`${link.label}${index}`} link={link} caption={captionOf(link)} />
  ))
}

const NEIGHBOURS = { previous: ['Anterior', '←'], next: ['Siguiente', '→'] } as const

function PageEntry({ link, caption }: { link: PagerLink; caption: string }) {
  const { kind, url, active, isHiddenOnPhone, hasGapOnPhone } = link
  if (kind === 'gap') return <span className="px-1.5 max-phone:hidden">{caption}</span>
  if (kind === 'page')
    return (
      <>
        {hasGapOnPhone && <span className="phone:hidden">...</span>}
        <PageButton url={url} active={active} className={clsx(isHiddenOnPhone && 'max-phone:hidden')}>
          {caption}
        </PageButton>
      </>
    )
  const [name, arrow] = NEIGHBOURS[kind]
  return (
    <PageButton url={url} name={name}>
      <span className="max-phone:hidden">{caption}</span>
      <span className="phone:hidden">{arrow}</span>
    </PageButton>
  )
}

/** Captions come with HTML entities, such as "&laquo; Anterior". */
function decode(caption: string): string {
  return new DOMParser().parseFromString(caption, 'text/html').body.textContent ?? caption
}
