import type { LinkedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'

/** The foot of a list whose server sends its page links ready-made. */
export function LinkPager<Row>({ data }: { data: LinkedData<Row> }) {
  const links = data.links ?? []
  // Previous, one page and next: there is nowhere to go.
  if (links.length <= 3) return null
  return (
    <PagerBar from={data.from} to={data.to} total={data.total}>
      {links.map(({ url, label, active }, index) => (
        <PageButton key={`${label}${index}`} url={url} active={active}>
          {decodeCaption(label)}
        </PageButton>
      ))}
    </PagerBar>
  )
}

/** Captions come with HTML entities, such as "&laquo; Anterior". */
function decodeCaption(caption: string): string {
  return new DOMParser().parseFromString(caption, 'text/html').body.textContent ?? caption
}
