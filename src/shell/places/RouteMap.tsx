import { usePage } from '@inertiajs/react'
import { useEffect, useRef, useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { drawRoute } from '@/shell/places/drawRoute'
import { type Coordinates, loadGoogleMaps, setGoogleMapsApiKey } from '@/shell/places/googleMaps'
import { MapError } from '@/shell/places/MapError'
import type { OptimisedRoute } from '@/shell/places/optimisedRoute'

type RouteMapProps = { route: OptimisedRoute; origin?: Coordinates; className?: string }

/** The map measures its place when it is made, which has to stand by then. */
const SETTLES_MS = 100
const LIBRARIES = ['maps', 'marker', 'geometry', 'routes']

/** The stops of an optimised route on a map, numbered in their order. */
export function RouteMap({ route, origin, className = 'h-80 w-full rounded-md' }: RouteMapProps) {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  const container = useRef<HTMLDivElement>(null)
  const [failure, setFailure] = useState<{ route: OptimisedRoute; message: string }>()

  useEffect(() => {
    let isCurrent = true
    let clear: (() => void) | undefined
    const draw = async () => {
      setGoogleMapsApiKey(googleMapsApiKey)
      const { maps } = await loadGoogleMaps()
      await Promise.all(LIBRARIES.map(name => maps.importLibrary?.(name)))
      if (isCurrent && container.current) clear = drawRoute(maps, container.current, route, origin)
    }
    const timer = setTimeout(() => {
      draw().catch(({ message }: Error) => isCurrent && setFailure({ route, message }))
    }, SETTLES_MS)
    return () => {
      isCurrent = false
      clearTimeout(timer)
      clear?.()
    }
  }, [route, origin, googleMapsApiKey])

  // Its reason needs less room than a map: the list of stops beneath does the work then.
  if (failure?.route === route) return <MapError message={failure.message} className="rounded-md" />
  return <div ref={container} className={className} />
}
