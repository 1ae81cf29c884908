/*
 * Builds the organizations and people that the prospecting search works on, from a text table, two
 * lists of names and a list of roles. Nothing is random: ids, names, phones and emails follow from
 * positions in these lists, and only the dates of the jobs hang on `dayIn`. The first call to
 * `organizations` or `people` builds both and keeps them in `world`; later calls return the same
 * arrays. Moving or inserting a row therefore shifts the ids that bought data refers to.
 */
import type { ApolloOrganization, ApolloPerson } from '@/crm/prospecting/apollo'
import type { FilterOptions } from '@/crm/prospecting/filters'
import { dayIn } from '../../core/days'
import { fold } from '../../core/text'

/**
 * Keys are the codes that records carry, values the labels for the screen. The codes in `ROLES`
 * and the funding column of the table have to appear here; a department without a label would be
 * shown by its bare code.
 */
export const FILTER_OPTIONS: FilterOptions = {
  seniorities: {
    owner: 'Dueño',
    c_suite: 'Dirección general',
    director: 'Director',
    manager: 'Gerente o jefe',
    senior: 'Senior',
    entry: 'Inicial',
  },
  departments: {
    sales: 'Ventas',
    operations: 'Operaciones',
    finance: 'Finanzas',
    information_technology: 'Tecnología',
    human_resources: 'Personas',
    marketing: 'Marketing',
  },
  email_status: { verified: 'Verificado', unavailable: 'No disponible' },
  employee_ranges: {
    '1,10': '1-10',
    '11,50': '11-50',
    '51,200': '51-200',
    '201,500': '201-500',
    '501,10000': 'Más de 500',
  },
  funding_stages: { none: 'Sin inversionistas', seed: 'Semilla', series_a: 'Serie A', series_b: 'Serie B' },
}

export type KnownOrganization = ApolloOrganization & {
  primary_domain: string
  technologies: string[]
  jobs: { title: string; location: string; posted: string }[]
}
/** What the service knows of a person, whether it was paid for or not. */
export type KnownPerson = ApolloPerson & {
  first_name: string
  last_name: string
  title: string
  departments: string[]
  organization_id: string
  /**
   * Null means that the service has no such data, not that nobody paid for it yet: searches report
   * it as missing and a reveal is refused.
   */
  email: string | null
  phone_number: string | null
}

/** Name, domain, industry, city, region, employees, revenue in dollars, year, funding, technologies, jobs. */
const ORGANIZATIONS = `
  Viñedos Piedra Rosa | piedrarosa.test | Vinos | Santa Cruz | O'Higgins | 140 | 8200000 | 1978 | none | SAP, Shopify | Enólogo
  Clínica Dental Almendro | dentalalmendro.test | Salud | Talca | Maule | 28 | 940000 | 2009 | none | WordPress | Recepcionista, Dentista
  Transportes Río Puelo | riopuelo.test | Transporte | Puerto Montt | Los Lagos | 310 | 21500000 | 1994 | none | SAP, Geotab | Conductor, Jefe de Flota
  Hoteles Bahía Serena | bahiaserena.test | Turismo | La Serena | Coquimbo | 190 | 12300000 | 2001 | none | Opera, Salesforce | Recepcionista
  Panaderías La Espiga Austral | espigaaustral.test | Alimentos | Punta Arenas | Magallanes | 64 | 3100000 | 1986 | none | Excel |
  Nimbo Software | nimbo.test | Tecnología | Santiago | Metropolitana | 45 | 2700000 | 2018 | series_a | AWS, HubSpot, Slack | Desarrollador, Vendedor
  Energía Solar Atacama Norte | solaratacama.test | Energía | Antofagasta | Antofagasta | 520 | 64000000 | 2012 | series_b | SAP, Salesforce | Ingeniero Eléctrico
  Constructora Muro Firme | murofirme.test | Construcción | Concepción | Biobío | 870 | 98000000 | 1969 | none | Autodesk, SAP | Capataz, Prevencionista
  Farmacias Boldo | boldo.test | Comercio | Valparaíso | Valparaíso | 260 | 33000000 | 1998 | none | Shopify, Salesforce | Químico Farmacéutico
  Café Tostado Lento | tostadolento.test | Alimentos | Santiago | Metropolitana | 9 | 310000 | 2020 | seed | Shopify | Barista
  Colegio Arrayán | colegioarrayan.test | Educación | Temuco | La Araucanía | 96 | 2400000 | 1982 | none | Google Workspace | Profesor de Física
  Pesquera Golfo Azul | golfoazul.test | Pesca | Talcahuano | Biobío | 430 | 51000000 | 1974 | none | SAP |
  Hotel Mirador del Ancla | hotelmiradordelancla.test | Turismo | Viña del Mar | Valparaíso | 120 | 7600000 | 1991 | none | Opera | Garzón
  Librería Punto Aparte | libreriapuntoaparte.test | Comercio | Concepción | Biobío | 14 | 620000 | 2004 | none | WordPress |
  Hostal El Faro | hostalfaro.test | Turismo | Coquimbo | Coquimbo | 11 | 280000 | 2015 | none | WordPress |`

