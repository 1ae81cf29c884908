/*
 * Shows the live map on tiles, which need no key. useLiveMap supplies the records, filters and
 * states; placed turns them into positions and pinOf turns each position into a pin that opens its
 * record when clicked. Fitting is a request kept in this page: the flag is raised, FitToLocations
 * moves the view and then lowers it.
 */
import { Maximize } from 'lucide-react'
import { useState } from 'react'
import { FitToLocations } from '@/fieldservice/maps/live/FitToLocations'
import { LiveMapFrame } from '@/fieldservice/maps/live/LiveMapFrame'
import { type LiveMapProps, useLiveMap } from '@/fieldservice/maps/live/useLiveMap'
import { identityOf, type MapLocationRecord, type MapState } from '@/fieldservice/maps/mapRecord'
import { markerElement, markerTitle } from '@/fieldservice/maps/markerElements'
import { type Placed, placed } from '@/fieldservice/maps/placed'
import { useAvatarService } from '@/fieldservice/maps/userPhotoUrl'
import { DEFAULT_MAP_OPTIONS } from '@/shell/places/googleMaps'
import { GroupedPins, type Pin } from '@/shell/places/tileMap/GroupedPins'
import { TileMap, type Tiles } from '@/shell/places/tileMap/TileMap'

/** Where people and tickets are now, on a map without a key. */
export default function MapView({ mosaicos, ...props }: LiveMapProps & { mosaicos?: Tiles }) {
  const live = useLiveMap(props)
  const avatarService = useAvatarService()
  const [shouldFit, setShouldFit] = useState(true)
  const { locations, filters, states, open } = live
  return (
    <LiveMapFrame
      live={live}
      actions={[
        { label: 'Ver todo', icon: <Maximize />, variant: 'outline', onClick: () => setShouldFit(true) },
      ]}
    >
      <TileMap center={DEFAULT_MAP_OPTIONS.center} zoom={11} tiles={mosaicos} className="flex-1">
        <GroupedPins
          pins={placed(locations, filters, 'spanish').map(place => pinOf(place, states, avatarService, open))}
        />
        <FitToLocations locations={locations} shouldFit={shouldFit} onFitted={() => setShouldFit(false)} />
      </TileMap>
    </LiveMapFrame>
  )
}

function pinOf(
  { record, at, aside }: Placed,
  states: MapState[],
  avatarService: string | null,
  open: (record: MapLocationRecord) => void,
): Pin {
  const isUser = record.tipo_ubicacion === 'usuario'
  // The anchor below is the middle of the bottom edge: 44 / 2 = 22 across and the full height
  // down. A ticket thus gets [22, 56] and its popup offset [0, -56]. The three values must change
  // together.
  const height = isUser ? 44 : 56
  return {
    id: identityOf(record),
    at,
    title: markerTitle(record),
    zIndex: isUser ? 600 : 800,
    // Builds a fresh element on each call, so setting its style does not touch another marker.
    icon: () => {
      const html = markerElement(record, states, avatarService)
      // aside shifts only the drawing; the pin's coordinates in at stay the same.
      if (aside) html.style.translate = aside
      return {
        html,
        className: isUser ? 'custom-marker-usuario' : 'custom-marker-ticket',
        iconSize: [44, height],
        iconAnchor: [22, height],
        popupAnchor: [0, -height],
      }
    },
    onClick: () => open(record),
  }
}
