/*
 * Decides whether a signed-in user is to be tracked at this moment, and serves the page and the
 * actions with which a company sets that up. Tracking needs the company's switch to be on and an
 * enabled configuration, for one of the user's roles, whose days and hours cover the present local
 * time. The answer is shared as `gpsTracking` and is false for a visitor who hasn't signed in. The
 * routes write the same two collections that the answer reads, after checking that the address
 * names the visitor's company.
 */
import type { GpsTrackingConfig } from '@/fieldservice/maps/tracking/config'
import { now } from '../../core/clock'
import { localTime } from '../../core/days'
import { collection } from '../../core/records'
import { back, page } from '../../core/replies'
import { del, get, post, put } from '../../core/routes'
import { shared } from '../../core/sharedProps'
import { companies, roles, type StaffUser } from '../../core/staff'
import {
  flag,
  idOf,
  list,
  matches,
  max,
  min,
  number,
  optional,
  required,
  unique,
  validate,
  wantedState,
} from '../../core/validation'
import { ownCompany } from '../ownCompany'
import { MAY } from '../permissions'

/**
 * The role stays out of the stored record: the page looks its name up by `role_id`. Validation
 * lets a role have one configuration at most.
 */
export const gpsConfigs = collection<Omit<GpsTrackingConfig, 'role'>>('fs_gps_config')
/** One for each company that has ever switched. */
export const gpsCompanies = collection<{ id: number; enabled: boolean }>('fs_gps_empresas')

const PATH = '/fieldservice/{empresa}/gps/config'

/**
 * A company without a row has never switched, and counts as off.
 */
const isCompanyOn = (company: number) => gpsCompanies.of(company).first({})?.enabled ?? false

function isTracked(user: StaffUser): boolean {
  const company = user.id_empresa_pertenece
  if (!isCompanyOn(company)) return false
  // A user holds names of roles while a configuration holds an id, so the names are turned into
  // role records of the same company first. One matching configuration is enough.
  const own = roles.of(company).where(({ name }) => user.roles.includes(name))
  return gpsConfigs
    .of(company)
    .all()
    .some(config => config.enabled && own.some(({ id }) => id === config.role_id) && isAtWork(config))
}

function isAtWork(
  config: Pick<GpsTrackingConfig, 'work_days' | 'work_hours_only' | 'work_start' | 'work_end'>,
) {
  const { work_days, work_hours_only, work_start, work_end } = config
  const local = localTime(now())
  // The local date is read as midnight UTC and asked for its UTC weekday, so the server's own time
  // zone can't move it to a neighbouring day. Sunday is 0.
  const day = new Date(`${local.slice(0, 10)}T00:00:00Z`).getUTCDay()
  // A missing list lets every day through; an empty one lets none through.
  if (work_days && !work_days.includes(day)) return false
  if (!work_hours_only) return true
  const time = local.slice(11, 16)
  // Times as HH:MM sort as text. From 22:00 to 06:00, 23:30 has begun and 05:00 isn't over, so
  // both count, while 12:00 fails both tests. The end itself is outside, and equal times leave no
  // moment inside.
  const [hasBegun, isOver] = [time >= work_start, time >= work_end]
  // Night shifts end the next day.
  return work_start <= work_end ? hasBegun && !isOver : hasBegun || !isOver
}

/**
 * Two digits for the hour are a must, since isAtWork compares text: "9:00" would sort after
 * "10:00".
 */
const TIME = matches(/^([01]\d|2[0-3]):[0-5]\d$/)

const sentConfig = (record?: { id: number }) => {
  const { work_days, ...config } = validate(
    {
      role_id: [required, idOf(roles), unique(gpsConfigs, 'role_id')],
      enabled: [required, flag],
      interval_minutes: [required, number, min(1), max(1440)],
      work_hours_only: [required, flag],
      work_start: [required, TIME],
      work_end: [required, TIME],
      work_days: [optional, list],
      geofence_enabled: [required, flag],
      geofence_lat: [required, number, min(-90), max(90)],
      geofence_lng: [required, number, min(-180), max(180)],
      geofence_radius_meters: [required, number, min(1), max(1_000_000)],
    },
    {
      record,
      labels: {
        role_id: 'rol',
        interval_minutes: 'intervalo',
        work_start: 'desde',
        work_end: 'hasta',
        geofence_lat: 'latitud',
        geofence_lng: 'longitud',
        geofence_radius_meters: 'radio',
      },
    },
  )
  // Days become numbers because `includes` in isAtWork is strict and "3" would never equal 3. What
  // isn't a number becomes NaN, fails both comparisons and is dropped.
  return { ...config, work_days: (work_days ?? []).map(Number).filter(day => day >= 0 && day <= 6) }
}

export default [
  shared('gpsTracking', user => user !== null && isTracked(user)),

  get(
    'fieldservice.gps.configuracion',
    { path: '/fieldservice/{empresa}/gps/configuracion', permission: MAY.configureTracking },
    visit => {
      ownCompany(visit)
      const company = visit.user.id_empresa_pertenece
      return page('fieldservice/maps/GpsConfigIndex', {
        empresa: { nombre_empresa: companies.find(company)?.nombre_empresa },
        gpsEmpresa: isCompanyOn(company),
        configuraciones: gpsConfigs.all().map(config => {
          // A configuration may outlive its role; the page then gets null instead of a name.
          const role = roles.find(config.role_id)
          return { ...config, role: role ? { name: role.name } : null }
        }),
        roles: roles.all().map(({ id, name }) => ({ id, name })),
      })
    },
  ),
  post('fieldservice.gps.config.store', { path: PATH, permission: MAY.configureTracking }, visit => {
    ownCompany(visit)
    gpsConfigs.create(sentConfig())
    return back().with({ success: 'Configuración GPS creada.' })
  }),
  put(
    'fieldservice.gps.config.update',
    { path: `${PATH}/{config}`, permission: MAY.configureTracking },
    visit => {
      ownCompany(visit)
      const config = gpsConfigs.findOrFail(visit.params.config)
      gpsConfigs.update(config.id, sentConfig(config))
      return back()
    },
  ),
  del(
    'fieldservice.gps.config.destroy',
    { path: `${PATH}/{config}`, permission: MAY.configureTracking },
    visit => {
      ownCompany(visit)
      gpsConfigs.remove(gpsConfigs.findOrFail(visit.params.config).id)
      return back()
    },
  ),

  post(
    'fieldservice.gps.toggle-empresa',
    { path: '/fieldservice/{empresa}/gps/empresa', permission: MAY.configureTracking },
    visit => {
      ownCompany(visit)
      // The first switch creates the company's row and later ones update it, so there stays one
      // for each company.
      const known = gpsCompanies.first({})
      const enabled = wantedState('enabled', known?.enabled ?? false)
      if (known) gpsCompanies.update(known.id, { enabled })
      else gpsCompanies.create({ enabled })
      const message = `GPS tracking ${enabled ? 'habilitado' : 'deshabilitado'} para la empresa`
      return { success: true, enabled, message }
    },
  ),
]
