/*
 * Lists the people who work at one organisation, with a small filter form, paging and a dialog
 * that confirms importing or revealing a person. The first page loads on mount; submitting the
 * form, turning a page and retrying all go through loadEmployees, which keeps one live request at
 * a time. A reply is stored together with the filters it answers, so editing the form afterwards
 * does not disturb paging. Data revealed later is merged into the stored people without asking for
 * the list again.
 */
import clsx from 'clsx'
import { Search } from 'lucide-react'
import { type FormEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { ApolloConfirmDialog } from '@/crm/prospecting/ApolloConfirmDialog'
import type { ApolloOrganization, PeopleResults } from '@/crm/prospecting/apollo'
import { apolloPost, messageOf } from '@/crm/prospecting/apolloPost'
import { type ApolloEmployeeFilters, EMPLOYEE_FILTERS, type FilterOptions } from '@/crm/prospecting/filters'
import { PersonResultCard } from '@/crm/prospecting/PersonResultCard'
import { PillSelector } from '@/crm/prospecting/PillSelector'
import { Pages, ResultsTop } from '@/crm/prospecting/SearchPage'
import { useApolloActions } from '@/crm/prospecting/useApolloActions'
import { Alert } from '@/ui/Alert'
import { Button, SubmitButton } from '@/ui/Button'
import { Loading } from '@/ui/Loading'

/**
 * Sent with each request and used again to work out the number of pages, so both must stay the
 * same value: 23 people give Math.ceil(23 / 10) = 3 pages, and 10 or fewer show no pager.
 */
const PER_PAGE = 10

/** Only what narrows the list goes out. */
function employeeQuery({ titles, seniorities, departments, keywords }: ApolloEmployeeFilters, page: number) {
  // Blank parts between commas are dropped: 'Gerente, , Comprador' becomes ['Gerente',
  // 'Comprador'].
  const wanted = titles
    .split(',')
    .map(title => title.trim())
    .filter(Boolean)
  // Spreading an empty string or 0 adds no property, so an unused filter is left out altogether;
  // page and per_page always go.
  return {
    page,
    per_page: PER_PAGE,
    ...(titles && { titles: wanted }),
    ...(seniorities.length && { seniorities }),
    ...(departments.length && { departments }),
    ...(keywords && { keywords }),
  }
}

type Reply = { success?: boolean; data?: PeopleResults; error?: string }
type OrganizationEmployeesPanelProps = { organization: ApolloOrganization; filterOptions: FilterOptions }

/** Who works at an organisation. Give it the organisation's id as key: another one begins anew. */
export function OrganizationEmployeesPanel({ organization, filterOptions }: OrganizationEmployeesPanelProps) {
  const [filters, setFilters] = useState(EMPLOYEE_FILTERS)
  /** With the filters that they answer. */
  const [found, setFound] = useState<{ data: PeopleResults; filters: ApolloEmployeeFilters; page: number }>()
  // Starts as true so that the first render, before the effect has run, already shows the loading
  // sign.
  const [loading, setLoading] = useState(true)
  const [failed, setFailed] = useState<{ error: string; retry: () => void }>()
  const running = useRef<AbortController>(undefined)
  const actions = useApolloActions({
    onRevealed: (id, known) =>
      setFound(now => {
        // Replaces only the person with this id and keeps the order. If no list is there yet,
        // people is undefined and the state stays undefined.
        const people = now?.data.people.map(person => (person.id === id ? { ...person, ...known } : person))
        return now && people && { ...now, data: { ...now.data, people } }
      }),
  })

  // Without a second argument it uses the form's current filters; the pager passes found.filters,
  // and a retry repeats the page and filters of the failed attempt. With results for 'Gerente' on
  // screen and 'Vendedor' typed but not submitted, page 2 is still page 2 of 'Gerente'. The list
  // already shown stays until a reply replaces it, also when the request fails.
  const loadEmployees = async (page: number, asked = filters) => {
    running.current?.abort()
    const asking = new AbortController()
    running.current = asking
    const { signal } = asking
    const fail = (error: string) => setFailed({ error, retry: () => void loadEmployees(page, asked) })
    setLoading(true)
    setFailed(undefined)
    try {
      const url = route('crm.apollo.organizations.employees', { apolloOrgId: organization.id })
      const reply = await apolloPost<Reply>(url, employeeQuery(asked, page), signal)
      // An aborted request leaves before setLoading(false): a newer one may be running by then,
      // and the older would switch off its loading sign or overwrite its results. The catch needs
      // the same check, since aborting can make the call reject.
      if (signal.aborted) return
      if (reply.success && reply.data) setFound({ data: reply.data, filters: asked, page })
      else fail(reply.error || 'Error')
    } catch (failure) {
      if (signal.aborted) return
      fail(messageOf(failure, 'Error de conexión'))
    }
    setLoading(false)
  }
  // Lets the effect call loadEmployees without listing it as a dependency, so the load runs on
  // mount and not at each change of a filter.
  const loadFirst = useEffectEvent(() => void loadEmployees(1))
  useEffect(() => {
    loadFirst()
    return () => running.current?.abort()
  }, [])

  const change = (changes: Partial<ApolloEmployeeFilters>) => setFilters(now => ({ ...now, ...changes }))
  const search = (event: FormEvent) => {
    event.preventDefault()
    void loadEmployees(1)
  }
  return (
    <section aria-label={`Empleados de ${organization.name}`} className="mt-4 border-border border-t pt-4">
      <form onSubmit={search} className="mb-3 flex flex-col gap-2.5">
        <div className="flex flex-wrap gap-2">
          <input
            aria-label="Cargos, separados por comas"
            placeholder="Cargos, separados por comas"
            value={filters.titles}
            onChange={event => change({ titles: event.target.value })}
            className="control flex-1 basis-44"
          />
          <input
            aria-label="Palabras clave"
            placeholder="Palabras clave"
            value={filters.keywords}
            onChange={event => change({ keywords: event.target.value })}
            className="control flex-1 basis-36"
          />
          <SubmitButton variant="outline" busy={loading} busyText="Buscando...">
            <Search /> Filtrar
          </SubmitButton>
        </div>
        <PillSelector
          options={filterOptions.seniorities}
          selected={filters.seniorities}
          onChange={seniorities => change({ seniorities })}
        />
        <PillSelector
          options={filterOptions.departments}
          selected={filters.departments}
          color="purple"
          onChange={departments => change({ departments })}
        />
      </form>
      <ResultsTop loading={loading} />
      {failed && (
        <Alert tone="error" className="mb-3">
          {failed.error}{' '}
          <Button size="small" variant="outline" onClick={failed.retry}>
            Reintentar
          </Button>
        </Alert>
      )}
      {!found && loading && <Loading size="sm" />}
      {found?.data.people.length === 0 && (
        <p className="py-4 text-center text-muted-foreground">No se encontraron empleados.</p>
      )}
      <ul className={clsx('flex flex-col gap-2.5 transition-opacity', loading && 'opacity-60')}>
        {found?.data.people.map(person => (
          <PersonResultCard
            key={person.id}
            person={person}
            filterOptions={filterOptions}
            onImport={one => actions.openImportPerson(one, organization.id, organization.name)}
            onReveal={actions.openReveal}
          />
        ))}
      </ul>
      {found && found.data.total > PER_PAGE && (
        <div className="mt-3">
          <Pages
            page={found.page}
            pages={Math.ceil(found.data.total / PER_PAGE)}
            onPage={page => loadEmployees(page, found.filters)}
          />
        </div>
      )}
      <ApolloConfirmDialog
        dialog={actions.confirmDialog}
        onClose={() => actions.closeDialog()}
        onConfirm={actions.executeAction}
      />
    </section>
  )
}
