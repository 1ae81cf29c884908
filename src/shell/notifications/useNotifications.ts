import { useState, useSyncExternalStore } from 'react'
import { request } from '@/lib/http'
import { openTarget } from '@/lib/openTarget'
import type { AuthUser } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { tenantId } from '@/lib/user'
import { showOnDesktop } from '@/shell/notifications/desktopNotification'
import { NotificationList } from '@/shell/notifications/NotificationList'
import {
  type AppNotification,
  type RealtimeNotificationEvent,
  toNotification,
} from '@/shell/notifications/notification'
import { playSound, soundIsOn, soundOf, turnSound } from '@/shell/notifications/sounds'
import { toast } from '@/ui/toast'

/** Where a bell keeps its entries and its switch for sounds, and how it sounds when an event doesn't say. */
export type BellSettings = { listKey: string; soundKey: string; sound: string }

export type Notifications = {
  entries: readonly AppNotification[]
  unread: number
  soundOn: boolean
  toggleSound(): void
  /** Makes an entry of an event and lets the user know of it. */
  addNotification(event: RealtimeNotificationEvent): void
  list: NotificationList
}

/** The list behind a bell, for one user: mount anew for another one. */
export function useNotifications(
  { listKey, soundKey, sound }: BellSettings,
  user: AuthUser | null,
): Notifications {
  const [list] = useState(() => new NotificationList(listKey, user?.id ?? null))
  const [soundOn, setSoundOn] = useState(() => soundIsOn(soundKey))
  const entries = useSyncExternalStore(list.subscribe, list.read)

  return {
    entries,
    unread: entries.filter(entry => !entry.leida).length,
    soundOn,
    toggleSound: () => {
      turnSound(soundKey, !soundOn)
      setSoundOn(!soundOn)
      if (!soundOn) playSound(sound)
    },
    addNotification: event => {
      const entry = toNotification(event)
      list.add(entry)
      keepCopy(entry, event, user)
      const priority = event.categoria?.prioridad
      if (soundIsOn(soundKey) && priority !== 'baja') playSound(soundOf(event) ?? sound)
      if (priority === 'alta') insist(entry)
      showOnDesktop(entry, priority === 'baja')
    },
    list,
  }
}

/** For what can't wait until somebody looks at the bell. */
function insist({ id, titulo, mensaje, data: { url } }: AppNotification): void {
  // Browsers allow it once the page was touched.
  if (navigator.userActivation?.hasBeenActive) navigator.vibrate?.([300, 100, 300])
  toast.warning(titulo, {
    id,
    description: mensaje,
    duration: 10_000,
    action: url ? { label: 'Ver', onClick: () => openTarget(url) } : undefined,
  })
}

/** The server's history of notifications lives on these copies; the list itself doesn't wait for them. */
function keepCopy(entry: AppNotification, event: RealtimeNotificationEvent, user: AuthUser | null): void {
  const url = routeIfKnown('notificaciones.store')
  if (!url) return
  const body = {
    usuario_id: user?.id,
    empresa_id: tenantId(user),
    tipo: entry.tipo,
    titulo: entry.titulo,
    mensaje: entry.mensaje,
    datos: entry.data,
    url_accion: event.url ?? null,
    icono: event.icono ?? null,
  }
  request('POST', url, { body }).catch(() => undefined)
}
