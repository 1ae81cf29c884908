/*
 * Turns a paginator's `meta` into numbered page buttons and a choice of page size. `pageLinks`
 * decides which buttons there are and `NumberedLink` draws each by its label, while a new size is
 * visited directly through `router` and leads to page 1.
 */
import { router } from '@inertiajs/react'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { PaginatedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'
import { PAGE_SIZES, type PageLink, pageLinks, pageSize, pageSizeUrl } from '@/shell/lists/pageLinks'

/** The foot of a server list: what is on screen, how much fits on a page, and the way to the other pages. */
export function Pagination<Row>({ data }: { data?: PaginatedData<Row> | null }) {
  const meta = data?.meta
  // A list that fits on one page gets no foot at all, and so no choice of size either.
  if (!meta || meta.last_page <= 1) return null
  return (
    <PagerBar
      from={meta.from}
      to={meta.to}
      total={meta.total}
      aside={
        <label className="flex items-center gap-2">
          Mostrar:
          <select
            className="control w-auto"
            value={pageSize(meta)}
            onChange={event =>
              router.visit(pageSizeUrl(meta, Number(event.target.value)), { preserveState: true })
            }
          >
            {PAGE_SIZES.map(size => (
              <option key={size}>{size}</option>
            ))}
          </select>
        </label>
      }
    >
      {pageLinks(meta).map((link, index) => (
        <NumberedLink key={`${link.label}${index}`} link={link} meta={meta} />
      ))}
    </PagerBar>
  )
}

type NumberedLinkProps = { link: PageLink; meta: PaginatedData<unknown>['meta'] }

/**
 * Gaps and both arrows have to leave before `Number(label)`, which would make NaN of their labels.
 */
function NumberedLink({ link: { label, url, active, disabled }, meta }: NumberedLinkProps) {
  if (disabled) return <span className="px-1.5 text-muted-foreground max-phone:px-0.5">...</span>
  if (label === 'Previous') {
    return (
      <PageButton url={url} name="Anterior">
        <ChevronLeft />
        <span className="max-phone:hidden">Anterior</span>
      </PageButton>
    )
  }
  if (label === 'Next') {
    return (
      <PageButton url={url} name="Siguiente">
        <span className="max-phone:hidden">Siguiente</span>
        <ChevronRight />
      </PageButton>
    )
  }
  // On page 6 of 10 the numbers are 1, 4, 5, 6, 7, 8 and 10; phones drop 4 and 8, and the five
  // left make seven buttons with the two arrows.
  const page = Number(label)
  // A phone's width ends after seven buttons.
  const isFar = Math.abs(page - meta.current_page) > 1 && page > 1 && page < meta.last_page
  return (
    <PageButton url={url} active={active} className={isFar ? 'max-phone:hidden' : undefined}>
      {label}
    </PageButton>
  )
}
