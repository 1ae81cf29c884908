/*
 * Draws a shared place with its name and address, and a link to the map when both coordinates are
 * usable. The name falls back to the message's text and then to a general word.
 */
import { MapPin } from 'lucide-react'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { firstText } from '@/messaging/thread/body/payload'
import { OutsideLink } from '@/ui/OutsideLink'

export function LocationContent({ message }: ContentProps) {
  const { location_latitude, location_longitude, location_name, location_address, contenido } = message
  // `Number` turns null and '' into 0, which would put a missing point at 0,0 on the map. NaN
  // marks it as absent, and one absent half is enough to hide the link. '-12.05' and '-77.04' give
  // 'q=-12.05,-77.04'.
  const point = [location_latitude, location_longitude].map(value =>
    value == null || value === '' ? Number.NaN : Number(value),
  )
  const address = firstText(location_address)
  return (
    <div className="flex items-start gap-2.5 py-1">
      <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-error-soft text-error-ink">
        <MapPin className="size-5" aria-hidden />
      </span>
      <p className="wrap-anywhere min-w-0 flex-1">
        <span className="block font-medium">{firstText(location_name, contenido, 'Ubicación')}</span>
        {address && <span className="block text-muted-foreground text-xs">{address}</span>}
        {point.every(Number.isFinite) && (
          <OutsideLink address={`https://www.google.com/maps?q=${point.join(',')}`}>
            Ver en el mapa
          </OutsideLink>
        )}
      </p>
    </div>
  )
}
