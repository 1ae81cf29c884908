import { sendNotification, WebPushError } from 'web-push'
import { collection, type Stored } from '../core/records'
import { users } from '../core/staff'
import { onceStored } from '../core/transaction'
import { vapidKeys } from './vapidKeys'

type Subscription = Stored & { usuario_id: number; endpoint: string; keys: { p256dh: string; auth: string } }
type PushChoice = Stored & {
  usuario_id: number
  /** Null for all of them. */
  categorias_push: number[] | null
}

export const subscriptions = collection<Subscription>('push_suscripciones')
export const pushChoices = collection<PushChoice>('push_preferencias')

/** What the service worker makes a notification of. */
type PushPayload = {
  title: string
  body: string
  url?: string
  tag?: string
  tipo?: string
  datos?: Record<string, unknown>
  vibrate?: number[]
  requireInteraction?: boolean
}

export function wantsCategory(userId: number, categoryId: number | undefined): boolean {
  const chosen = pushChoices.first({ usuario_id: userId })?.categorias_push
  return !chosen || categoryId === undefined || chosen.includes(categoryId)
}

/**
 * Reaches the users' browsers, also with no page open. Nobody waits for it. Browsers of former colleagues still hold
 * their subscription, and hear nothing.
 */
export function pushTo(userIds: number[], payload: PushPayload, categoryId?: number): void {
  const targets = subscriptions.where(
    ({ usuario_id }) =>
      userIds.includes(usuario_id) &&
      users.find(usuario_id)?.estado_usuario === 'Activo' &&
      wantsCategory(usuario_id, categoryId),
  )
  for (const target of targets) onceStored(() => void send(target, payload))
}

async function send({ id, endpoint, keys }: Subscription, payload: PushPayload): Promise<void> {
  const vapidDetails = { subject: 'mailto:soporte@velora.test', ...vapidKeys() }
  try {
    await sendNotification({ endpoint, keys }, JSON.stringify(payload), { vapidDetails, timeout: 5000 })
  } catch (error) {
    // The browser gave the subscription up. Any other failure concerns this message alone.
    const isGone = error instanceof WebPushError && [404, 410].includes(error.statusCode)
    if (isGone && subscriptions.everywhere.find(id)) subscriptions.everywhere.remove(id)
  }
}
