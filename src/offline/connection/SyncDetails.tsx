import clsx from 'clsx'
import { RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatRelative } from '@/lib/relativeTime'
import { showConflicts } from '@/offline/connection/catchUp'
import type { SyncState } from '@/offline/connection/SyncStatusButton'
import { WaitingRequests } from '@/offline/connection/WaitingRequests'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type SyncDetailsProps = SyncState & {
  lastSync: string | null
  /** When the page on screen is a copy of the device: the time of it. */
  copyTime: number | undefined
  requests: QueuedRequest[]
  onSynchronise: () => void
}

export default function SyncDetails({
  isOnline,
  isSyncing,
  conflicts,
  pending,
  lastSync,
  copyTime,
  requests,
  onSynchronise,
}: SyncDetailsProps) {
  return (
    <div className="flex flex-col gap-3 p-4">
      <header className="flex items-center justify-between gap-2">
        <h2 className="font-semibold">Estado de sincronización</h2>
        <Badge tone={isOnline ? 'success' : 'warning'}>{isOnline ? 'Online' : 'Offline'}</Badge>
      </header>
      <dl className="flex flex-col gap-1.5">
        <Figure label="Última sincronización">{formatRelative(lastSync, 'Nunca')}</Figure>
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
      <Button className="w-full" disabled={!isOnline || isSyncing} onClick={onSynchronise}>
        <RefreshCw className={clsx(isSyncing && 'animate-spin')} />
        {isSyncing ? 'Sincronizando...' : 'Sincronizar ahora'}
      </Button>
    </div>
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
