/**
 * Describes a site with its contacts, notes, opening hours and portal users, and turns stored data
 * into what a page shows. `weekOf` lays the stored hours over `DEFAULT_WEEKLY_HOURS` and gives a
 * full week even where nothing is stored. `siteAddress` joins the known parts of an address into
 * one line.
 */
type Text = string | null

export type ContactDatum = {
  id?: number
  tipo: string
  valor: string
  etiqueta?: Text
  es_principal?: boolean
}

/** Somebody to reach at a site. */
export type SiteContact = {
  id: number
  nombre_completo: string
  cargo?: Text
  es_principal: boolean
  activo?: boolean
  datos: ContactDatum[]
}

export type SiteNote = { id: number; nota: string; contacto_id?: number | null }

export type WeeklyHoursRow = {
  /** Monday is 1. */
  dia_semana: number
  hora_apertura?: Text
  hora_cierre?: Text
  cerrado: boolean
  notas?: Text
}

/** A site as its own page and the customers' portal receive it. */
export type Site = {
  id: number
  cliente_id?: number | null
  cliente?: { id: number; nombre: string } | null
  nombre: string
  documento?: Text
  codigo_referencia?: Text
  direccion?: Text
  numero_direccion?: Text
  comuna_id?: number | null
  comuna?: { nombre: string; region?: { nombre: string } | null } | null
  latitud?: number | string | null
  longitud?: number | string | null
  activo: boolean
  contactos: SiteContact[]
  contactos_activos?: SiteContact[]
  horarios: WeeklyHoursRow[]
}

export type WeekDay = {
  dia_semana: number
  nombre: string
  hora_apertura: string
  hora_cierre: string
  cerrado: boolean
  notas: string
}

/**
 * An empty `hours` gives empty times through the `??` fallbacks, as for Sunday; leaving it out
 * gives 09:00 to 18:00.
 */
const day = (dia_semana: number, nombre: string, hours = ['09:00', '18:00'], cerrado = false): WeekDay => ({
  dia_semana,
  nombre,
  hora_apertura: hours[0] ?? '',
  hora_cierre: hours[1] ?? '',
  cerrado,
  notas: '',
})

/** For the days of which nothing is known. Saturday's hours show once somebody opens it. */
export const DEFAULT_WEEKLY_HOURS: WeekDay[] = [
  day(1, 'Lunes'),
  day(2, 'Martes'),
  day(3, 'Miércoles'),
  day(4, 'Jueves'),
  day(5, 'Viernes'),
  day(6, 'Sábado', ['09:00', '14:00'], true),
  day(7, 'Domingo', [], true),
]

/**
 * The result has seven days from Monday to Sunday, whatever the order of the rows. A row whose
 * `dia_semana` is outside 1 to 7 is dropped, and of two rows for one day the first counts.
 */
export const weekOf = (rows: readonly WeeklyHoursRow[] | null | undefined): WeekDay[] =>
  DEFAULT_WEEKLY_HOURS.map(usual => {
    const row = rows?.find(({ dia_semana }) => dia_semana === usual.dia_semana)
    // This is the shared object from `DEFAULT_WEEKLY_HOURS`, not a copy: changing it in place
    // would change the default for every later caller.
    if (!row) return usual
    // A stored row replaces the usual hours even where its own are null, which become empty text.
    // The cut to five characters turns "09:00:00" into "09:00".
    return {
      ...usual,
      hora_apertura: (row.hora_apertura ?? '').slice(0, 5),
      hora_cierre: (row.hora_cierre ?? '').slice(0, 5),
      cerrado: row.cerrado,
      notas: row.notas ?? '',
    }
  })

/** "Irarrázaval 3470, Ñuñoa, Metropolitana, Chile"; nothing where nothing is known. */
export function siteAddress({ direccion, numero_direccion, comuna }: Partial<Site>): string | undefined {
  // A number without a street is left out, since it would say nothing by itself.
  const street = direccion && [direccion, numero_direccion].filter(Boolean).join(' ')
  const parts = [street, comuna?.nombre, comuna?.region?.nombre].filter(Boolean)
  // The country is added only after some other part: a commune "Ñuñoa" alone gives "Ñuñoa, Chile",
  // and an empty site gives undefined rather than "Chile".
  return parts.length > 0 ? [...parts, 'Chile'].join(', ') : undefined
}

/** Somebody of a site who signs in to the portal. */
export type FieldPortalUserRecord = {
  id: number
  nombre: string
  apellido?: Text
  cargo?: Text
  email: string
  telefono?: Text
  punto_servicio_id?: number | null
  rol_id?: number | null
  rol?: { nombre: string; color?: Text } | null
  punto_servicio?: { nombre: string } | null
  chat_habilitado?: boolean
  notificaciones_email?: boolean
  activo?: boolean
}

export type FieldPortalRole = { id: number; nombre: string; color?: Text; es_gerente: boolean }
