import { router } from '@inertiajs/react'
import { useEffect, useRef } from 'react'
import { request } from '@/lib/http'
import { routeIfKnown } from '@/lib/routes'
import { tenantId } from '@/lib/user'
import { useUser } from '@/lib/useUser'
import { useBusy } from '@/shell/forms/useBusy'
import { appToast } from '@/ui/toast'

const REASONS: Record<number, string> = {
  403: 'No tienes permisos para crear puntos de servicio.',
  404: 'Comercio no encontrado para importar.',
}

/**
 * Takes a merchant over into field service: the server prepares the data, the form of a new service point shows them.
 * `copy` is missing where this server has no field service.
 */
export function useServicePointCopy(codigo_comercio: string) {
  const empresa = tenantId(useUser())
  const address = empresa && routeIfKnown('fieldservice.api.puntos-servicio.importar-comercio', { empresa })
  const form =
    empresa &&
    routeIfKnown('fieldservice.puntos-servicio.create', { empresa, from_comercio: codigo_comercio })
  const { busy, run } = useBusy<void>()
  // Whoever went on to another page isn't called back by a late answer.
  const leaving = useRef<AbortController>(undefined)
  useEffect(() => () => leaving.current?.abort(), [])

  if (!address || !form) return { busy }
  const copy = () =>
    run(async () => {
      leaving.current = new AbortController()
      const { signal } = leaving.current
      const reply = await request<{ punto?: unknown }>('POST', address, {
        body: { codigo_comercio },
        signal,
      }).catch(() => undefined)
      if (signal.aborted) return
      if (reply?.ok && reply.data?.punto) return router.visit(form)
      appToast.error(REASONS[reply?.status ?? 0] ?? 'Error al preparar la migración. Intenta de nuevo.')
    })
  return { busy, copy }
}
