/*
 * Tells a component whether the browser is online and how good its link is. Both are read for the
 * first render and kept in state, and browser events renew them. Going offline changes only the
 * flag: the link figures stay as last read until the link changes or the connection returns.
 */
import { useEffect, useState } from 'react'

/** What browsers tell about the link, where they tell anything. */
type Connection = EventTarget & {
  type?: string
  effectiveType?: string
  downlink?: number
  rtt?: number
  saveData?: boolean
}

type NavigatorWithConnection = Navigator &
  Partial<Record<'connection' | 'mozConnection' | 'webkitConnection', Connection>>

export function useNetworkInfo() {
  const [isOnline, setOnline] = useState(browserIsOnline)
  const [link, setLink] = useState(readLink)

  useEffect(() => {
    const refresh = () => setLink(readLink())
    const online = () => {
      setOnline(true)
      refresh()
    }
    const offline = () => setOnline(false)
    // Held in a variable so that the cleanup takes the listener off the same object; undefined
    // where the browser offers none.
    const connection = findConnection()
    window.addEventListener('online', online)
    window.addEventListener('offline', offline)
    connection?.addEventListener('change', refresh)
    // The connection may have changed before anybody listened.
    setOnline(browserIsOnline())
    return () => {
      window.removeEventListener('online', online)
      window.removeEventListener('offline', offline)
      connection?.removeEventListener('change', refresh)
    }
  }, [])

  // With '3g', or with null where the browser tells nothing, both flags below are false: not fast
  // doesn't mean slow.
  const { effectiveType } = link
  return {
    isOnline,
    isOffline: !isOnline,
    ...link,
    isFastConnection: effectiveType === '4g' || effectiveType === '5g',
    isSlowConnection: effectiveType === '2g' || effectiveType === 'slow-2g',
  }
}

const browserIsOnline = () => typeof navigator === 'undefined' || navigator.onLine

function findConnection(): Connection | undefined {
  if (typeof navigator === 'undefined') return undefined
  const { connection, mozConnection, webkitConnection } = navigator as NavigatorWithConnection
  return connection ?? mozConnection ?? webkitConnection
}

/** Browsers that would rather not say report 0. */
function readLink() {
  // `||` turns 0 and '' into null, while `saveData` is false where nothing is told.
  const connection = findConnection()
  return {
    connectionType: connection?.type || null,
    effectiveType: connection?.effectiveType || null,
    downlink: connection?.downlink || null,
    rtt: connection?.rtt || null,
    saveData: connection?.saveData ?? false,
  }
}
