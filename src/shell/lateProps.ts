import type { VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { useEffect } from 'react'
import { Store, useStore } from '@/lib/store'
import { toast } from '@/ui/toast'

/** Props whose last request failed. */
const failures = new Store<readonly string[]>([])
/** Props that have a place on the page, which says so. */
const awaited = new Set<readonly string[]>()

/** Called once: what the server itself gave up counts as failed until it is asked for again. */
export function noticeFailedReloads(): void {
  router.on('beforeUpdate', ({ detail: { page } }) => {
    const failed = failures.get()
    const rescued = (page.rescuedProps ?? []).filter(name => !failed.includes(name))
    if (rescued.length > 0) failures.set([...failed, ...rescued])
  })
  router.on('start', ({ detail: { visit } }) => {
    const failed = failures.get()
    if (!visit.prefetch && failed.length > 0)
      failures.set(visit.async ? failed.filter(name => !visit.only.includes(name)) : [])
  })
}

/**
 * What a page asks for by itself, once it stands, may fail. The router would lay the server's error over whatever the user
 * is doing.
 */
export function withQuietFailure(options: VisitOptions): VisitOptions {
  if (!options.async || (options.method ?? 'get') !== 'get') return options
  const { only = [], onHttpException, onNetworkError } = options
  const hasPlace = () => [...awaited].some(names => names.some(name => only.includes(name)))
  return {
    ...options,
    onHttpException: response => {
      if (onHttpException?.(response) === false) return false
      if (response.status < 500) return
      if (hasPlace()) failures.set([...failures.get(), ...only])
      else toast.error('No se pudo actualizar la página', { id: 'failed-reload', duration: 5000 })
      return false
    },
    onNetworkError: error => {
      if (hasPlace()) failures.set([...failures.get(), ...only])
      return onNetworkError?.(error)
    },
  }
}

/** For the place of props that come after the page: whether their request failed, and another one. */
export function useLateProps(...names: string[]) {
  const key = names.join()
  useEffect(() => {
    const own = key.split(',')
    awaited.add(own)
    return () => void awaited.delete(own)
  }, [key])
  const failed = useStore(failures)
  const hasFailed = names.some(name => failed.includes(name))
  return { hasFailed, retry: () => router.reload({ only: names }) }
}
