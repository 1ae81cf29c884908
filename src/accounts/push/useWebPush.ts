/*
 * Gives a settings screen the state of push in this browser and the actions that change it.
 * Whether the browser is subscribed comes from the browser itself on mount; the categories and the
 * device count come from the server, once loadStatus is called. Subscribing goes through
 * permission, key and registration in that order and stops at the first that fails. The actions
 * report failures as toasts and a false result instead of throwing.
 */
import { useEffect, useRef, useState } from 'react'
import { browserCanPush, pushManager, subscribeBrowser, unsubscribeBrowser } from '@/accounts/push/ownPush'
import { type PushCategoryPreference, type PushStatus, pushApi } from '@/accounts/push/pushApi'
import { toast } from '@/ui/toast'

/** This browser's subscription to push notifications, and what the user wants to receive on it. */
export function useWebPush() {
  const [isSupported] = useState(browserCanPush)
  // Notification is read only where push is supported, as naming it in a browser that lacks it
  // would throw.
  const [permission, setPermission] = useState<NotificationPermission>(
    isSupported ? () => Notification.permission : 'default',
  )
  const [isSubscribed, setSubscribed] = useState(false)
  const [isLoading, setLoading] = useState(false)
  const [pushStatus, setPushStatus] = useState<PushStatus | null>(null)
  // A ref, because the key is never shown and needs no render.
  const vapidKey = useRef<string>(undefined)

  useEffect(() => {
    if (!isSupported) return
    pushManager()
      .then(manager => manager.getSubscription())
      .then(subscription => setSubscribed(subscription !== null))
      .catch(() => undefined)
  }, [isSupported])

  const loadStatus = async () => {
    // A failed request keeps the status that was loaded before.
    const status = await pushApi.status().catch(() => null)
    if (status) setPushStatus(status)
  }

  const knownVapidKey = async () => {
    // A failure leaves undefined here, so the next attempt asks again; a key that came is kept
    // while the component is mounted.
    vapidKey.current ??= await pushApi.vapidKey().catch(() => undefined)
    return vapidKey.current
  }

  const subscribe = async (): Promise<boolean> => {
    if (!isSupported) {
      toast.error('Tu navegador no soporta notificaciones push')
      return false
    }
    // The finally below also runs after the early returns, so a denied permission or a missing key
    // doesn't leave isLoading on.
    setLoading(true)
    try {
      const answer = await Notification.requestPermission()
      setPermission(answer)
      if (answer !== 'granted') {
        toast.error('Debes permitir las notificaciones para activar push')
        return false
      }
      const key = await knownVapidKey()
      if (!key) {
        toast.error('Error de configuración: VAPID key no disponible')
        return false
      }
      await subscribeBrowser(key)
      setSubscribed(true)
      toast.success('Notificaciones push activadas')
      // Not awaited: the subscription stands whether or not the status can be refreshed, and
      // loadStatus swallows its own failure.
      void loadStatus()
      return true
    } catch {
      toast.error('Error activando notificaciones push')
      return false
    } finally {
      setLoading(false)
    }
  }

  const unsubscribe = async (): Promise<boolean> => {
    setLoading(true)
    try {
      await unsubscribeBrowser()
      setSubscribed(false)
      toast.success('Notificaciones push desactivadas')
      void loadStatus()
      return true
    } catch {
      toast.error('Error desactivando notificaciones push')
      return false
    } finally {
      setLoading(false)
    }
  }

  const toggleCategoria = async (id: number, active: boolean): Promise<void> => {
    // Before the status has come there is no full list to send, so nothing happens.
    if (!pushStatus) return
    const categorias = pushStatus.categorias.map(categoria =>
      categoria.id === id ? { ...categoria, push_activo: active } : categoria,
    )
    try {
      await pushApi.savePreferences(chosenIds(categorias))
      // Set only after the server accepted, so a refused switch keeps its old position.
      setPushStatus(current => current && { ...current, categorias })
    } catch {
      toast.error('Error actualizando preferencia')
    }
  }

  return {
    isSupported,
    permission,
    isSubscribed,
    isLoading,
    pushStatus,
    categorias: pushStatus?.categorias ?? [],
    dispositivosSuscritos: pushStatus?.dispositivos_suscritos ?? 0,
    subscribe,
    unsubscribe,
    toggleCategoria,
    loadStatus,
  }
}

/** Null stands for all of them, also for those that come later. */
function chosenIds(categorias: PushCategoryPreference[]): number[] | null {
  // With categories 1 and 2, both on gives null, only 2 gives [2], and neither gives an empty
  // list.
  const chosen = categorias.filter(isChosen)
  return chosen.length === categorias.length ? null : chosen.map(({ id }) => id)
}

/** Without a word from the server a category is on, on screen and in what is sent. */
export const isChosen = ({ push_activo }: PushCategoryPreference) => push_activo !== false
