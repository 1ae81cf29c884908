import { broadcast } from '../core/broadcast'
import { nowIso } from '../core/clock'
import { currentTenant } from '../core/context'
import { users } from '../core/staff'
import { keepForAbsent } from './absent'
import { inOwnWords, type NoticeValues, usualValues } from './noticeTemplates'
import { notificationCategories } from './notificationCategories'
import { pushTo } from './webPush'

/** How phones announce it: the most urgent ones stay until somebody looks, the least ones keep still. */
const PUSH_MANNERS = {
  alta: { vibrate: [300, 100, 300, 100, 300], requireInteraction: true },
  media: {},
  baja: { vibrate: [] },
}

type Notice = {
  tipo: string
  titulo: string
  mensaje: string
  /** The page that it leads to. */
  url?: string
  /** One user; everyone in the company otherwise. */
  usuario_id?: number
  categoria_id?: number
  /**
   * A company may word this kind of notice itself: what its template can name besides the person, the company and the time.
   * `mensaje_contenido` is the message as it stands here.
   */
  valores?: NoticeValues
  datos?: Record<string, unknown>
}

/** Tells people of something: on their open pages at once or on the next one, and by push as far as they want it. */
export function notify({ tipo, url, usuario_id, datos, valores, ...notice }: Notice): void {
  const known = valores && {
    mensaje_contenido: notice.mensaje,
    ...usualValues(users.find(usuario_id)),
    ...valores,
  }
  const { titulo, mensaje, categoria_id } = (known && inOwnWords(tipo, known)) ?? notice
  const category = notificationCategories.find(categoria_id)
  const news = {
    usuario_id: usuario_id ?? null,
    tipo,
    titulo,
    mensaje,
    data: { ...datos, ...(url && { url }) },
    timestamp: nowIso(),
    url: url ?? null,
    categoria: category && {
      id: category.id,
      nombre: category.nombre,
      prioridad: category.prioridad_defecto,
      sonido_url: category.sonido_archivo ? `/storage/${category.sonido_archivo}` : null,
    },
    sonido_predefinido: category?.sonido_predefinido ?? null,
  }
  // Pages pass over what is for somebody else, but its words may name a customer.
  const only = usuario_id ? [usuario_id] : undefined
  broadcast(`empresa.${currentTenant()}`, '.notificacion', news, { only, on: 'public' })
  keepForAbsent(news, ({ id }) => !usuario_id || id === usuario_id)
  const receivers = usuario_id ? [usuario_id] : users.all().map(({ id }) => id)
  const manner = category && PUSH_MANNERS[category.prioridad_defecto]
  pushTo(receivers, { title: titulo, body: mensaje, url, tipo, datos, ...manner }, categoria_id)
}
