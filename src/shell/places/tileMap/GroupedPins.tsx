/*
 * Draws pins on a Leaflet map and keeps the markers in step with what is in sight. The pins go
 * into a Supercluster index once; after each move of the map the index is asked for the single
 * pins and groups in view. These are compared with the markers already shown, so only the
 * difference is removed or made. The component itself renders nothing and works through its
 * effect, whose cleanup takes the listener and the markers away.
 */
import { DivIcon, type DivIconOptions, type Map as LeafletMap, Marker } from 'leaflet'
import { useEffect } from 'react'
import Supercluster from 'supercluster'
import type { Coordinates } from '@/shell/places/googleMaps'
import { element } from '@/shell/places/tileMap/element'
import { useTileMap } from '@/shell/places/tileMap/TileMap'

export type Pin = {
  /** Distinct among the pins. */
  id: string
  at: Coordinates
  title: string
  /** Made only for pins that are in sight. */
  icon: () => DivIconOptions
  zIndex?: number
  onClick?: () => void
  /** Opens at a click. */
  popup?: () => HTMLElement
}

/** Pins on a tile map; where many stand close together, one circle counts them until somebody comes nearer. */
export function GroupedPins({ pins }: { pins: Pin[] }) {
  const map = useTileMap()
  // Pins are compared as an array object: a new array with equal pins builds the index and all
  // markers anew.
  useEffect(() => showGrouped(map, pins), [map, pins])
  return null
}

/**
 * The radius is in pixels. Four pins close together stay single, five become a circle, and from
 * zoom 16 on nothing is grouped.
 */
const GROUPS = { radius: 48, maxZoom: 15, minPoints: 5 }

function showGrouped(map: LeafletMap, pins: Pin[]): () => void {
  // GeoJSON puts the longitude first, Leaflet the latitude.
  const groups = new Supercluster<{ pin: Pin }>(GROUPS).load(
    pins.map(pin => ({
      type: 'Feature',
      properties: { pin },
      geometry: { type: 'Point', coordinates: [pin.at.lng, pin.at.lat] },
    })),
  )
  const shown = new Map<string, Marker>()

  const draw = () => {
    // A fifth more on each side, so that pins just beyond the edge are there before a short move
    // reaches them.
    const sight = map.getBounds().pad(0.2)
    const found = groups.getClusters(
      [sight.getWest(), sight.getSouth(), sight.getEast(), sight.getNorth()],
      Math.round(map.getZoom()),
    )
    // Holds functions, not markers: `icon` then runs only for pins that were not shown yet.
    const wanted = new Map<string, () => Marker>()
    for (const { properties, geometry } of found) {
      const [lng, lat] = geometry.coordinates as [number, number]
      if ('pin' in properties) wanted.set(properties.pin.id, () => pinMarker(properties.pin))
      else {
        const { cluster_id, point_count } = properties
        const comeNearer = () => map.setView([lat, lng], groups.getClusterExpansionZoom(cluster_id))
        // The prefix keeps group numbers apart from pin ids, as both are keys of the same map.
        wanted.set(`group ${cluster_id}`, () => groupMarker({ lat, lng }, point_count, comeNearer))
      }
    }
    for (const [id, marker] of shown) {
      if (wanted.has(id)) continue
      marker.remove()
      shown.delete(id)
    }
    for (const [id, make] of wanted) if (!shown.has(id)) shown.set(id, make().addTo(map))
  }

  map.on('moveend', draw)
  // No move has happened yet, so the first drawing is called by hand.
  draw()
  return () => {
    map.off('moveend', draw)
    for (const marker of shown.values()) marker.remove()
  }
}

function pinMarker({ at, title, icon, zIndex, onClick, popup }: Pin): Marker {
  const marker = named(new Marker(at, { icon: new DivIcon(icon()), title, zIndexOffset: zIndex }), title)
  if (onClick) marker.on('click', onClick)
  if (popup) marker.bindPopup(popup)
  return marker
}

function groupMarker(at: Coordinates, count: number, comeNearer: () => void): Marker {
  const circle = element(
    'flex size-11 items-center justify-center rounded-full border-2 border-white bg-primary-fill font-semibold text-primary-foreground text-sm shadow-md',
    String(count),
  )
  // The empty class name drops Leaflet's own white box, and the size lets it centre the circle on
  // its point.
  const icon = new DivIcon({ html: circle, className: '', iconSize: [44, 44] })
  const title = `${count} aquí: acercar`
  return named(new Marker(at, { icon, title }), title).on('click', comeNearer)
}

/** Screen readers would say the signs on it. Whoever speaks to the device may name it by the words in sight, too. */
const named = (marker: Marker, name: string) =>
  marker.on('add', () => {
    // The element exists only once the marker is on the map, hence the wait for `add`.
    const box = marker.getElement()
    const words = box?.textContent?.match(/[\p{L}\d-]+/gu)?.join(' ') ?? ''
    // A group of 7 shows "7", which "7 aquí: acercar" already contains, so the title stays as it
    // is; words missing from it are added after a comma.
    box?.setAttribute('aria-label', name.includes(words) ? name : `${name}, ${words}`)
  })
