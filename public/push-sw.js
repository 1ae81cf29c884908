// Push notifications. The service worker loads this file with importScripts; it also runs as a worker of its own.
;(() => {
  const SENDER = 'Corvanta'
  const ICON = '/images/icons/icon-192x192.png'
  const BADGE = '/images/icons/icon-72x72.png'
  const CALL_PATTERN = [500, 200, 500, 200, 500, 200, 500, 200, 500]

  self.addEventListener('push', event => {
    if (!event.data) return
    const payload = read(event.data)
    event.waitUntil(self.registration.showNotification(payload.title || SENDER, optionsFor(payload)))
  })

  self.addEventListener('notificationclick', event => {
    event.notification.close()
    const isCallAction = event.action === 'answer' || event.action === 'reject'
    event.waitUntil(open(isCallAction ? '/chat' : event.notification.data?.url || '/'))
  })

  self.addEventListener('pushsubscriptionchange', event => {
    if (event.oldSubscription) event.waitUntil(renew(event.oldSubscription))
  })

  function read(data) {
    try {
      const payload = data.json()
      if (typeof payload === 'object' && payload !== null) return payload
    } catch {
      // Plain text.
    }
    return { title: 'Nueva notificación', body: data.text() }
  }

  function optionsFor(payload) {
    const details = payload.datos || {}
    const options = {
      body: payload.body || '',
      icon: payload.icon || ICON,
      badge: payload.badge || BADGE,
      tag: payload.tag || `general-${uniqueNow()}`,
      // A notification that takes the place of another one alerts again.
      renotify: true,
      vibrate: details.vibrate || payload.vibrate || [200, 100, 200],
      requireInteraction: details.requireInteraction ?? payload.requireInteraction ?? false,
      actions: payload.actions || [],
      data: {
        url: payload.url || '/',
        timestamp: payload.timestamp || Date.now(),
        tipo: details.tipo || payload.tipo || null,
      },
    }
    if (payload.image) options.image = payload.image
    return isCall(payload) ? { ...options, ...callOptions() } : options
  }

  let lastMoment = 0
  /** The present moment; a later one where the last notification took it already, or it would take its place. */
  const uniqueNow = () => {
    lastMoment = Math.max(Date.now(), lastMoment + 1)
    return lastMoment
  }

  const isCall = ({ tipo, datos }) => Boolean(datos?.tipo_llamada) || tipo === 'chat_llamada'

  const callOptions = () => ({
    tag: `incoming-call-${uniqueNow()}`,
    vibrate: CALL_PATTERN,
    requireInteraction: true,
    actions: [
      { action: 'answer', title: '✅ Contestar' },
      { action: 'reject', title: '❌ Rechazar' },
    ],
  })

  /** Brings a window of the application to the target, or opens one there. */
  async function open(target) {
    const windows = await self.clients.matchAll({ type: 'window', includeUncontrolled: true })
    const known = windows.find(({ url, focus }) => url.includes(self.location.origin) && focus)
    if (!known) return self.clients.openWindow(target)
    try {
      const moved = await known.navigate(target)
      return await (moved || known).focus()
    } catch {
      // Browsers refuse to move a window that another worker, or none, controls.
      return self.clients.openWindow(target)
    }
  }

  async function renew(old) {
    const subscription = await self.registration.pushManager.subscribe(old.options)
    await fetch('/push/subscribe', {
      method: 'POST',
      credentials: 'same-origin',
      // A worker has no page and so no token.
      headers: { 'Content-Type': 'application/json', 'X-CSRF-TOKEN': '' },
      body: JSON.stringify({
        endpoint: subscription.endpoint,
        keys: { p256dh: keyOf(subscription, 'p256dh'), auth: keyOf(subscription, 'auth') },
      }),
    })
  }

  const keyOf = (subscription, name) =>
    btoa(String.fromCharCode(...new Uint8Array(subscription.getKey(name))))
})()
