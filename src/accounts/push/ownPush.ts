import { keyBytes, pushApi } from '@/accounts/push/pushApi'
import { readOwn, removeOwn, writeOwn } from '@/lib/storage'

/**
 * A browser has one subscription, and servers go on sending to it whoever sits there. So it ends at the entrance, and
 * whoever wanted push here gets it back after signing in.
 */
const WANTED = 'push_en_este_navegador'

export const browserCanPush = () =>
  'serviceWorker' in navigator && 'PushManager' in window && 'Notification' in window

/** The page's worker, once one is active. */
export const pushManager = async () => (await navigator.serviceWorker.ready).pushManager

/** The server has to know of the subscription, or the browser would wait for messages that nobody sends. */
export async function subscribeBrowser(key: string): Promise<void> {
  const manager = await pushManager()
  const older = await manager.getSubscription()
  const subscription = await manager.subscribe({ userVisibleOnly: true, applicationServerKey: keyBytes(key) })
  try {
    await pushApi.subscribe(subscription)
  } catch (failure) {
    if (!older) await subscription.unsubscribe().catch(() => undefined)
    throw failure
  }
  writeOwn(WANTED, true, { outlivesSignOut: true })
}

export async function unsubscribeBrowser(): Promise<void> {
  const subscription = await (await pushManager()).getSubscription()
  if (subscription) {
    await pushApi.unsubscribe(subscription.endpoint)
    await subscription.unsubscribe()
  }
  removeOwn(WANTED)
}

/** For the entrance: nobody who passes by reads what customers write to whoever was signed in. */
export async function silencePush(): Promise<void> {
  if (!browserCanPush()) return
  const registration = await navigator.serviceWorker.getRegistration()
  await (await registration?.pushManager.getSubscription())?.unsubscribe()
}

/** For the first page after the entrance. One that was made before anybody noted whose it is belongs to who is here. */
export async function restorePush(): Promise<void> {
  if (!browserCanPush() || Notification.permission !== 'granted') return
  const isHeld = (await (await pushManager()).getSubscription()) !== null
  const isWanted = readOwn(WANTED) === true
  if (isHeld === isWanted) return
  const key = await pushApi.vapidKey()
  if (key) await subscribeBrowser(key)
}
