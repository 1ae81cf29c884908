import { readStored, writeStored } from '@/lib/storage'
import type { RealtimeNotificationEvent } from '@/shell/notifications/notification'

const builtIn = (name: string) => `/sounds/${name}.mp3`

/** The sound that the event brings, most specific first. */
export function soundOf(event: RealtimeNotificationEvent): string | undefined {
  const { categoria, sonido_url, sonido_predefinido } = event
  return categoria?.sonido_url || sonido_url || (sonido_predefinido ? builtIn(sonido_predefinido) : undefined)
}

export function playSound(url: string): void {
  // Browsers refuse sounds until the user has touched the page.
  void new Audio(url).play()?.catch(() => undefined)
}

/** Asked anew for each notification: another tab may have turned the sounds off. */
export const soundIsOn = (key: string): boolean => readStored(key) !== false
export const turnSound = (key: string, on: boolean) => writeStored(key, on)
