/*
 * Shows the search for people and lets each result be imported or revealed. useApolloSearch holds
 * the filters and results, and SearchPage is handed the whole of it, with the cards as its
 * content. A card's button merely opens a confirmation in useApolloActions; the dialog's confirm
 * runs the action, and a revealed value flows back into the results through onRevealed.
 */
import { ApolloConfirmDialog } from '@/crm/prospecting/ApolloConfirmDialog'
import type { PeopleResults } from '@/crm/prospecting/apollo'
import { PEOPLE_SECTIONS } from '@/crm/prospecting/FilterPanel'
import { type ApolloPeopleFilters, type FilterOptions, PEOPLE_FILTERS } from '@/crm/prospecting/filters'
import { PersonResultCard } from '@/crm/prospecting/PersonResultCard'
import { SearchPage } from '@/crm/prospecting/SearchPage'
import { useApolloActions } from '@/crm/prospecting/useApolloActions'
import { useApolloSearch } from '@/crm/prospecting/useApolloSearch'
import { useNeverWaits } from '@/offline/queue/mayWait'

type SearchPeopleProps = { filterOptions: FilterOptions; creditos: number }

export default function SearchPeople({ filterOptions, creditos }: SearchPeopleProps) {
  useNeverWaits()
  // Entries under both keys are read back without a check of their shape, so a change to the
  // filters or results calls for a new key.
  const search = useApolloSearch<ApolloPeopleFilters, PeopleResults>({
    defaultFilters: PEOPLE_FILTERS,
    filtersCacheKey: 'apollo_people_filters_v3',
    resultsCacheKey: 'apollo_people_results_v3',
    searchRoute: 'crm.apollo.search.people',
  })
  const actions = useApolloActions({
    // Only the person with this id gets the new values, such as { email } after a reveal. The
    // changed results are cached again, so the value is still there on a return to the page within
    // the cache's time.
    onRevealed: (id, known) =>
      search.changeResults(results => ({
        ...results,
        people: results.people.map(person => (person.id === id ? { ...person, ...known } : person)),
      })),
  })
  return (
    <SearchPage
      tab="personas"
      title="Buscar Personas"
      credits={creditos}
      search={search}
      found={search.results}
      sections={PEOPLE_SECTIONS}
      options={filterOptions}
    >
      <ul className="flex flex-col gap-3">
        {search.results?.people.map(person => (
          <PersonResultCard
            key={person.id}
            person={person}
            filterOptions={filterOptions}
            onImport={one => actions.openImportPerson(one)}
            onReveal={actions.openReveal}
          />
        ))}
      </ul>
      <ApolloConfirmDialog
        dialog={actions.confirmDialog}
        onClose={() => actions.closeDialog()}
        onConfirm={actions.executeAction}
      />
    </SearchPage>
  )
}
