/*
 * Searches for organisations and lists them, each with its key facts, a button to import it and
 * another that unfolds its employees. useApolloSearch supplies filters, results and loading state,
 * and SearchPage draws the filters and everything round the list, so what is left here is the list
 * itself. Importing goes through useApolloActions, whose confirm dialog stands below the list and
 * runs the action once it is confirmed.
 */
import { Building2, MapPin, Users } from 'lucide-react'
import { useState } from 'react'
import { ApolloConfirmDialog } from '@/crm/prospecting/ApolloConfirmDialog'
import {
  type ApolloOrganization,
  formatRevenue,
  type OrganizationResults,
  placeOf,
} from '@/crm/prospecting/apollo'
import { ORGANIZATION_SECTIONS } from '@/crm/prospecting/FilterPanel'
import {
  type ApolloOrganizationFilters,
  type FilterOptions,
  ORGANIZATION_FILTERS,
} from '@/crm/prospecting/filters'
import { OrganizationEmployeesPanel } from '@/crm/prospecting/OrganizationEmployeesPanel'
import { SearchPage } from '@/crm/prospecting/SearchPage'
import { useApolloActions } from '@/crm/prospecting/useApolloActions'
import { useApolloSearch } from '@/crm/prospecting/useApolloSearch'
import { counted } from '@/lib/format'
import { useNeverWaits } from '@/offline/queue/mayWait'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { OutsideLink } from '@/ui/OutsideLink'

type SearchOrganizationsProps = { filterOptions: FilterOptions; creditos: number }

export default function SearchOrganizations({ filterOptions, creditos }: SearchOrganizationsProps) {
  useNeverWaits()
  // The id of the one organisation whose employees are shown, or undefined. Opening a second
  // closes the first, which unmounts its panel and aborts a request still running there; opening
  // the first again loads its employees anew.
  const [opened, setOpened] = useState<string>()
  const search = useApolloSearch<ApolloOrganizationFilters, OrganizationResults>({
    defaultFilters: ORGANIZATION_FILTERS,
    filtersCacheKey: 'apollo_org_filters_v3',
    resultsCacheKey: 'apollo_org_results_v3',
    searchRoute: 'crm.apollo.search.organizations',
  })
  // Nothing to update here after a reveal, as this page itself offers only imports. People are
  // revealed inside OrganizationEmployeesPanel, which has its own useApolloActions and dialog and
  // merges the data into its own list.
  const actions = useApolloActions({ onRevealed: () => undefined })
  return (
    <SearchPage
      tab="empresas"
      title="Buscar Empresas"
      credits={creditos}
      search={search}
      found={search.results}
      sections={ORGANIZATION_SECTIONS}
      options={filterOptions}
    >
      <ul className="flex flex-col gap-3">
        {search.results?.organizations.map(organization => {
          const isOpen = opened === organization.id
          return (
            <li key={organization.id} className="card p-4">
              <Facts
                organization={organization}
                funding={filterOptions.funding_stages[organization.funding_stage ?? '']}
              />
              <div className="mt-3 flex flex-wrap gap-2">
                <Button variant="outline" onClick={() => actions.openImportOrg(organization)}>
                  <Building2 /> Importar al CRM
                </Button>
                <Button
                  variant="ghost"
                  aria-expanded={isOpen}
                  onClick={() => setOpened(isOpen ? undefined : organization.id)}
                >
                  <Users /> {isOpen ? 'Ocultar empleados' : 'Ver empleados'}
                </Button>
              </div>
              {isOpen && (
                <OrganizationEmployeesPanel
                  key={organization.id}
                  organization={organization}
                  filterOptions={filterOptions}
                />
              )}
            </li>
          )
        })}
      </ul>
      <ApolloConfirmDialog
        dialog={actions.confirmDialog}
        onClose={() => actions.closeDialog()}
        onConfirm={actions.executeAction}
      />
    </SearchPage>
  )
}

/**
 * Draws what is known about an organisation and mostly leaves out the rest. The funding label was
 * already looked up from the stage's code; a stage without a label arrives as undefined and gets
 * no badge.
 */
function Facts({ organization, funding }: { organization: ApolloOrganization; funding?: string }) {
  const { name, industry, estimated_num_employees, annual_revenue, founded_year, technologies } = organization
  const place = placeOf(organization)
  // Missing values and zeros are falsy and get filtered out before the join, so no stray
  // separators appear. The revenue entry is always a non-empty string and therefore stays,
  // whatever formatRevenue gives. With industry 'Turismo', founded_year 1998, num_jobs 3 and no
  // employee number, the line holds 'Turismo', the revenue, 'Desde 1998' and '3 ofertas de
  // empleo'; num_jobs 1 would give 'Una oferta de empleo'.
  const figures = [
    industry,
    estimated_num_employees && counted(estimated_num_employees, 'empleado'),
    `Ingresos: ${formatRevenue(annual_revenue)}`,
    founded_year && `Desde ${founded_year}`,
    organization.num_jobs &&
      (organization.num_jobs === 1 ? 'Una oferta de empleo' : `${organization.num_jobs} ofertas de empleo`),
  ]
  return (
    <div className="wrap-anywhere min-w-0">
      <div className="flex flex-wrap items-baseline gap-x-3">
        <h3 className="font-semibold text-base">{name}</h3>
        <OutsideLink address={organization.website_url}>{organization.primary_domain}</OutsideLink>
      </div>
      <p className="text-muted-foreground">{figures.filter(Boolean).join(' · ')}</p>
      {place && (
        <p className="mt-1 inline-flex items-center gap-1 text-xs">
          <MapPin className="size-3.5" aria-hidden /> {place}
        </p>
      )}
      <div className="mt-2 flex flex-wrap gap-1.5 empty:hidden">
        {funding && (
          <Badge icon={null} tone="success">
            {funding}
          </Badge>
        )}
        {technologies?.map(technology => (
          <Badge key={technology} icon={null}>
            {technology}
          </Badge>
        ))}
      </div>
    </div>
  )
}
