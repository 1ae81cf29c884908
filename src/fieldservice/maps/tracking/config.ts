/** Whom the company follows, and when: one for each role. */
export type GpsTrackingConfig = {
  id: number
  /**
   * Null when no role is set; fieldsOf turns that into '', the same empty choice that NEW_CONFIG
   * starts with.
   */
  role_id: number | null
  role?: { name: string } | null
  enabled: boolean
  interval_minutes: number
  work_hours_only: boolean
  work_start: string
  work_end: string
  /** Sunday is 0. */
  work_days?: number[] | null
  geofence_enabled: boolean
  geofence_lat: number
  geofence_lng: number
  geofence_radius_meters: number
}

/** Numbers stay as they are typed until they are sent. */
export type GpsFields = {
  role_id: string
  enabled: boolean
  interval_minutes: string
  work_hours_only: boolean
  work_start: string
  work_end: string
  /**
   * The day numbers of WEEK, in no particular order.
   */
  work_days: number[]
  geofence_enabled: boolean
  geofence_lat: string
  geofence_lng: string
  geofence_radius_meters: string
}

/**
 * The geofence has numbers although it is off, so switching it on shows filled inputs rather than
 * empty ones.
 */
export const NEW_CONFIG: GpsFields = {
  role_id: '',
  enabled: true,
  interval_minutes: '15',
  work_hours_only: false,
  work_start: '09:00',
  work_end: '18:00',
  work_days: [1, 2, 3, 4, 5],
  geofence_enabled: false,
  geofence_lat: '-33.4489',
  geofence_lng: '-70.6693',
  geofence_radius_meters: '500',
}

/**
 * Makes a stored setting editable. A null role becomes '' instead of the text "null", and missing
 * work days become [], because the dialog calls includes on them.
 */
export const fieldsOf = (config: GpsTrackingConfig): GpsFields => ({
  role_id: String(config.role_id ?? ''),
  enabled: config.enabled,
  interval_minutes: String(config.interval_minutes),
  work_hours_only: config.work_hours_only,
  work_start: config.work_start,
  work_end: config.work_end,
  work_days: config.work_days ?? [],
  geofence_enabled: config.geofence_enabled,
  geofence_lat: String(config.geofence_lat),
  geofence_lng: String(config.geofence_lng),
  geofence_radius_meters: String(config.geofence_radius_meters),
})

/**
 * The order is that of display, with Sunday last although its number is 0, so a day's number is
 * not its index.
 */
export const WEEK = [
  { day: 1, name: 'Lun' },
  { day: 2, name: 'Mar' },
  { day: 3, name: 'Mié' },
  { day: 4, name: 'Jue' },
  { day: 5, name: 'Vie' },
  { day: 6, name: 'Sáb' },
  { day: 0, name: 'Dom' },
]

/**
 * Joins the parts that apply. With 15 minutes, no fixed hours, work_days [5, 1] and no geofence it
 * gives "Intervalo: 15 min ó Lun, Vie": filtering WEEK puts the days in order.
 */
export function summaryOf(config: GpsTrackingConfig): string {
  const { interval_minutes, work_hours_only, work_start, work_end, work_days } = config
  // Null or missing days stay so and drop out of the summary, while an empty list joins to '' and
  // is then written as "Ningún día".
  const days = work_days && WEEK.filter(({ day }) => work_days.includes(day)).map(({ name }) => name)
  return [
    `Intervalo: ${interval_minutes} min`,
    work_hours_only && `${work_start} - ${work_end}`,
    days && (days.join(', ') || 'Ningún día'),
    config.geofence_enabled && `Geofence: ${config.geofence_radius_meters}m`,
  ]
    .filter(Boolean)
    .join(' ó ')
}