/**
 * Split at single spaces, so a double space would make an empty name. With 22 first names and 21
 * last names, taken in steps of 5 and 8, a full name comes back only after 462 numbers; the
 * highest one in use is far below that.
 */
const FIRST =
  'Antonia Benjamín Catalina Diego Elisa Fabián Gabriela Hernán Isidora Joaquín Karina Lautaro Macarena Nicolás Olivia Patricio Rocío Samuel Tamara Ulises Violeta Wladimir'
const LAST =
  'Aguayo Barrientos Carvajal Donoso Espinoza Figueroa Gallardo Henríquez Inostroza Jofré Leiva Montecinos Navarrete Ormeño Poblete Quiroz Riquelme Sandoval Troncoso Ulloa Villagra'
/**
 * The order counts: an organization takes the first three to eight of these, so the first three
 * exist everywhere and the last only in every sixth organization.
 */
const ROLES = [
  ['Gerente General', 'c_suite', 'operations'],
  ['Gerente de Compras', 'manager', 'operations'],
  ['Jefe de Informática', 'manager', 'information_technology'],
  ['Director Comercial', 'director', 'sales'],
  ['Encargada de Finanzas', 'senior', 'finance'],
  ['Analista de Marketing', 'entry', 'marketing'],
  ['Socio fundador', 'owner', 'operations'],
  ['Jefa de Personas', 'manager', 'human_resources'],
] as const

/**
 * A blank part turns into an empty list, which `flatMap` drops: '' gives no entries and 'SAP,
 * Shopify' gives two.
 */
const parts = (text = '') => text.split(',').flatMap(part => part.trim() || [])

export const organizations = (): KnownOrganization[] => built().organizations
export const people = (): KnownPerson[] => built().people

/**
 * Undefined until the first call. All callers share the arrays, so sorting or changing them in
 * place would change them for everybody.
 */
let world: { organizations: KnownOrganization[]; people: KnownPerson[] } | undefined

function built() {
  if (world) return world
  // The trim takes off the line break after the opening backtick, which would otherwise become a
  // first organization without a name.
  const organizations = ORGANIZATIONS.trim()
    .split('\n')
    .map((line, index): KnownOrganization => {
      // Columns are read by position, so each row needs them in this order. A row that ends in a
      // bar has an empty last column and so no jobs.
      const [
        name = '',
        domain = '',
        industry,
        city = '',
        state,
        employees,
        revenue,
        year,
        funding,
        tools,
        jobs,
      ] = line.split('|').map(part => part.trim())
      const titles = parts(jobs)
      // For index 1 the id is 'org_2', and its second job, at `place` 1, gets -7 - 20 - 1 = -28
      // days. Jobs of one organization thus lie 20 days apart.
      return {
        id: `org_${index + 1}`,
        name,
        primary_domain: domain,
        website_url: `https://${domain}`,
        phone: `+562${24_100_000 + index * 7_311}`,
        industry,
        city,
        state,
        country: 'Chile',
        estimated_num_employees: Number(employees),
        annual_revenue: Number(revenue),
        founded_year: Number(year),
        funding_stage: funding,
        technologies: parts(tools),
        num_jobs: titles.length,
        jobs: titles.map((title, place) => ({
          title,
          location: city,
          posted: dayIn(-7 - place * 20 - index),
        })),
      }
    })
  const firstNames = FIRST.split(' ')
  const lastNames = LAST.split(' ')
  const people = organizations.flatMap((organization, place) =>
    ROLES.slice(0, 3 + (place % 6)).map(([title, seniority, department], index): KnownPerson => {
      // Sets eight numbers aside for each organization, as many as there are roles, so ids can't
      // collide. The first organization uses three, 'per_1' to 'per_3', and the second starts at
      // 'per_9'. A ninth role would need a larger step here.
      const number = place * 8 + index
      // Number 9 gives 45 % 22 = 1, Benjamín, and 72 % 21 = 9, Jofré. The remainder stays inside
      // the list, which the `!` relies on.
      const first_name = firstNames[(number * 5) % firstNames.length]!
      const last_name = lastNames[(number * 8) % lastNames.length]!
      // Number 9 has no email, as 9 % 5 is 4, but has a phone, as 9 % 3 is 0. Number 19 has
      // neither, so both kinds of reveal are refused for it.
      return {
        id: `per_${number + 1}`,
        first_name,
        last_name,
        title,
        seniority,
        departments: [department],
        organization_id: organization.id,
        organization: { name: organization.name },
        city: organization.city,
        state: organization.state,
        country: 'Chile',
        email:
          number % 5 === 4 ? null : `${fold(first_name)}.${fold(last_name)}@${organization.primary_domain}`,
        phone_number: number % 3 === 0 ? `+569${61_200_000 + number * 9_173}` : null,
        linkedin_url: `https://www.linkedin.com/in/${fold(first_name)}-${fold(last_name)}-${number}`,
      }
    }),
  )
  world = { organizations, people }
  return world
}
