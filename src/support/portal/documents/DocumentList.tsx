/*
 * Draws a searchable list of documents in which each row is a link to its own page. It knows
 * nothing of invoices or quotes: the caller passes the data, the texts, the state filter and a row
 * function that maps a document to the neutral DocumentRow. The outer component draws the heading
 * and decides whether there is a company at all; the inner one connects to useServerList and draws
 * search, rows and foot.
 */
import { Head, Link } from '@inertiajs/react'
import { ChevronRight, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import type { LinkedData } from '@/lib/page'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { isNarrowed, ListSearch } from '@/shell/portal/ListSearch'
import { TintedStatusBadge } from '@/shell/portal/TintedStatusBadge'
import { ListFoot } from '@/support/portal/ListFoot'
import { EmptyState } from '@/ui/EmptyState'

type DocumentRow = {
  id: number
  number: string
  href: string
  badge: { label: string; color: string }
  /** Beside the state. */
  marks?: ReactNode
  amount: ReactNode
  /**
   * May hold false, null or '' where a fact is missing; these are dropped before drawing, so
   * callers can write condition && text.
   */
  facts: ReactNode[]
  /** At the right end. */
  aside?: ReactNode
}

type DocumentListProps<Row> = {
  address: string
  heading: string
  subtitle: string
  searchText: string
  /**
   * The name is the key of the filter, such as 'estado' or 'estado_cobro'. It must be the same one
   * the server's filters use, as isNarrowed is asked about it too.
   */
  state: { name: string; options: readonly { value: string; label: string }[] }
  icon: LucideIcon
  emptyTitle: string
  emptyText: string
  data: LinkedData<Row>
  filters: Filters
  sinEmpresa: boolean
  /**
   * The one place where the document's own type is known. It runs on each render for each row, so
   * it should just map values.
   */
  row: (document: Row) => DocumentRow
}

/** The company's invoices, quotes or proposals: one link for each. */
export function DocumentList<Row>(props: DocumentListProps<Row>) {
  // The whole props object is passed on below, so a new prop reaches Documents without being named
  // here.
  const { heading, subtitle, icon, sinEmpresa } = props
  return (
    <>
      <Head title={`${heading} - Portal de Clientes`} />
      <header>
        <h1 className="font-semibold text-xl">{heading}</h1>
        <p className="text-muted-foreground">{subtitle}</p>
      </header>
      {sinEmpresa ? (
        <section className="card">
          <EmptyState
            icon={icon}
            title="Sin empresa vinculada"
            description="Tu cuenta no tiene una empresa asociada. Contacta a soporte para vincularla."
          />
        </section>
      ) : (
        <Documents {...props} />
      )}
    </>
  )
}

/**
 * Kept apart from DocumentList because hooks cannot be called conditionally: as its own component,
 * it runs useServerList only when there is a company to list documents for.
 */
function Documents<Row>(props: DocumentListProps<Row>) {
  const { address, searchText, state, icon, emptyTitle, emptyText, data, filters, row } = props
  const list = useServerList(address, filters, { wait: 300 })
  // An empty list has two causes, and the text tells them apart: if isNarrowed finds a search or
  // state at work, it suggests changing the filters, otherwise it gives the caller's emptyText.
  // Facts are filtered before they are numbered, so with ['', 'Emitida: 1', null] a single span
  // with index 0 remains. The index will do as a key because facts have no identity of their own.
  // Spans are used inside the row since the whole of it sits in a link.
  return (
    <>
      <ListSearch list={list} placeholder={searchText} state={{ ...state, label: 'Estado' }} />
      <section className="card" aria-busy={list.loading}>
        {data.data.length === 0 ? (
          <EmptyState
            icon={icon}
            title={emptyTitle}
            description={
              isNarrowed(list, state.name) ? 'Intenta cambiar los filtros de búsqueda.' : emptyText
            }
          />
        ) : (
          <ul className="divide-y divide-border">
            {data.data.map(row).map(document => (
              <li key={document.id}>
                <Link href={document.href} className="flex items-center gap-3 px-4 py-3 hover:bg-muted">
                  <span className="min-w-0 flex-1">
                    <span className="flex flex-wrap items-center gap-2">
                      <span className="font-semibold text-primary-ink">{document.number}</span>
                      <TintedStatusBadge {...document.badge} />
                      {document.marks}
                    </span>
                    <span className="mt-0.5 block font-semibold text-lg tabular-nums">{document.amount}</span>
                    <span className="flex flex-wrap gap-x-3 text-muted-foreground text-xs">
                      {document.facts.filter(Boolean).map((fact, index) => (
                        <span key={index}>{fact}</span>
                      ))}
                    </span>
                  </span>
                  {document.aside}
                  <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                </Link>
              </li>
            ))}
          </ul>
        )}
        <ListFoot data={data} />
      </section>
    </>
  )
}
