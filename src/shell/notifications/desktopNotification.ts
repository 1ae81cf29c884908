import { openTarget } from '@/lib/openTarget'
import type { AppNotification } from '@/shell/notifications/notification'

const ICON = '/favicon.ico'

/** Shows the entry outside the page, for users who allowed that. Nobody is asked here. */
export function showOnDesktop({ titulo, mensaje, data }: AppNotification, silent = false): void {
  if (!('Notification' in window) || Notification.permission !== 'granted') return
  const look = { body: mensaje, icon: ICON, badge: ICON, silent }
  try {
    const notification = new Notification(titulo, look)
    notification.onclick = () => {
      window.focus()
      notification.close()
      if (data.url) openTarget(data.url)
    }
  } catch {
    // Phones leave notifications to the service worker.
    void navigator.serviceWorker
      ?.getRegistration()
      .then(worker => worker?.showNotification(titulo, { ...look, data: { url: data.url } }))
      .catch(() => undefined)
  }
}
