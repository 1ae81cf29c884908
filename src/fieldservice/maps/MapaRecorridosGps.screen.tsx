/*
 * Shows the trails, last positions and work places of a company's people over a range of days.
 * Filters reload the feed from the server, and useFeedRefresh is given the same prop names.
 * Positions feed both the trail lines and one pin per person, while places become pins and, where
 * they have a radius, circles. The two checkboxes act in the browser alone, hiding pins or trails
 * without a new request.
 */
import { Head } from '@inertiajs/react'
import { Maximize } from 'lucide-react'
import { useState } from 'react'
import { mapTime } from '@/fieldservice/maps/live/LocationDetailPanel'
import type { MapLocationRecord } from '@/fieldservice/maps/mapRecord'
import { FitToAllPositions } from '@/fieldservice/maps/trails/FitToAllPositions'
import { STATUS_ICONS, type StatusIcon } from '@/fieldservice/maps/trails/statusIcon'
import { type Fence, FenceCircles, TrailLines } from '@/fieldservice/maps/trails/TrailLines'
import { buildTrails, fixesByUser, initialViewBySpread, trailColour } from '@/fieldservice/maps/trails/trails'
import { useFeedRefresh } from '@/fieldservice/maps/useFeedRefresh'
import { useSteady } from '@/fieldservice/maps/useSteady'
import { fullName } from '@/lib/people'
import { useTenantId } from '@/lib/useTenantId'
import { FullHeight, HeaderBar } from '@/shell/AppLayout'
import { DaysFilter } from '@/shell/lists/DaysFilter'
import { ListFilters, SelectFilter } from '@/shell/lists/ListFilters'
import { type Filters, useServerList } from '@/shell/lists/useServerList'
import { PageHeader } from '@/shell/PageHeader'
import { DEFAULT_MAP_OPTIONS } from '@/shell/places/googleMaps'
import { element } from '@/shell/places/tileMap/element'
import { GroupedPins, type Pin } from '@/shell/places/tileMap/GroupedPins'
import { TileMap, type Tiles } from '@/shell/places/tileMap/TileMap'
import { CheckboxField } from '@/ui/Checkbox'

/** A site, the end of a visit, or the middle of a watched area. */
export type TrailPlace = {
  /**
   * Becomes the pin's id unchanged, in the same list as the people's pins, which are named like
   * "usuario 7".
   */
  id: string
  /**
   * Picks the pin's drawing in placePin, where an unlisted value falls back to comercio_activo.
   */
  icono: StatusIcon
  latitud: number
  longitud: number
  nombre: string
  detalle?: string | null
  /** Whose work it is. */
  user_id?: number | null
  /** Of a watched area, in metres. */
  radio?: number | null
}

type MapaRecorridosGpsProps = {
  ubicaciones?: MapLocationRecord[]
  lugares?: TrailPlace[]
  /**
   * The choices for the person filter. They are not part of FEED, so filtering does not ask for
   * them again.
   */
  usuarios?: { id: number; nombre: string }[]
  filters: Filters
  /** The days reach until now: who has been silent for long is out of reach. */
  incluyeHoy?: boolean
  mosaicos?: Tiles
}

/**
 * One array for every missing list: a literal [] in the component would be a new object on each
 * render and look like changed data.
 */
const NONE: never[] = []
/**
 * Used for the filter requests and the refresh alike, so both bring positions and places together
 * with the filters and the flag that explain them.
 */
const FEED = ['ubicaciones', 'lugares', 'filters', 'incluyeHoy']
/**
 * The view handed to initialViewBySpread as its fallback.
 */
const USUAL = { center: DEFAULT_MAP_OPTIONS.center, zoom: 11 }

