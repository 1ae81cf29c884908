/**
 * Describes people, companies and pages of results as the search service sends them, with small
 * helpers that turn their fields into words for the screen. Most fields may be missing or null, so
 * the helpers accept gaps.
 */
type Text = string | null

/** A person as the search service knows them. */
export type ApolloPerson = {
  id: string
  name?: Text
  first_name?: Text
  last_name?: Text
  /** Shortened, until something about the person was revealed. */
  last_name_obfuscated?: Text
  title?: Text
  photo_url?: Text
  organization?: { name?: Text } | null
  organization_id?: Text
  city?: Text
  state?: Text
  country?: Text
  email?: Text
  /** There is one to reveal. */
  has_email?: boolean
  phone_number?: Text
  has_direct_phone?: boolean | string
  linkedin_url?: Text
  seniority?: Text
  departments?: string[] | null
}

export type ApolloOrganization = {
  id: string
  name: string
  logo_url?: Text
  primary_domain?: Text
  website_url?: Text
  linkedin_url?: Text
  phone?: Text
  industry?: Text
  estimated_num_employees?: number | null
  annual_revenue?: number | null
  founded_year?: number | null
  city?: Text
  state?: Text
  country?: Text
  funding_stage?: Text
  technologies?: string[] | null
  num_jobs?: number | null
}

type Paged = { page: number; per_page: number; total: number }
export type PeopleResults = Paged & { people: ApolloPerson[] }
export type OrganizationResults = Paged & { organizations: ApolloOrganization[] }

/**
 * Gaps leave no stray commas: Lima, null, Perú gives "Lima, Perú", and nothing at all gives an
 * empty text.
 */
export const placeOf = ({ city, state, country }: Pick<ApolloPerson, 'city' | 'state' | 'country'>) =>
  [city, state, country].filter(Boolean).join(', ')

/**
 * The service's field is a boolean or a text; a text other than 'Yes' counts as no.
 */
export const hasDirectPhone = ({ has_direct_phone }: Pick<ApolloPerson, 'has_direct_phone'>) =>
  has_direct_phone === true || has_direct_phone === 'Yes'

/** "$2.5M"; nothing and 0 are "-". */
export function formatRevenue(value: number | null | undefined): string {
  if (!value) return '-'
  const units = [
    [1_000_000_000, 'B'],
    [1_000_000, 'M'],
    [1_000, 'K'],
  ] as const
  // Largest first, since find stops at the first size that fits: 2,500,000 misses B, meets M and
  // becomes 2.5, while 950 meets none and shows as $950.
  const unit = units.find(([size]) => value >= size)
  return unit ? `$${(value / unit[0]).toFixed(1)}${unit[1]}` : `$${value}`
}
