import { usePage } from '@inertiajs/react'
import clsx from 'clsx'
import { RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatRelative } from '@/lib/format'
import { showConflicts } from '@/offline/connection/catchUp'
import { SyncStatusButton } from '@/offline/connection/SyncStatusButton'
import { sendWaiting, useIsSending } from '@/offline/connection/sendWaiting'
import { useNetworkInfo } from '@/offline/connection/useNetworkInfo'
import { WaitingRequests } from '@/offline/connection/WaitingRequests'
import { useOfflineDatabase } from '@/offline/hooks/useOfflineDatabase'
import { useSyncStatus } from '@/offline/hooks/useSyncStatus'
import { useQueuedRequests } from '@/offline/queue/useQueuedRequests'
import { keptAt } from '@/offline/worker/keptPages'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { Popover } from '@/ui/Popover'

/** What waits on this device, always in sight, and the way to send it. */
export function SyncStatusPopover() {
  const { db, isReady } = useOfflineDatabase()
  const { isOnline } = useNetworkInfo()
  const status = useSyncStatus()
  const requests = useQueuedRequests()
  const copyTime = keptAt(usePage())
  const isSyncing = useIsSending() || status.isSyncing
  if (!isReady && requests.length === 0) return null

  const conflicts = status.totalConflicts
  const pending = status.totalPending + requests.length
  const synchronise = async () => {
    if (!isOnline || isSyncing) return
    await sendWaiting()
    await db?.sync().catch(() => undefined)
    await status.refresh()
  }

  return (
    <Popover
      className="w-72 max-phone:w-80"
      trigger={
        <SyncStatusButton isOnline={isOnline} isSyncing={isSyncing} conflicts={conflicts} pending={pending} />
      }
    >
      <div className="flex flex-col gap-3 p-4">
        <header className="flex items-center justify-between gap-2">
          <h2 className="font-semibold">Estado de sincronización</h2>
          <Badge tone={isOnline ? 'success' : 'warning'}>{isOnline ? 'Online' : 'Offline'}</Badge>
        </header>
        <dl className="flex flex-col gap-1.5">
          <Figure label="Última sincronización">{formatRelative(status.lastSync, 'Nunca')}</Figure>
          <Figure label="Cambios pendientes" emphasis={pending > 0 && 'text-warning-ink'}>
            {pending}
          </Figure>
          <Figure label="Conflictos" emphasis={conflicts > 0 && 'text-error-ink'}>
            {conflicts}
          </Figure>
          {copyTime && <Figure label="Página de">{formatRelative(copyTime)}</Figure>}
        </dl>
        <WaitingRequests requests={requests} />
        {conflicts > 0 && (
          <Button variant="outline" className="w-full text-error-ink" onClick={showConflicts}>
            Ver conflictos
          </Button>
        )}
        <Button className="w-full" disabled={!isOnline || isSyncing} onClick={synchronise}>
          <RefreshCw className={clsx(isSyncing && 'animate-spin')} />
          {isSyncing ? 'Sincronizando...' : 'Sincronizar ahora'}
        </Button>
      </div>
    </Popover>
  )
}

type FigureProps = { label: string; emphasis?: string | false; children: ReactNode }

function Figure({ label, emphasis, children }: FigureProps) {
  return (
    <div className="flex items-baseline justify-between gap-3">
      <dt className="text-muted-foreground">{label}</dt>
      <dd className={clsx('text-right tabular-nums', emphasis && ['font-semibold', emphasis])}>{children}</dd>
    </div>
  )
}
