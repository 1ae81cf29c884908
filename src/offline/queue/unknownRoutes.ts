import { HttpResponseError } from '@inertiajs/core'
import type { RequestStep } from '@/lib/requestSteps'
import { leadsNowhere } from '@/lib/routes'

const NOT_SENT = 'Este servidor no tiene dónde recibirlo. Recarga la página e inténtalo de nuevo.'

export class UnknownRoute extends Error {}

/** Before a write is laid by: it would wait for an address that there never is. */
export function refuseUnknownRoute(url: string): void {
  if (leadsNowhere(url)) throw new UnknownRoute(NOT_SENT)
}

/** A write whose route the page doesn't know is refused here. A server would say that its record is gone. */
export const toKnownRoutes: RequestStep = async (config, next) => {
  const { method, url } = config
  if (method.toLowerCase() === 'get' || !leadsNowhere(url)) return next(config)
  const response = { status: 422, data: JSON.stringify({ message: NOT_SENT }), headers: {} }
  throw new HttpResponseError(NOT_SENT, response, url)
}
