/*
 * Stores the notifications that open pages send in, gives them back as a history page or as a
 * short list of missed ones, and lets a user mark them read or delete them. A new one passes
 * `keepNotification`, which drops it if the same was stored within the last seconds. The routes
 * that read, mark or delete start from `own`, so an id of somebody else's record has no effect. A
 * daily job trims what has piled up, by age and by number for each user.
 */
import type { StoredNotification } from '@/shell/notifications/storedNotification'
import { now } from '../core/clock'
import { daily } from '../core/due'
import { filtered, paginated, sentFilters } from '../core/lists'
import { collection } from '../core/records'
import { back, page } from '../core/replies'
import { del, get, post } from '../core/routes'
import type { StaffUser } from '../core/staff'
import { integer, list, max, optional, required, validate } from '../core/validation'

export const notifications = collection<StoredNotification>('notificaciones')

const own = (user: StaffUser) => notifications.where({ usuario_id: user.id })

/** Every open tab sends its copy of the same event. */
const SAME_WITHIN = 10_000

/**
 * Walks back from the newest record and stops at the first that is either too old or the same, so
 * it needs `all()` to list them in order of creation. With a twin stored 4 seconds ago it stops
 * there and says yes; if it meets a record of 10 seconds or more first, nothing before that can
 * count and the answer is no.
 */
function isKnown(copy: Omit<StoredNotification, 'id'>): boolean {
  const isOld = ({ created_at }: StoredNotification) => now() - Date.parse(created_at!) >= SAME_WITHIN
  const isSame = (one: StoredNotification) =>
    (['usuario_id', 'tipo', 'titulo', 'mensaje'] as const).every(field => one[field] === copy[field])
  const last = notifications.all().findLast(one => isOld(one) || isSame(one))
  return last !== undefined && !isOld(last)
}

export function keepNotification(notification: Omit<StoredNotification, 'id'>): void {
  if (!isKnown(notification)) notifications.create(notification)
}

const KEPT_FOR = 60 * 86_400_000
/** Of somebody who is away for weeks, nobody reads more. */
const MOST = 1000

daily('notificaciones.antiguas', '03:30', () => {
  const kept = new Map<number, number>()
  // Newest first, so that the count runs out on the oldest: a user's record number 1001 goes,
  // however young. `toReversed` makes a copy, which keeps the loop steady while records are
  // removed.
  for (const { id, usuario_id, created_at } of notifications.all().toReversed()) {
    const count = (kept.get(usuario_id) ?? 0) + 1
    kept.set(usuario_id, count)
    if (count > MOST || now() - Date.parse(created_at!) > KEPT_FOR) notifications.remove(id)
  }
})

const MOST_IN_BELL = 50

const asObject = (value: unknown): object => (typeof value === 'object' && value !== null ? value : {})

/** The user's own among the chosen ones. */
function chosen(user: StaffUser): StoredNotification[] {
  const { ids } = validate({ ids: [required, list], 'ids.*': [integer] })
  // Ids that arrive as text are turned into numbers first, or `includes` would never match them.
  return own(user).filter(({ id }) => ids.map(Number).includes(id))
}

export default [
  get('notificaciones.index', ({ user }) => {
    const mine = own(user)
    return page('shell/notifications/Historico', {
      notificaciones: () =>
        paginated(
          filtered(mine, {
            search: ['titulo', 'mensaje'],
            filters: ['tipo', 'leida'],
            sort: '-created_at',
          }),
        ),
      tipos: () => [...new Set(mine.map(({ tipo }) => tipo))].sort(),
      sinLeer: () => mine.filter(({ leida }) => !leida).length,
      filters: sentFilters(),
    })
  }),

  post('notificaciones.store', ({ user, input }) => {
    const copy = validate({
      tipo: [required, max(100)],
      titulo: [required, max(255)],
      mensaje: [optional, max(2000)],
      url_accion: [optional, max(2000)],
      icono: [optional, max(255)],
    })
    const notification = {
      ...copy,
      usuario_id: user.id,
      mensaje: copy.mensaje ?? '',
      datos: { ...asObject(input.datos) },
      url_accion: copy.url_accion ?? null,
      icono: copy.icono ?? null,
      leida: false,
    }
    keepNotification(notification)
    return { success: true }
  }),

  /** What came while no page of this user was open. Each browser asks from the last one on that it has. */
  get('notificaciones.perdidas', ({ user, query }) => {
    const isNews = ({ id, perdida, leida }: StoredNotification) =>
      perdida === true && !leida && id > Number(query.desde ?? 0)
    // Taken from the end of the list, so the latest 50 when more came.
    return { notificaciones: own(user).filter(isNews).slice(-MOST_IN_BELL) }
  }),

  post('notificaciones.leer', ({ user }) => {
    for (const { id } of chosen(user)) notifications.update(id, { leida: true })
    return back()
  }),

  post('notificaciones.leer-todas', ({ user }) => {
    for (const { id, leida } of own(user)) if (!leida) notifications.update(id, { leida: true })
    return back()
  }),

  del('notificaciones.eliminar', ({ user }) => {
    const gone = chosen(user)
    for (const { id } of gone) notifications.remove(id)
    return back().with({
      success: gone.length === 1 ? 'Notificación eliminada.' : `${gone.length} notificaciones eliminadas.`,
    })
  }),
]
