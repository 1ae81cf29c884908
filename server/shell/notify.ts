import { broadcast } from '../core/broadcast'
import { nowIso } from '../core/clock'
import { currentTenant } from '../core/context'
import { users } from '../core/staff'
import { keepForAbsent } from './absent'
import { notificationCategories } from './notificationCategories'
import { pushTo } from './webPush'

type Notice = {
  tipo: string
  titulo: string
  mensaje: string
  /** The page that it leads to. */
  url?: string
  /** One user; everyone in the company otherwise. */
  usuario_id?: number
  categoria_id?: number
  datos?: Record<string, unknown>
}

/** Tells people of something: on their open pages at once or on the next one, and by push as far as they want it. */
export function notify({ tipo, titulo, mensaje, url, usuario_id, categoria_id, datos }: Notice): void {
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
      sonido_url: category.sonido_archivo ? `/storage/${category.sonido_archivo}` : null,
    },
    sonido_predefinido: category?.sonido_predefinido ?? null,
  }
  // Pages pass over what is for somebody else, but its words may name a customer.
  const only = usuario_id ? [usuario_id] : undefined
  broadcast(`empresa.${currentTenant()}`, '.notificacion', news, { only, on: 'public' })
  keepForAbsent(news, ({ id }) => !usuario_id || id === usuario_id)
  const receivers = usuario_id ? [usuario_id] : users.all().map(({ id }) => id)
  pushTo(receivers, { title: titulo, body: mensaje, url, tipo, datos }, categoria_id)
}