/** Where everybody has been, day by day. */
export default function MapaRecorridosGps(props: MapaRecorridosGpsProps) {
  const { usuarios = NONE, filters, incluyeHoy = false, mosaicos } = props
  const positions = useSteady(props.ubicaciones ?? NONE)
  const places = useSteady(props.lugares ?? NONE)
  const list = useServerList(route('fieldservice.gps.recorridos', { empresa: useTenantId() }), filters, {
    only: FEED,
    looks: ['desde', 'hasta'],
  })
  // Hides only the people's last positions; trails and places stay.
  const [showsUsers, setShowsUsers] = useState(true)
  const [showsTrails, setShowsTrails] = useState(true)
  const [fits, setFits] = useState(0)
  // Worked out once, on the first render. Later positions do not alter it, so a refresh does not
  // reset the centre and zoom passed to the map.
  const [firstView] = useState(() => initialViewBySpread(positions, { usuarios: true }, USUAL))
  useFeedRefresh(...FEED)
  // Keeps only places with a radius; null, undefined and 0 yield no circle. The place itself still
  // gets its pin.
  const fences = places.flatMap(({ latitud, longitud, radio }): Fence[] =>
    radio ? [{ latitud, longitud, radio }] : [],
  )
  return (
    <>
      <Head title="Recorridos" />
      <HeaderBar>
        <PageHeader
          title="Recorridos"
          className="flex-1"
          actions={[
            {
              label: 'Ver todo',
              icon: <Maximize />,
              variant: 'outline',
              onClick: () => setFits(count => count + 1),
            },
          ]}
        />
      </HeaderBar>
      <FullHeight>
        <div className="flex min-h-0 min-w-0 flex-1 flex-col">
          <div className="flex flex-wrap items-center gap-x-4 gap-y-2 border-border border-b px-4 py-3">
            <ListFilters list={list}>
              <SelectFilter
                list={list}
                name="usuario"
                all="Todas las personas"
                options={usuarios.map(({ id, nombre }) => ({ value: id, label: nombre }))}
              />
              <DaysFilter list={list} names={['desde', 'hasta']} label="Días" />
            </ListFilters>
            <CheckboxField label="Usuarios" checked={showsUsers} onCheckedChange={setShowsUsers} />
            <CheckboxField label="Recorridos" checked={showsTrails} onCheckedChange={setShowsTrails} />
            {positions.length === 0 && (
              <p role="status" className="text-muted-foreground">
                Nadie envió su posición en estos días.
              </p>
            )}
          </div>
          <TileMap {...firstView} tiles={mosaicos} className="flex-1">
            <FenceCircles fences={fences} />
            <TrailLines trails={buildTrails(positions, showsTrails)} />
            <GroupedPins
              pins={[
                ...places.map(placePin),
                ...(showsUsers ? lastPositions(positions, incluyeHoy).map(userPin) : []),
              ]}
            />
            <FitToAllPositions
              positions={positions}
              request={`${fits} ${filters.usuario} ${filters.desde} ${filters.hasta}`}
            />
          </TileMap>
        </div>
      </FullHeight>
    </>
  )
}

/** The tracker reports every ten minutes. */
const SILENT_MS = 35 * 60_000

/**
 * Reduces the positions to one entry per person, carrying the icon that tells whether the tracker
 * still reports.
 */
function lastPositions(positions: MapLocationRecord[], untilNow: boolean) {
  return [...fixesByUser(positions).values()].map(fixes => {
    // The last fix in each group is taken as the latest, so the groups must be in time order and
    // hold at least one fix.
    const { at, point, record } = fixes.at(-1)!
    // In a range that ends before now, silence means nothing and everyone is 'current'. Otherwise
    // a fix 40 minutes old gives 'offline' and one of 30 minutes 'current', as the limit is 35.
    const icon: StatusIcon = untilNow && Date.now() - at > SILENT_MS ? 'offline' : 'current'
    return { point, record, icon }
  })
}

/**
 * The id rests on the person, not on the fix, so it stays the same when a newer position arrives.
 */
const userPin = ({ point: [lat, lng], record, icon }: ReturnType<typeof lastPositions>[number]): Pin => ({
  id: `usuario ${record.user_id}`,
  at: { lat, lng },
  title: fullName(record.user),
  zIndex: 1000,
  icon: STATUS_ICONS[icon],
  // Given as a function, so the card is made when the popup is asked for.
  popup: () => card(fullName(record.user), `Última ubicación: ${mapTime(record.tracked_at)}`),
})

const placePin = ({ id, icono, latitud, longitud, nombre, detalle, user_id }: TrailPlace): Pin => ({
  id,
  at: { lat: latitud, lng: longitud },
  title: nombre,
  // A person's own place takes the colour trailColour gives that person. Without a user_id the
  // same icon is drawn with no colour passed, and an unknown icono becomes comercio_activo.
  icon: () =>
    icono === 'comercio_usuario' && user_id
      ? STATUS_ICONS.comercio_usuario(trailColour(user_id))
      : (STATUS_ICONS[icono] ?? STATUS_ICONS.comercio_activo)(),
  popup: () => card(nombre, detalle ?? ''),
})

/** The window is white in the dark theme too. */
function card(title: string, text: string): HTMLElement {
  const made = element('text-slate-900')
  made.append(element('font-semibold', title), element('text-slate-600 text-xs', text))
  return made
}
