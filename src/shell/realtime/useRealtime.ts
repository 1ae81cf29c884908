import { router } from '@inertiajs/react'
import { useChannel } from '@/lib/useChannel'
import { useGatheredReload } from '@/shell/realtime/gatheredReload'

type RealtimeReloadOptions = {
  autoRefresh?: boolean
  /** The props to ask for; none means all of them. */
  only?: string[]
  preserveState?: boolean
  preserveScroll?: boolean
}

/** Tells the caller of an event on a private channel, and brings the page up to date. */
export function useRealtimeReload<Data = unknown>(
  channel: string,
  event: string,
  callback?: (data: Data) => void,
  options: RealtimeReloadOptions = {},
): void {
  const { autoRefresh = true, ...reload } = options
  useChannel<Record<string, Data>>('private', channel, {
    [event]: data => {
      callback?.(data)
      if (autoRefresh) reloadPage(reload)
    },
  })
}

/**
 * Brings the page up to date whenever the server announces changes to a kind of record, such as `CrmContacto`: once
 * for all that come within a second.
 */
export function useTenantEntityRealtime(entity: string, tenant: number | string | null | undefined): void {
  const reload = useGatheredReload()
  useChannel('private', entity && tenant ? `empresa.${tenant}` : null, {
    [`.${entity}Event`]: reload,
  })
}

function reloadPage({ only = [], preserveState = true, preserveScroll = true }: RealtimeReloadOptions): void {
  // What the user was told about his form stays: this reload isn't his.
  const options = { only, preserveErrors: true }
  if (preserveState && preserveScroll) router.reload(options)
  else router.visit(location.href, { ...options, preserveState, preserveScroll, replace: true, async: true })
}
