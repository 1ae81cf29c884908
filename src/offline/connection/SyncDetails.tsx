/*
 * Lays out the panel behind the sync button: connection, figures, waiting requests, refused
 * records and the button to synchronise. The figures arrive as props, worked out once by the
 * popover so that button and panel agree; the refused records are read here through their own
 * hook. Control goes back up by `onSynchronise`, while both ways to the conflicts use
 * `showConflicts`, which leaves for another page. It is the default export because the popover
 * loads it by a dynamic import and takes `default` from it.
 */
import clsx from 'clsx'
import { RefreshCw } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatRelative } from '@/lib/relativeTime'
import { recordName } from '@/offline/conflicts/recordFields'
import { tableLabel } from '@/offline/conflicts/tableLabels'
import { useRefused } from '@/offline/conflicts/useRefused'
import { showConflicts } from '@/offline/connection/catchUp'
import type { SyncState } from '@/offline/connection/SyncStatusButton'
import { WaitingRequests } from '@/offline/connection/WaitingRequests'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'

type SyncDetailsProps = SyncState & {
  /**
   * Null before a first synchronisation, which the panel words as "Nunca".
   */
  lastSync: string | null
  /** When the page on screen is a copy of the device: the time of it. */
  copyTime: number | undefined
  /**
   * Counted in `pending` already, next to local records and unsent input. With one record and one
   * request the figure says 2 and the list has one row.
   */
  requests: QueuedRequest[]
  /**
   * Its promise isn't awaited here: `isSyncing` has to come back as true to lock the button while
   * the work runs.
   */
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
  // The first three figures stand even at zero, but the row for the copy needs a `copyTime`.
  // Without a connection the button is locked, since nothing could be sent.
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
      <RefusedRows />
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

/** Records of the local database that the server didn't take; the page of conflicts has them in full. */
function RefusedRows() {
  const { refused } = useRefused()
  // Leaves out the heading and the button too, not only the list.
  if (refused.length === 0) return null
  // A record without a name shows its table alone: `filter(Boolean)` drops the empty part before
  // the join, so no separator is left hanging.
  return (
    <section>
      <h3 className="font-medium text-muted-foreground text-xs">El servidor no aceptó</h3>
      <ul className="-mx-1 mt-1 max-h-48 overflow-y-auto px-1">
        {refused.map(({ table, record }) => (
          <li key={record._offline_id} className="py-1">
            <p className="line-clamp-2 break-words">
              {[tableLabel(table), recordName(record)].filter(Boolean).join(' · ')}
            </p>
            <p className="text-error-ink text-xs">{record._refusal}</p>
          </li>
        ))}
      </ul>
      <Button variant="outline" className="mt-1 w-full" onClick={showConflicts}>
        Corregir o descartar
      </Button>
    </section>
  )
}

/**
 * `emphasis` takes false so that a caller can write `conflicts > 0 && 'text-error-ink'` and get a
 * plain figure at zero.
 */
type FigureProps = { label: string; emphasis?: string | false; children: ReactNode }

function Figure({ label, emphasis, children }: FigureProps) {
  // Bold type and colour come together or not at all, as `clsx` gets them in one list behind the
  // same condition.
  return (
    <div className="flex items-baseline justify-between gap-3">
      <dt className="text-muted-foreground">{label}</dt>
      <dd className={clsx('text-right tabular-nums', emphasis && ['font-semibold', emphasis])}>{children}</dd>
    </div>
  )
}
