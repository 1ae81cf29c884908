/*
 * Answers the prospecting screens: it searches the people and organizations of `world.ts` and
 * reveals one piece of contact data against a credit. A search asks `apollo`, matches against the
 * filters that were sent and cuts one page out of the result. `revealed` ties searching and buying
 * together: `reveal` writes there what was bought, and `shown` reads it, so a person once paid for
 * appears with the full last name in later searches.
 */
import type { ApolloPerson } from '@/crm/prospecting/apollo'
import { ORGANIZATION_FILTERS, PEOPLE_FILTERS } from '@/crm/prospecting/filters'
import type { Fields } from '../../core/fields'
import { collection } from '../../core/records'
import { notFound, refused } from '../../core/refusals'
import { page } from '../../core/replies'
import { get, post } from '../../core/routes'
import { flag, max, required, validate } from '../../core/validation'
import { MAY } from '../permissions'
import { apollo, buy, credits } from './account'
import { fitsOrganization, fitsPerson } from './matching'
import { FILTER_OPTIONS, type KnownPerson, organizations, people } from './world'

type Revealed = { id: number; apollo_id: string; email?: string; phone_number?: string }
/** Bought once, known to the whole company from then on. */
export const revealed = collection<Revealed>('crm_apollo_revelados')

/** A person as the service shows them before anybody pays for more. */
function shown({ email, phone_number, last_name, ...person }: KnownPerson): ApolloPerson {
  // The row exists as soon as either field was bought, so a person bought only for the phone shows
  // the full last name and an undefined email. Without a row, 'Donoso' goes out as 'Do***o'.
  // `has_email` and `has_direct_phone` tell what can be bought without giving the value.
  const known = revealed.first({ apollo_id: person.id })
  return {
    ...person,
    ...(known
      ? { last_name, email: known.email, phone_number: known.phone_number }
      : { last_name_obfuscated: `${last_name.slice(0, 2)}***${last_name.at(-1)}` }),
    departments: person.departments.map(code => FILTER_OPTIONS.departments[code] ?? code),
    has_email: email !== null,
    has_direct_phone: phone_number === null ? 'No' : 'Yes',
  }
}

/** The filters that the search knows, as the types that it knows them in; whatever else was sent says nothing. */
function sentFilters<Filters extends object>(input: Fields, known: Filters): Partial<Filters> {
  // Goes through the known keys, so an unknown one never reaches the matching. The value in
  // `known` serves only as a sample of the type: of a list, the first 100 strings are kept;
  // otherwise `typeof` must agree, so a number sent for a text filter is left out.
  const sound = Object.entries(known).flatMap(([key, usual]) => {
    const sent = input[key]
    if (Array.isArray(usual))
      return Array.isArray(sent) ? [[key, sent.filter(one => typeof one === 'string').slice(0, 100)]] : []
    return typeof sent === typeof usual ? [[key, sent]] : []
  })
  return Object.fromEntries(sound)
}

function paged<Row>(rows: Row[], input: Fields) {
  // NaN and 0 both fall to 25 before the limits apply: 'abc' gives 25, -5 gives 1 and 500 gives
  // 100.
  const per_page = Math.min(100, Math.max(1, Math.trunc(Number(input.per_page)) || 25))
  const number = Math.max(1, Math.trunc(Number(input.page)) || 1)
  // Page 3 of 25 starts at row 50. A page past the end has no rows but still the full total.
  const start = (number - 1) * per_page
  return { rows: rows.slice(start, start + per_page), page: number, per_page, total: rows.length }
}

async function findPeople(input: Fields, isAsked: (person: KnownPerson) => boolean) {
  await apollo.ask(input)
  const { rows, ...place } = paged(people().filter(isAsked), input)
  return { success: true, data: { people: rows.map(shown), ...place } }
}

const screen = (name: string) => () =>
  page(name, { filterOptions: FILTER_OPTIONS, creditos: () => credits() })

async function reveal() {
  const { apollo_id, reveal_phone } = validate({
    apollo_id: [required, max(100)],
    reveal_email: [flag],
    reveal_phone: [flag],
  })
  const person = people().find(({ id }) => id === apollo_id)
  if (!person) throw notFound('Apollo ya no conoce a esta persona.')
  const field = reveal_phone ? 'phone_number' : 'email'
  // A function and not a value, because the answer can change during the await below. Each field
  // counts alone: a known email doesn't make the phone known.
  const isKnown = () => revealed.first({ apollo_id })?.[field] !== undefined
  if (!isKnown()) {
    // What is already known needs neither a credit nor a request, so it can be read at a balance
    // of 0.
    if (credits() < 1) throw refused('No quedan créditos de Apollo.')
    await apollo.ask({ apollo_id, field })
  }
  const value = person[field]
  // Refused before `buy` is reached, so data that doesn't exist leads to no purchase.
  if (value === null) throw refused('Apollo no tiene este dato.')
  // A colleague may have bought it meanwhile.
  if (!isKnown())
    buy(1, () => {
      // Keeps one row per person: a phone bought after the email joins the row that the email
      // made, as `shown` reads only the first one found.
      const known = revealed.first({ apollo_id })
      if (known) revealed.update(known.id, { [field]: value })
      else revealed.create({ apollo_id, [field]: value })
    })
  return { success: true, data: { [field]: value } }
}

export default [
  get('crm.apollo.search.index', { permission: MAY.search }, screen('crm/prospecting/SearchPeople')),
  get(
    'crm.apollo.search.empresas',
    { permission: MAY.search },
    screen('crm/prospecting/SearchOrganizations'),
  ),

  post('crm.apollo.search.people', { permission: MAY.search }, ({ input }) => {
    const asked = sentFilters(input, PEOPLE_FILTERS)
    return findPeople(input, person => fitsPerson(person, asked))
  }),

  post('crm.apollo.search.organizations', { permission: MAY.search }, async ({ input }) => {
    await apollo.ask(input)
    const asked = sentFilters(input, ORGANIZATION_FILTERS)
    const found = organizations().filter(one => fitsOrganization(one, asked))
    const { rows, ...place } = paged(found, input)
    return { success: true, data: { organizations: rows.map(({ jobs: _, ...one }) => one), ...place } }
  }),

  post(
    'crm.apollo.organizations.employees',
    { path: '/crm/apollo/organizations/{apolloOrgId}/employees', permission: MAY.search },
    ({ input, params }) => {
      const asked = sentFilters(input, PEOPLE_FILTERS)
      // The organization comes from the path, so the filters sent can only narrow the list of its
      // employees.
      return findPeople(
        input,
        person => person.organization_id === params.apolloOrgId && fitsPerson(person, asked),
      )
    },
  ),

  post('crm.apollo.reveal.person', { permission: MAY.search }, reveal),
]
