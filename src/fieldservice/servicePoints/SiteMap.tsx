/*
 * Draws a site on the map; without a known position `lat` and `lng` are undefined, and the written
 * address is still passed.
 */
import { positionOf } from '@/fieldservice/model/place'
import { type Site, siteAddress } from '@/fieldservice/model/sites'
import { GoogleMap } from '@/shell/places/GoogleMap'

export function SiteMap({ site }: { site: Site }) {
  const position = positionOf(site)
  return (
    <GoogleMap
      address={siteAddress(site)}
      lat={position?.lat}
      lng={position?.lng}
      markerTitle={site.nombre}
      className="h-80 w-full rounded-md"
    />
  )
}
