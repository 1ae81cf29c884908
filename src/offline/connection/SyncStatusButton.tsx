import clsx from 'clsx'
import { Cloud, CloudOff, CloudUpload, type LucideIcon, RefreshCw, TriangleAlert } from 'lucide-react'
import type { ComponentProps } from 'react'
import { buttonClass } from '@/ui/Button'

/** Phones: where a screen's header needs the room, the words wrap out of sight and the number stays. */
const CHIP =
  'max-phone:min-w-14 max-phone:shrink-[999999] max-phone:flex-wrap max-phone:content-start max-phone:gap-y-4 max-phone:overflow-hidden max-phone:py-2'
const CHIP_TONE = {
  error: 'max-phone:bg-error-soft max-phone:text-error-ink',
  warning: 'max-phone:bg-warning-soft max-phone:text-warning-ink',
}

export type SyncState = { isOnline: boolean; isSyncing: boolean; conflicts: number; pending: number }

/** The state in one word. Phones have room for words only where something waits. */
export function SyncStatusButton({
  isOnline,
  isSyncing,
  conflicts,
  pending,
  className,
  ...rest
}: SyncState & ComponentProps<'button'>) {
  const { icon: Icon, color, label } = lookOf({ isOnline, isSyncing, conflicts, pending })
  const waiting = conflicts || pending
  const words = conflicts ? plural(conflicts, 'conflicto') : 'por enviar'
  return (
    <button
      type="button"
      aria-label={waiting && (!isOnline || isSyncing) ? `${label}, ${waiting} ${words}` : label}
      className={clsx(
        buttonClass({ variant: 'ghost' }),
        'shrink-0 px-2 max-phone:h-9 max-phone:px-2.5',
        waiting > 0 && [CHIP, CHIP_TONE[conflicts ? 'error' : 'warning']],
        className,
      )}
      {...rest}
    >
      <Icon className={clsx(isSyncing && isOnline && 'animate-spin', color)} />
      <span className="max-phone:hidden">{label}</span>
      {waiting > 0 && (
        <>
          <span className="phone:hidden">{waiting}</span>
          <span className="-ml-1 phone:hidden">{words}</span>
          <span
            className={clsx(
              'min-w-5 rounded-full px-1.5 py-1 text-2xs leading-none tabular-nums max-phone:hidden',
              conflicts ? 'bg-error text-white' : 'bg-muted text-foreground',
            )}
          >
            {pending + conflicts}
          </span>
        </>
      )}
    </button>
  )
}

function lookOf({ isOnline, isSyncing, conflicts, pending }: SyncState): {
  icon: LucideIcon
  color: string
  label: string
} {
  if (!isOnline) return { icon: CloudOff, color: 'text-warning', label: 'Sin conexión' }
  if (isSyncing) return { icon: RefreshCw, color: 'text-info', label: 'Sincronizando...' }
  if (conflicts)
    return {
      icon: TriangleAlert,
      color: 'text-error',
      label: `${conflicts} ${plural(conflicts, 'conflicto')}`,
    }
  if (pending)
    return { icon: CloudUpload, color: 'text-warning', label: `${pending} ${plural(pending, 'pendiente')}` }
  return { icon: Cloud, color: 'text-success', label: 'Sincronizado' }
}

const plural = (amount: number, word: string) => (amount === 1 ? word : `${word}s`)
