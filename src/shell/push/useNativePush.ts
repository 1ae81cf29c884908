/*
 * Connects the phone's push service with the page and the server. On mount the hook listens first
 * and then checks the permission; if that is granted already, it registers the device, and the
 * token that arrives later through onToken goes to the server. requestPermission takes the same
 * path after asking the user, and unregister takes the token back. Notifications that arrive
 * become toasts, and tapped ones open the page they are about.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { Permission } from '@/lib/device/permission'
import { type PushMessage, phoneShell } from '@/lib/device/shell'
import { request } from '@/lib/http'
import { openTarget } from '@/lib/openTarget'
import { toast } from '@/ui/toast'

export type NativePush = {
  /** The phone's push is set up. */
  isSupported: boolean
  isNative: boolean
  isRegistered: boolean
  isLoading: boolean
  permissionStatus: Permission | null
  /**
   * Null until the device delivers a token, which may be after isRegistered has turned true.
   */
  pushToken: string | null
  /** True when the user agreed and the registration is on its way. */
  requestPermission(): Promise<boolean>
  unregister(): Promise<void>
  checkPermissions(): Promise<void>
}

/** Push notifications of the phone application; in a browser it does nothing. One user per page. */
export function useNativePush(): NativePush {
  const shell = phoneShell()
  const [isSupported, setSupported] = useState(false)
  const [isRegistered, setRegistered] = useState(false)
  const [isLoading, setLoading] = useState(false)
  const [permissionStatus, setPermissionStatus] = useState<Permission | null>(null)
  const [pushToken, setPushToken] = useState<string | null>(null)
  // Keeps a second registration from starting while one is under way. A ref changes at once,
  // without waiting for a render. After a successful call it stays true until the token or a
  // registration error arrives.
  const registering = useRef(false)

  const register = async () => {
    if (!shell || registering.current) return
    registering.current = true
    try {
      await shell.push.register()
      setRegistered(true)
    } catch {
      // Lets a later attempt through, since no token is expected after a failed call.
      registering.current = false
    }
  }

  const checkPermissions = async () => {
    if (!shell) return
    const status = await shell.push.permission()
    setPermissionStatus(status)
    if (status === 'granted') await register()
  }

  // An effect event sees the latest render's values without being a dependency, so the effect
  // needn't listen anew on each render.
  const onToken = useEffectEvent((token: string) => {
    registering.current = false
    setPushToken(token)
    void sendToken(token, shell?.platform ?? 'web')
  })
  const onRegistrationError = useEffectEvent(() => {
    registering.current = false
    setRegistered(false)
  })
  const begin = useEffectEvent(() => {
    setSupported(true)
    checkPermissions().catch(() => undefined)
  })

  useEffect(() => {
    if (!shell) return
    // The token may come at once, so someone has to listen before the device registers.
    const listening = shell.push.listen({
      onToken: token => onToken(token),
      onRegistrationError: () => onRegistrationError(),
      onReceived: announce,
      onTapped: follow,
    })
    // If the component unmounts before listen has settled, begin is skipped and no state is set.
    let ended = false
    listening.then(() => ended || begin()).catch(() => undefined)
    return () => {
      ended = true
      // Goes through the promise because the function that stops listening may not be there yet at
      // unmount.
      listening.then(stop => stop()).catch(() => undefined)
    }
  }, [shell])

  const requestPermission = async () => {
    if (!shell) {
      toast.error('Esta función solo está disponible en la app móvil')
      return false
    }
    setLoading(true)
    try {
      const status = await shell.push.requestPermission()
      setPermissionStatus(status)
      if (status === 'denied') {
        toast.error('Debes permitir las notificaciones en la configuración del dispositivo')
      }
      // Only a denial gets a toast; if the question was left open ("prompt"), the result is a
      // quiet false.
      if (status !== 'granted') return false
      await register()
      // Reports that the user agreed. register catches its own failure, so isRegistered has to be
      // read for the outcome.
      return true
    } catch {
      toast.error('Error al solicitar permisos de notificaciones')
      return false
    } finally {
      setLoading(false)
    }
  }

  const unregister = async () => {
    // Without a token there is nothing to tell the server, so the call ends without a toast.
    if (!shell || !pushToken) return
    setLoading(true)
    try {
      // The server comes first: if the request throws, the token and isRegistered stay, and the
      // user can try again.
      await request('POST', '/push/unregister-device', { body: { token: pushToken } })
      setPushToken(null)
      setRegistered(false)
      toast.success('Notificaciones push desactivadas')
    } catch {
      toast.error('Error desactivando notificaciones push')
    } finally {
      setLoading(false)
    }
  }

  return {
    isSupported,
    isNative: shell !== null,
    isRegistered,
    isLoading,
    permissionStatus,
    pushToken,
    requestPermission,
    unregister,
    checkPermissions,
  }
}

/** Without an answer the next start of the application sends it again. */
async function sendToken(token: string, platform: string): Promise<void> {
  const body = { token, platform, device_info: { model: phoneShell() ? 'mobile' : 'web', platform } }
  await request('POST', '/push/register-device', { body }).catch(() => undefined)
}

/**
 * The data of a notification is untyped; anything but a non-empty string counts as missing.
 */
const textOf = (value: unknown) => (typeof value === 'string' && value !== '' ? value : undefined)

/**
 * Opens nothing by itself: the toast offers "Ver" only when the data has a url. A conversation's
 * number alone gives no button here, unlike in follow.
 */
function announce({ title, body, data }: PushMessage): void {
  const url = textOf(data.url)
  toast(title || 'Nueva notificación', {
    description: body,
    duration: 5000,
    action: url ? { label: 'Ver', onClick: () => openTarget(url) } : undefined,
  })
}

function follow({ data }: PushMessage): void {
  const chat = data.conversacion_id
  // A url wins over the conversation. { conversacion_id: 42 } opens
  // "/whatsapp/chat-oficial?chat=42", and with neither the tap leads nowhere.
  const url = textOf(data.url) ?? (chat ? `/whatsapp/chat-oficial?chat=${chat}` : undefined)
  if (url) openTarget(url)
}
