import { router } from '@inertiajs/react'
import { ChevronLeft, ChevronRight } from 'lucide-react'
import type { PaginatedData } from '@/lib/page'
import { PageButton, PagerBar } from '@/shell/lists/PagerBar'
import { PAGE_SIZES, type PageLink, pageLinks, pageSize, pageSizeUrl } from '@/shell/lists/pageLinks'

/** The foot of a server list: what is on screen, how much fits on a page, and the way to the other pages. */
export function Pagination<Row>({ data }: { data?: PaginatedData<Row> | null }) {
  const meta = data?.meta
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
        <NumberedLink key={`${link.label}${index}`} link={link} />
      ))}
    </PagerBar>
  )
}

function NumberedLink({ link: { label, url, active, disabled } }: { link: PageLink }) {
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
  return (
    <PageButton url={url} active={active}>
      {label}
    </PageButton>
  )
}
