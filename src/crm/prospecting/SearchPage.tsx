/*
 * Lays out a search screen: credits and tabs in the header, filters beside the results, and
 * messages for waiting, failing and finding nothing. The search state belongs to the caller and
 * arrives as one object; filter edits, searches and page turns go back through its functions. The
 * results themselves come in as children and appear once found is set. The scroll marker and the
 * pager are exported, so that other lists can use them without the rest of the page.
 */
import { Head, router } from '@inertiajs/react'
import { Building2, Coins, SlidersHorizontal, Users } from 'lucide-react'
import { type ReactNode, useEffect, useRef } from 'react'
import { FilterPanel, type Section } from '@/crm/prospecting/FilterPanel'
import type { FilterOptions } from '@/crm/prospecting/filters'
import { counted, formatNumber } from '@/lib/format'
import { AppLayout } from '@/shell/AppLayout'
import { PageHeader } from '@/shell/PageHeader'
import { Alert } from '@/ui/Alert'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

/**
 * The keys are both the tab values and the allowed values of the tab prop; the values are route
 * names. A new tab needs an entry here and one in the header's items, since the cast in onChange
 * would hide a missing route name from the compiler.
 */
const PAGES = { personas: 'crm.apollo.search.index', empresas: 'crm.apollo.search.empresas' }

type SearchPageProps<Filters extends object> = {
  tab: keyof typeof PAGES
  title: string
  credits: number
  search: {
    filters: Filters
    /**
     * Takes a function and not a value, so that two changes in quick succession can each build on
     * the latest filters rather than on those of the last render.
     */
    setFilters: (change: (now: Filters) => Filters) => void
    handleClearFilters: () => void
    showFilters: boolean
    setShowFilters: (show: boolean) => void
    loading: boolean
    error?: string
    page: number
    activeCount: number
    handleSearch: (page?: number) => void
  }
  /** Missing until something was searched. */
  found?: { total: number; per_page: number }
  /** The filters, in their groups, and what some of them offer. */
  sections: Section[]
  options: FilterOptions
  /** The results on screen. */
  children: ReactNode
}

/** Filters beside their results, for people as for organisations. */
export function SearchPage<Filters extends object>(props: SearchPageProps<Filters>) {
  const { tab, title, credits, search, found, children } = props
  const { showFilters, setShowFilters, loading, error, page, activeCount, handleSearch } = search
  // At least 1, also with no hits: 51 hits at 25 a page give 3, and 0 hits give Math.max(1, 0) =
  // 1, which hides the pager.
  const pages = found ? Math.max(1, Math.ceil(found.total / found.per_page)) : 1
  return (
    <AppLayout
      header={
        <PageHeader
          title={title}
          badge={
            <Badge icon={<Coins />} tone={credits > 0 ? 'neutral' : 'warning'}>
              {formatNumber(credits)} créditos
            </Badge>
          }
          tabs={{
            value: tab,
            onChange: value => router.visit(route(PAGES[value as keyof typeof PAGES])),
            items: [
              { value: 'personas', label: 'Personas', icon: <Users /> },
              { value: 'empresas', label: 'Empresas', icon: <Building2 /> },
            ],
          }}
        />
      }
    >
      <Head title={`${title} - CRM`} />
      <Button
        variant="outline"
        className="self-start"
        aria-expanded={showFilters}
        onClick={() => setShowFilters(!showFilters)}
      >
        <SlidersHorizontal /> {showFilters ? 'Ocultar filtros' : 'Mostrar filtros'}
        {activeCount > 0 && ` (${activeCount})`}
      </Button>
      <div className={showFilters ? 'grid items-start gap-4 lg:grid-cols-[20rem_minmax(0,1fr)]' : undefined}>
        {showFilters && (
          <FilterPanel
            sections={props.sections}
            filters={search.filters}
            options={props.options}
            count={activeCount}
            loading={loading}
            onChange={(key, value) => search.setFilters(now => ({ ...now, [key]: value }))}
            onSearch={() => {
              // The filters live in search and not in the panel, so hiding the panel right after
              // starting the search loses none of them.
              handleSearch()
              // Where the filters stand above the results, they make room for them.
              if (matchMedia('(width < 64rem)').matches) setShowFilters(false)
            }}
            onClear={search.handleClearFilters}
          />
        )}
        <section aria-label="Resultados" aria-busy={loading} className="flex min-w-0 flex-col gap-3">
          <ResultsTop loading={loading} />
          {error && <Alert tone="error">{error}</Alert>}
          {!found && !error && (
            <div className="card">
              <EmptyState
                icon={tab === 'personas' ? Users : Building2}
                title={loading ? 'Buscando...' : 'Busca a tus próximos clientes'}
                description="Elige filtros y presiona Buscar. Buscar no consume créditos."
              />
            </div>
          )}
          {found && (
            <>
              <p className="text-muted-foreground" aria-live="polite">
                {counted(found.total, 'resultado')}
              </p>
              {found.total === 0 && (
                <div className="card">
                  <EmptyState title="Sin resultados" description="Prueba con menos filtros." />
                </div>
              )}
              <div className={loading ? 'opacity-60 transition-opacity' : 'transition-opacity'}>
                {children}
              </div>
              {pages > 1 && <Pages page={page} pages={pages} onPage={handleSearch} />}
            </>
          )}
        </section>
      </div>
    </AppLayout>
  )
}

/** Where results begin, and complaints. Whoever asks for others far below has this place back in sight. */
export function ResultsTop({ loading }: { loading: boolean }) {
  const place = useRef<HTMLSpanElement>(null)
  // Runs when loading changes, and on mount if loading is already true; a second request begun
  // before the first has ended does not scroll again. With 'nearest' the page stays put when the
  // marker is already in view.
  useEffect(() => {
    if (loading) place.current?.scrollIntoView({ block: 'nearest' })
  }, [loading])
  // Absolute, so the empty span takes up no gap in a flex column; the scroll margins keep it some
  // way off the edges when it is scrolled to.
  return <span ref={place} className="absolute scroll-mt-18 scroll-mb-80 phone:scroll-mt-48" />
}

/**
 * Pages count from 1, and only the ends disable a button: on page 1 of 3 Anterior is off and
 * Siguiente asks for 2. In OrganizationEmployeesPanel the page is that of the results shown, so a
 * second press while loading asks for the same page again.
 */
type PagesProps = { page: number; pages: number; onPage: (page: number) => void }

/** They stay usable while a page is on its way: a press that disables its button loses the keyboard's place. */
export const Pages = ({ page, pages, onPage }: PagesProps) => (
  <nav aria-label="Páginas" className="flex items-center justify-center gap-3">
    <Button variant="outline" disabled={page <= 1} onClick={() => onPage(page - 1)}>
      Anterior
    </Button>
    <span className="tabular-nums">
      Página {page} de {pages}
    </span>
    <Button variant="outline" disabled={page >= pages} onClick={() => onPage(page + 1)}>
      Siguiente
    </Button>
  </nav>
)
