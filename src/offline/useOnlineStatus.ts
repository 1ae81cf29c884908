import { useEffect, useRef, useState } from 'react'
import { CONNECTION, toast } from '@/ui/toast'

/** Whether the browser has a connection; says so when it is lost and when it is back. */
export function useOnlineStatus(): { isOnline: boolean; wasOffline: boolean } {
  const [isOnline, setIsOnline] = useState(() => navigator.onLine)
  const [wasOffline, setWasOffline] = useState(false)
  const lost = useRef(false)

  useEffect(() => {
    const mark = (online: boolean) => {
      setIsOnline(online)
      setWasOffline(!online)
      if (!online) toast.warning('Sin conexión - Modo offline activado', { id: CONNECTION })
      else if (lost.current) toast.success('Conexión restaurada', { id: CONNECTION })
      lost.current = !online
    }
    const online = () => mark(true)
    const offline = () => mark(false)
    window.addEventListener('online', online)
    window.addEventListener('offline', offline)
    // The connection may have changed before anybody listened.
    setIsOnline(navigator.onLine)
    return () => {
      window.removeEventListener('online', online)
      window.removeEventListener('offline', offline)
    }
  }, [])

  return { isOnline, wasOffline }
}
