/*
 * Lets a user register browsers and devices for push, take them off again and choose the
 * categories to be told about. Subscriptions and choices go into collections shared with
 * `webPush`, while device tokens stay in a collection of this module. Registering replaces an
 * entry with the same endpoint or token, whoever it belonged to, but removing touches only the
 * user's own.
 */
import { collection, type Stored } from '../core/records'
import { get, post, put } from '../core/routes'
import { list, matches, max, optional, required, validate } from '../core/validation'
import { notificationCategories } from './notificationCategories'
import { vapidKeys } from './vapidKeys'
import { pushChoices, subscriptions, wantsCategory } from './webPush'

type Device = Stored & { usuario_id: number; token: string; platform: string }

const devices = collection<Device>('push_dispositivos')

export default [
  get('push.vapid-key', () => ({ public_key: vapidKeys().publicKey })),

  // The service worker renews subscriptions by itself and knows no token.
  post('push.subscribe', { csrf: false }, ({ user }) => {
    // Rules with dotted names give a nested `keys` object back, which the type of `validate` does
    // not show, hence the cast.
    const { endpoint, keys } = validate({
      endpoint: [required, max(2000), matches(/^https:\/\//)],
      'keys.p256dh': [required],
      'keys.auth': [required],
    }) as unknown as { endpoint: string; keys: { p256dh: string; auth: string } }
    // A browser has one subscription, whoever signs in there.
    const known = subscriptions.everywhere.first({ endpoint })
    // Without this the former user's entry would stay, and that user's messages would still reach
    // this browser.
    if (known) subscriptions.everywhere.remove(known.id)
    subscriptions.create({ usuario_id: user.id, endpoint, keys })
    return { success: true }
  }),

  post('push.unsubscribe', ({ user }) => {
    const { endpoint } = validate({ endpoint: [required] })
    const known = subscriptions.first({ endpoint, usuario_id: user.id })
    if (known) subscriptions.remove(known.id)
    return { success: true }
  }),

  get('push.status', ({ user }) => ({
    categorias: notificationCategories.all().map(({ id, nombre, descripcion, color, icono_emoji }) => ({
      id,
      nombre,
      descripcion: descripcion ?? null,
      color_hex: color,
      icono_emoji: icono_emoji ?? null,
      push_activo: wantsCategory(user.id, id),
    })),
    dispositivos_suscritos: subscriptions.count({ usuario_id: user.id }),
  })),

  put('push.preferences', ({ user }) => {
    const sent = validate({ categorias_push: [optional, list] }).categorias_push
    // An empty list is kept as it is and means no category; null or nothing sent is kept as null,
    // which leaves all of them on.
    const categorias_push = sent ? sent.map(Number) : null
    const known = pushChoices.first({ usuario_id: user.id })
    if (known) pushChoices.update(known.id, { categorias_push })
    else pushChoices.create({ usuario_id: user.id, categorias_push })
    return { success: true }
  }),

  post('push.register-device', ({ user }) => {
    const { token, platform } = validate({ token: [required, max(4096)], platform: [required, max(20)] })
    // A token moves to the user who registers it now, as an endpoint does above.
    const known = devices.everywhere.first({ token })
    if (known) devices.everywhere.remove(known.id)
    devices.create({ usuario_id: user.id, token, platform })
    return { success: true }
  }),

  post('push.unregister-device', ({ user }) => {
    const { token } = validate({ token: [required] })
    const known = devices.first({ token, usuario_id: user.id })
    if (known) devices.remove(known.id)
    return { success: true }
  }),
]
