/**
 * Defines the filters of the searches for people, companies and employees, their blank starting
 * values, and a count of how many are in use. A choice of several is a list and a typed value is a
 * text, so [] and '' both mean that a filter is not set. The people and company types share their
 * common keys through SharedFilters, and their defaults share jobs and technologies in the same
 * way. A key added to a type has to be added to its defaults too, or the code won't compile.
 */
type Lists<Key extends string> = Record<Key, string[]>
type Texts<Key extends string> = Record<Key, string>

/**
 * The bounds are texts as well, so that '' can stand for no bound.
 */
type JobFilters = Lists<'job_titles' | 'job_locations'> &
  Texts<'num_jobs_min' | 'num_jobs_max' | 'job_posted_at_min' | 'job_posted_at_max'>
type SharedFilters = JobFilters &
  Lists<
    | 'locations'
    | 'employee_ranges'
    | 'not_employee_ranges'
    | 'industries'
    | 'not_industries'
    | 'technologies_any'
    | 'technologies_all'
    | 'technologies_not'
  > &
  Texts<'keywords' | 'revenue_range_min' | 'revenue_range_max'>

/** A key that begins with `not_` leaves out what its twin lets in. */
export type ApolloPeopleFilters = SharedFilters &
  Lists<
    | 'titles'
    | 'not_titles'
    | 'seniorities'
    | 'not_seniorities'
    | 'departments'
    | 'not_departments'
    | 'not_locations'
    | 'email_status'
    | 'organization_domains'
    | 'organization_locations'
    | 'not_organization_locations'
  > &
  Texts<'organization_name'> & { include_similar_titles: boolean }

export type ApolloOrganizationFilters = SharedFilters &
  Lists<'domains' | 'funding_stages'> &
  Texts<'name' | 'founded_year_min' | 'founded_year_max'>

export type ApolloEmployeeFilters = {
  /** Several, with commas between. */
  titles: string
  seniorities: string[]
  departments: string[]
  keywords: string
}

/**
 * Spread into both the people and the company defaults, which copies references to these lists:
 * change a filter by putting a new list in its place, since a push would show in both.
 */
const jobs = {
  job_titles: [],
  job_locations: [],
  num_jobs_min: '',
  num_jobs_max: '',
  job_posted_at_min: '',
  job_posted_at_max: '',
}
const technologies = { technologies_any: [], technologies_all: [], technologies_not: [] }

export const PEOPLE_FILTERS: ApolloPeopleFilters = {
  keywords: '',
  titles: [],
  include_similar_titles: true,
  seniorities: [],
  departments: [],
  locations: [],
  email_status: [],
  not_titles: [],
  not_seniorities: [],
  not_departments: [],
  not_locations: [],
  organization_name: '',
  organization_domains: [],
  organization_locations: [],
  not_organization_locations: [],
  employee_ranges: [],
  not_employee_ranges: [],
  industries: [],
  not_industries: [],
  revenue_range_min: '',
  revenue_range_max: '',
  ...technologies,
  ...jobs,
}

export const ORGANIZATION_FILTERS: ApolloOrganizationFilters = {
  name: '',
  keywords: '',
  domains: [],
  locations: [],
  employee_ranges: [],
  not_employee_ranges: [],
  industries: [],
  not_industries: [],
  funding_stages: [],
  founded_year_min: '',
  founded_year_max: '',
  revenue_range_min: '',
  revenue_range_max: '',
  ...technologies,
  ...jobs,
}

export const EMPLOYEE_FILTERS: ApolloEmployeeFilters = {
  titles: '',
  seniorities: [],
  departments: [],
  keywords: '',
}

/** Lists with an entry and texts that say something; switches don't narrow. */
export function activeCount(filters: object, keys = Object.keys(filters)): number {
  const values = filters as Record<string, unknown>
  // For { keywords: ' ', titles: ['Socio'], include_similar_titles: true } the count is 1, as
  // blanks and booleans don't count. Passing keys limits it to a part of the filters, and a key
  // that is absent counts as not set.
  return keys.filter(key => {
    const value = values[key]
    return Array.isArray(value) ? value.length > 0 : typeof value === 'string' && value.trim() !== ''
  }).length
}

/** The words of the coded filters, by their codes. */
export type FilterOptions = Record<
  'seniorities' | 'departments' | 'email_status' | 'employee_ranges' | 'funding_stages',
  Record<string, string>
>
