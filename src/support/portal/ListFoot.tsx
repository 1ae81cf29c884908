/*
 * Draws the page links under a list from the paging data the server sent with it, and holds no
 * page number of its own.
 */
import { Link } from '@inertiajs/react'
import type { LinkedData } from '@/lib/page'
import { buttonClass } from '@/ui/Button'

/** The foot of the portal's lists: the neighbours that exist, and nothing where there is one page. */
export function ListFoot<Row>({ data }: { data: LinkedData<Row> }) {
  // A list that comes without last_page counts as a single page, so it gets no foot.
  const { from, to, total, last_page = 1, prev_page_url, next_page_url } = data
  if (last_page <= 1) return null
  // A missing address renders nothing: the first page shows only 'Siguiente'.
  const link = (href: string | null | undefined, text: string) =>
    href && (
      <Link
        href={href}
        className={buttonClass({ variant: 'outline', size: 'small', className: 'max-phone:h-11' })}
      >
        {text}
      </Link>
    )
  return (
    <nav
      aria-label="Páginas"
      className="flex items-center justify-between gap-3 border-border border-t px-4 py-3 text-muted-foreground"
    >
      <p className="tabular-nums">
        Mostrando {from} a {to} de {total}
      </p>
      <div className="flex gap-2">
        {link(prev_page_url, 'Anterior')}
        {link(next_page_url, 'Siguiente')}
      </div>
    </nav>
  )
}
