/*
 * Lays the state of the connection over what `useCentral` returns: a read tried offline fails
 * before `read` is called, and a fixed notice then replaces whatever error stood there.
 */
import { useState } from 'react'
import { useCentral } from '@/callcentre/frame/useCentral'
import { useOnlineStatus } from '@/offline/useOnlineStatus'

type Options<Data> = { read: (signal: AbortSignal) => Promise<Data>; failed: string }

/** `useCentral` for pages that follow the connection: they read again when it returns, and ask nothing without one. */
export function useConnectedCentral<Data>(question: string, { read, failed }: Options<Data>) {
  const { isOnline } = useOnlineStatus()
  const central = useCentral<Data>(question, {
    read: async signal => {
      if (!isOnline) throw new Error('There is no connection.')
      return read(signal)
    },
    failed,
  })
  // Starts out equal to `isOnline`, so mounting asks for no extra read; only a change from offline
  // to online does.
  const [wasOnline, setWasOnline] = useState(isOnline)
  if (isOnline !== wasOnline) {
    setWasOnline(isOnline)
    if (isOnline) central.reload()
  }
  return {
    ...central,
    isOnline,
    isFilling: isOnline ? central.isFilling : !central.isKnown,
    error: isOnline ? central.error : { text: 'Sin conexión a internet' },
  }
}
