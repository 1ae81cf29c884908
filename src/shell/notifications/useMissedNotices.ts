import { useState } from 'react'
import { call } from '@/lib/http'
import { routeIfKnown } from '@/lib/routes'
import { readOwn, writeOwn } from '@/lib/storage'
import { useRealtime, useReconnected } from '@/lib/useChannel'
import type { NotificationList } from '@/shell/notifications/NotificationList'
import { toNotification } from '@/shell/notifications/notification'
import type { StoredNotification } from '@/shell/notifications/storedNotification'

/** The last one that this browser has. */
const LAST = 'ultima_notificacion_perdida'

/**
 * Brings into the list what the server kept while its user had no page open, or lost the connection. It makes no noise: by
 * then it isn't new, and the history has it.
 */
export function useMissedNotices(list: NotificationList): void {
  // Of the moment from which the list is: another tab may have taken them up since, in a list of its own.
  const [taken] = useState(() => ({ last: readOwn<number>(LAST) ?? 0 }))
  useReconnected(useRealtime(), async () => {
    const url = routeIfKnown('notificaciones.perdidas', { desde: taken.last })
    const answer =
      url && (await call<{ notificaciones?: StoredNotification[] }>('GET', url).catch(() => undefined))
    if (!answer || !Array.isArray(answer.notificaciones)) return
    for (const { id, created_at, datos, ...notice } of answer.notificaciones) {
      if (id <= taken.last) continue
      taken.last = id
      list.add(toNotification({ ...notice, data: datos, timestamp: created_at }))
    }
    writeOwn(LAST, taken.last, { outlivesSignOut: true })
  })
}
