/*
 * Decides whether a person or an organisation of the service fits the filters of a search. Small
 * builders make a test out of a record's values, and `isAny` and `isNone` run it over the wanted
 * or unwanted entries. The conditions on the organisation are shared: `fitsPerson` looks up the
 * employer and passes it to `fitsCompany`, as `fitsOrganization` does with its own record. A
 * filter that is absent lets the record through.
 */
import type { ApolloOrganizationFilters, ApolloPeopleFilters } from '@/crm/prospecting/filters'
import { fold } from '../../core/text'
import { type KnownOrganization, type KnownPerson, organizations } from './world'

type Test = (wanted: string) => boolean

/**
 * An empty list asks for nothing and passes, here as in `isNone`.
 */
const isAny = (wanted: string[] | undefined, test: Test) => !wanted?.length || wanted.some(test)
const isNone = (unwanted: string[] | undefined, test: Test) => !unwanted?.some(test)
/**
 * One text that contains the wanted words in a row is enough.
 */
const holds =
  (...texts: unknown[]): Test =>
  wanted =>
    texts.some(text => fold(text).includes(fold(wanted).trim()))
const is =
  (code: unknown): Test =>
  wanted =>
    wanted === code

/** An empty or senseless limit limits nothing. */
function isWithin(value: number | string, least?: string, most?: string): boolean {
  // Numbers must be compared as numbers, since as text '10' comes before '9'. A limit such as
  // 'mucho' becomes NaN, and both comparisons with NaN are false, so it excludes nothing.
  const asLimit = (text?: string) => (typeof value === 'number' ? Number(text) : text)
  return !(text(least) && value < asLimit(least)!) && !(text(most) && value > asLimit(most)!)
}
const text = (limit?: string) => Boolean(limit?.trim())

/**
 * Each word has to occur, but they may be spread over different texts.
 */
const hasWords = (keywords: string | undefined, ...texts: unknown[]) =>
  fold(keywords)
    .split(/\s+/)
    .every(word => !word || holds(...texts)(word))

type OfCompany = Partial<
  Pick<ApolloPeopleFilters, keyof ApolloPeopleFilters & keyof ApolloOrganizationFilters>
>

/** What both searches ask about the organisation. */
function fitsCompany(one: KnownOrganization, asked: OfCompany): boolean {
  const size = one.estimated_num_employees ?? 0
  // Both ends belong to the range: '11,50' takes 11 and 50. An unknown size counts as 0.
  const inRange: Test = range => {
    const [least, most] = range.split(',').map(Number)
    return size >= least! && size <= most!
  }
  const uses: Test = tool => one.technologies.some(own => holds(own)(tool))
  // One and the same job has to meet title, place and date. The limits on the number of jobs count
  // these, not all that the organisation has.
  const jobs = one.jobs.filter(
    job =>
      isAny(asked.job_titles, holds(job.title)) &&
      isAny(asked.job_locations, holds(job.location)) &&
      isWithin(job.posted, asked.job_posted_at_min, asked.job_posted_at_max),
  )
  // Without this an organisation with no fitting job would pass, because no jobs at all also
  // satisfy an absent limit.
  const asksForJobs =
    asked.job_titles?.length ||
    asked.job_locations?.length ||
    text(asked.job_posted_at_min) ||
    text(asked.job_posted_at_max)
  return (
    isAny(asked.employee_ranges, inRange) &&
    isNone(asked.not_employee_ranges, inRange) &&
    isAny(asked.industries, holds(one.industry)) &&
    isNone(asked.not_industries, holds(one.industry)) &&
    isWithin(one.annual_revenue ?? 0, asked.revenue_range_min, asked.revenue_range_max) &&
    isAny(asked.technologies_any, uses) &&
    (asked.technologies_all ?? []).every(uses) &&
    isNone(asked.technologies_not, uses) &&
    (!asksForJobs || jobs.length > 0) &&
    isWithin(jobs.length, asked.num_jobs_min, asked.num_jobs_max)
  )
}

export const fitsOrganization = (
  one: KnownOrganization,
  asked: Partial<ApolloOrganizationFilters>,
): boolean =>
  hasWords(asked.name, one.name) &&
  hasWords(asked.keywords, one.name, one.industry, one.city, ...one.technologies) &&
  isAny(asked.domains, holds(one.primary_domain)) &&
  isAny(asked.locations, holds(one.city, one.state, one.country)) &&
  isAny(asked.funding_stages, is(one.funding_stage)) &&
  isWithin(one.founded_year ?? 0, asked.founded_year_min, asked.founded_year_max) &&
  fitsCompany(one, asked)

export function fitsPerson(person: KnownPerson, asked: Partial<ApolloPeopleFilters>): boolean {
  // Relies on each person's organisation being in the list; the lines below read its fields
  // without a check.
  const company = organizations().find(({ id }) => id === person.organization_id)!
  // Unless similar titles are turned off, one word in common will do. Words of up to three letters
  // are ignored and longer ones lose their last letter: 'Jefe de Ventas' looks for 'jef' or
  // 'venta'.
  const hasTitle: Test = title =>
    asked.include_similar_titles === false
      ? fold(person.title) === fold(title).trim()
      : fold(title)
          .split(/\s+/)
          .some(word => word.length > 3 && holds(person.title)(word.slice(0, -1)))
  const lives = holds(person.city, person.state, person.country)
  const stands = holds(company.city, company.state, company.country)
  const worksIn: Test = department => person.departments.includes(department)
  return (
    hasWords(
      asked.keywords,
      person.first_name,
      person.last_name,
      person.title,
      company.name,
      company.industry,
    ) &&
    isAny(asked.titles, hasTitle) &&
    isNone(asked.not_titles, holds(person.title)) &&
    isAny(asked.seniorities, is(person.seniority)) &&
    isNone(asked.not_seniorities, is(person.seniority)) &&
    isAny(asked.departments, worksIn) &&
    isNone(asked.not_departments, worksIn) &&
    isAny(asked.locations, lives) &&
    isNone(asked.not_locations, lives) &&
    isAny(asked.email_status, is(person.email ? 'verified' : 'unavailable')) &&
    hasWords(asked.organization_name, company.name) &&
    isAny(asked.organization_domains, holds(company.primary_domain)) &&
    isAny(asked.organization_locations, stands) &&
    isNone(asked.not_organization_locations, stands) &&
    fitsCompany(company, asked)
  )
}
