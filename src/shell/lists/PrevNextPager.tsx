import type { LinkedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'

/** The foot of a list that knows only its neighbours. */
export function PrevNextPager<Row>({ data }: { data: LinkedData<Row> }) {
  if (!data.prev_page_url && !data.next_page_url) return null
  return (
    <PagerBar from={data.from} to={data.to} total={data.total}>
      <PageButton url={data.prev_page_url}>Anterior</PageButton>
      <PageButton url={data.next_page_url}>Siguiente</PageButton>
    </PagerBar>
  )
}
