import { routeIfKnown } from '@/lib/routes'

const PORTALS = ['soporte.cliente', 'fieldservice.portal']

/** The home of the customers' portal that an address belongs to; nothing for the staff's own pages. */
export function portalHome(address = window.location.href): string | undefined {
  const path = (url: string) => new URL(url, window.location.href).pathname
  return PORTALS.map(name => routeIfKnown(`${name}.dashboard`)).find(
    home => home !== undefined && `${path(address)}/`.startsWith(`${path(home)}/`),
  )
}
