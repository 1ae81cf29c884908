/*
 * Draws a line about tickets whose sites have no coordinates: the total, the first few sites by
 * name, and how many more there are. With no such sites it draws nothing.
 */
import { Link } from '@inertiajs/react'
import type { UnplacedSite } from '@/fieldservice/maps/mapRecord'
import { counted } from '@/lib/format'
import { can } from '@/lib/user'
import { useTenantId } from '@/lib/useTenantId'
import { useUser } from '@/lib/useUser'

const FEW = 4

/** Work that stands nowhere on the map would be forgotten. Each name leads to where its place is entered. */
export function UnplacedSites({ sites }: { sites: UnplacedSite[] }) {
  const empresa = useTenantId()
  const user = useUser()
  if (sites.length === 0) return null
  // Adds up tickets, not sites: two sites with 3 and 2 tickets make 5.
  const count = sites.reduce((sum, { tickets }) => sum + tickets, 0)
  // Six sites leave 2 for the closing words; three give -1, and those words stay away.
  const rest = sites.length - FEW
  const addressOf = ({ punto_servicio_id, cliente_id }: UnplacedSite) => {
    // The service point's page is preferred over the client's. Without the permission for it the
    // result is false and the name stands as plain text; it doesn't fall back to the client's
    // page.
    if (punto_servicio_id)
      return (
        can(user, 'ver puntos de servicio field service') &&
        route('fieldservice.puntos-servicio.edit', { empresa, puntosServicio: punto_servicio_id })
      )
    return (
      can(user, 'ver clientes field service') &&
      route('fieldservice.clientes.edit', { empresa, cliente: cliente_id })
    )
  }
  return (
    <p className="border-border border-b px-4 py-2 text-muted-foreground">
      {counted(count, 'ticket')} fuera del mapa, sin coordenadas:{' '}
      {sites.slice(0, FEW).map((site, index) => {
        const address = addressOf(site)
        return (
          <span key={`${site.punto_servicio_id} ${site.cliente_id}`}>
            {index > 0 && ', '}
            {address ? (
              <Link href={address} className="text-primary-ink underline">
                {site.nombre}
              </Link>
            ) : (
              site.nombre
            )}
          </span>
        )
      })}
      {rest > 0 && ` y ${counted(rest, 'lugar', 'lugares')} más`}
    </p>
  )
}
