/*
 * Carries push traffic to and from the server: key, status, subscription and category preferences.
 * What the browser hands over as bytes leaves here as plain Base64, and the server's base64url key
 * becomes bytes.
 */
import { call, request } from '@/lib/http'

export type PushCategoryPreference = {
  id: number
  nombre: string
  descripcion?: string | null
  color_hex?: string | null
  icono_emoji?: string | null
  push_activo?: boolean
}

export type PushStatus = { categorias: PushCategoryPreference[]; dispositivos_suscritos?: number }

export const pushApi = {
  async vapidKey(): Promise<string | undefined> {
    const { public_key } = await call<{ public_key?: string }>('GET', '/push/vapid-key')
    // An empty key becomes undefined, so useWebPush asks again instead of keeping it.
    return public_key || undefined
  },
  status: () => call<PushStatus>('GET', '/push/status'),
  subscribe: (subscription: PushSubscription) =>
    call('POST', '/push/subscribe', {
      body: {
        endpoint: subscription.endpoint,
        keys: { p256dh: keyOf(subscription, 'p256dh'), auth: keyOf(subscription, 'auth') },
      },
    }),
  /** The browser gives the subscription up whatever the server says. */
  unsubscribe: (endpoint: string) => request('POST', '/push/unsubscribe', { body: { endpoint } }),
  // Null means all categories, an empty list none.
  savePreferences: (categorias_push: number[] | null) =>
    call('PUT', '/push/preferences', { body: { categorias_push } }),
}

const keyOf = (subscription: PushSubscription, name: PushEncryptionKeyName): string =>
  btoa(String.fromCharCode(...new Uint8Array(subscription.getKey(name) ?? [])))

/** The server's key comes in base64url; the browser wants its bytes. */
export function keyBytes(base64url: string): Uint8Array<ArrayBuffer> {
  // Length 86 gets two signs and 87 one; the outer remainder turns 4 into 0 for a length that
  // already fits.
  const padding = '='.repeat((4 - (base64url.length % 4)) % 4)
  const text = atob((base64url + padding).replaceAll('-', '+').replaceAll('_', '/'))
  return Uint8Array.from(text, character => character.charCodeAt(0))
}
