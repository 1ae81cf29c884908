/*
 * Keeps the latest position, error, loading flag and permission in React state, and starts from
 * the place stored by an earlier visit. Single fixes and watches both begin by clearing the old
 * error, and both end in `take`, which turns an answer into state and stores usable places.
 * Permission answers go through `keepPermission` instead.
 */
import { useEffect, useState } from 'react'
import type { Permission } from '@/lib/device/permission'
import {
  clearWatch,
  type GeoPosition,
  type PositionAnswer,
  type PositionError,
  positionPermission,
  REFUSED,
  readPosition,
  requestPositionPermission,
  type WatchId,
  watchPosition,
} from '@/lib/device/position'
import { phoneShell } from '@/lib/device/shell'
import { readStored, writeStored } from '@/lib/storage'

const LAST_KNOWN = 'last_known_location'
const NOWHERE: GeoPosition = {
  latitude: null,
  longitude: null,
  accuracy: null,
  altitude: null,
  altitudeAccuracy: null,
  heading: null,
  speed: null,
  timestamp: null,
}

/**
 * Zero counts as missing, like null: latitude 0 with longitude -70.6 gives false. Such a position
 * is still shown and returned, but neither stored nor read back.
 */
const hasPlace = ({ latitude, longitude }: GeoPosition) => Boolean(latitude && longitude)

function rememberedPosition(): GeoPosition {
  const remembered = readStored<GeoPosition>(LAST_KNOWN)
  return remembered && hasPlace(remembered) ? remembered : NOWHERE
}

/** The device's position in the browser and in the phone shell. Failures show in `error`; nothing throws. */
export function useGeolocation(overrides: PositionOptions = {}) {
  // Later spreads win: these defaults yield to the hook's overrides, and those to the options of a
  // single `getCurrentPosition` call. A watch takes no options of its own.
  const options = { enableHighAccuracy: true, timeout: 10_000, maximumAge: 0, ...overrides }
  const [location, setLocation] = useState(rememberedPosition)
  const [error, setError] = useState<PositionError | null>(null)
  const [loading, setLoading] = useState(false)
  const [permissionStatus, setPermissionStatus] = useState<Permission>('prompt')
  const isNative = phoneShell() !== null

  const take = (answer: PositionAnswer) => {
    setLoading(false)
    if ('error' in answer) {
      setError(answer.error)
      // Only a refusal says something about the permission; a timeout leaves the status as it was.
      if (answer.error.code === REFUSED.code) setPermissionStatus('denied')
      return null
    }
    setLocation(answer.position)
    if (hasPlace(answer.position)) writeStored(LAST_KNOWN, answer.position)
    return answer.position
  }

  const begin = () => {
    setLoading(true)
    setError(null)
  }

  /** One fix, or null. */
  const getCurrentPosition = async (now: PositionOptions = {}): Promise<GeoPosition | null> => {
    begin()
    return take(await readPosition({ ...options, ...now }))
  }

  /** The caller ends the watch with `clearWatch`. */
  const startWatch = async (): Promise<WatchId | null> => {
    begin()
    const watch = await watchPosition(options, take)
    // An id only means that the watch is running. Loading is ended by `take`, which gets the
    // watch's answers as its callback. Without an id, the result is itself an error answer.
    if ('id' in watch) return watch.id
    take(watch)
    return null
  }

  const keepPermission = (state: Permission | null): Permission => {
    if (state) setPermissionStatus(state)
    return state ?? 'prompt'
  }
  const checkPermissions = async () => keepPermission(await positionPermission())
  const requestPermissions = async () => keepPermission(await requestPositionPermission())

  useEffect(() => {
    // A null answer keeps the current status, so an unknown permission doesn't replace what is
    // already known.
    void positionPermission().then(state => state && setPermissionStatus(state))
  }, [isNative])

  return {
    location,
    error,
    loading,
    permissionStatus,
    getCurrentPosition,
    watchPosition: startWatch,
    clearWatch,
    requestPermissions,
    checkPermissions,
    isSupported: isNative || 'geolocation' in navigator,
    isNative,
  }
}
