/*
 * Draws the page links that the server sends with the fiscal periods, in their given order and
 * with Spanish captions for previous and next.
 */
import type { FiscalPeriodRecord } from '@/accounting/model/periods'
import type { LinkedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'

/**
 * Keys must match the server's labels to the letter, entities included, since React would show
 * "&laquo;" as plain text. Page numbers are not listed and pass unchanged.
 */
const CAPTIONS: Record<string, string> = {
  'pagination.previous': '← Anterior',
  '&laquo; Previous': '← Anterior',
  '&laquo; Anterior': '← Anterior',
  'pagination.next': 'Siguiente →',
  'Next &raquo;': 'Siguiente →',
  'Siguiente &raquo;': 'Siguiente →',
}

/** The years are few pages: their row stays also below a single one. */
export function PeriodPager({ periods }: { periods: LinkedData<FiscalPeriodRecord> }) {
  const { from, to, total, links = [] } = periods
  return (
    <PagerBar from={from ?? 0} to={to ?? 0} total={total ?? 0}>
      {links.map(({ url, label, active }, index) => (
        <PageButton key={`${label}${index}`} url={url} active={active}>
          {CAPTIONS[label] ?? label}
        </PageButton>
      ))}
    </PagerBar>
  )
}
