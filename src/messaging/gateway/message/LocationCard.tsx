/*
 * Shows a shared place as a card with a map, its address or name, and a way to Google Maps. The
 * card's body is built first and then wrapped in a link if there is a target. The picture needs
 * coordinates, while the link can also come from the address that was sent.
 */
import { usePage } from '@inertiajs/react'
import { MapPin } from 'lucide-react'
import { useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { webAddress } from '@/lib/webAddress'
import { type Fields, firstText, textOf } from '@/messaging/thread/body/payload'

const MAP = 'https://maps.googleapis.com/maps/api/staticmap'

/** A place that somebody shared; a press shows it on the map. */
export function LocationCard({ metadata }: { metadata: Fields }) {
  const { googleMapsApiKey } = usePage<SharedPageProps>().props
  // Set when the map picture doesn't load; the pin then takes its place while the card stays
  // mounted.
  const [isBroken, setBroken] = useState(false)
  const { latitude, longitude, maps_url, address, name } = metadata
  // Both coordinates or none: the texts '-33.45' and '-70.66' give '-33.45,-70.66', and one alone
  // gives null.
  const point = textOf(latitude) && textOf(longitude) ? `${textOf(latitude)},${textOf(longitude)}` : null
  // An address made from the coordinates wins; maps_url comes with the message and goes through
  // webAddress first.
  const target = point
    ? `https://www.google.com/maps?${new URLSearchParams({ q: point })}`
    : webAddress(textOf(maps_url))
  const place = firstText(address, name)
  // Built even without a point, but used only when there is one. With no API key the spread adds
  // nothing, so the parameter is left out instead of being sent empty.
  const picture = new URLSearchParams({
    center: point ?? '',
    zoom: '15',
    size: '300x200',
    markers: `color:red|${point}`,
    ...(googleMapsApiKey && { key: googleMapsApiKey }),
  })
  const card = (
    <>
      {point && !isBroken ? (
        <img
          src={`${MAP}?${picture}`}
          alt="Mapa de la ubicación"
          loading="lazy"
          onError={() => setBroken(true)}
          className="h-40 w-full bg-muted object-cover"
        />
      ) : (
        <span className="flex h-24 items-center justify-center bg-muted text-error">
          <MapPin className="size-8" aria-hidden />
        </span>
      )}
      <span className="block px-2.5 py-2">
        <span className="block font-medium">📍 Ubicación compartida</span>
        {place && <span className="wrap-anywhere block text-muted-foreground text-xs">{place}</span>}
        <span className="text-primary-ink text-xs">Abrir en Google Maps →</span>
      </span>
    </>
  )
  const look = 'my-0.5 block w-72 max-w-full overflow-hidden rounded-md border border-border bg-card'
  // With nowhere to go the card is a plain block, not a link without an address.
  if (!target) return <div className={look}>{card}</div>
  return (
    <a href={target} target="_blank" rel="noopener noreferrer" className={look}>
      {card}
    </a>
  )
}
