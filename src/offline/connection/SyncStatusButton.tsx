/*
 * Turns the flags and counts of the synchronisation into one button. `lookOf` picks icon, colour
 * and label by the first state that applies, and the component adds the count of what waits. Wide
 * screens show the label with a number beside it; phones hide both and show the waiting text
 * instead. Other props go on to the `button` element, so a parent can use it as a trigger.
 */
import clsx from 'clsx'
import {
  Cloud,
  CloudAlert,
  CloudOff,
  CloudUpload,
  type LucideIcon,
  RefreshCw,
  TriangleAlert,
} from 'lucide-react'
import type { ComponentProps } from 'react'
import { counted } from '@/lib/format'
import { buttonClass } from '@/ui/Button'

/**
 * Tints for phones alone, where the label is hidden and colour has to help tell a conflict from
 * work that merely waits.
 */
const CHIP = {
  error: 'max-phone:bg-error-soft max-phone:text-error-ink',
  warning: 'max-phone:bg-warning-soft max-phone:text-warning-ink',
}

export type SyncState = {
  isOnline: boolean
  isSyncing: boolean
  /**
   * Shows only when connected, idle and with both counts at zero; the other states come before it.
   */
  isFailing?: boolean
  conflicts: number
  pending: number
}

/** The state in one word. Phones have room for words only where something waits. */
export function SyncStatusButton({
  isOnline,
  isSyncing,
  isFailing,
  conflicts,
  pending,
  className,
  ...rest
}: SyncState & ComponentProps<'button'>) {
  const { icon: Icon, color, label } = lookOf({ isOnline, isSyncing, isFailing, conflicts, pending })
  const isWaiting = conflicts + pending > 0
  // Conflicts win here as in `lookOf`. With 1 conflict and 2 pending, phones read "1 conflicto"
  // while the number on wide screens is 3.
  const waiting = conflicts ? counted(conflicts, 'conflicto') : `${pending} por enviar`
  // The spoken name gets the count only where the label lacks it: "Sin conexión, 1 por enviar",
  // but plain "1 pendiente". `rest` is spread last, so a parent's own `aria-label` or `type` would
  // win.
  return (
    <button
      type="button"
      aria-label={isWaiting && (!isOnline || isSyncing) ? `${label}, ${waiting}` : label}
      className={clsx(
        buttonClass({ variant: 'ghost' }),
        'shrink-0 px-2 max-phone:h-9 max-phone:px-2.5',
        isWaiting && CHIP[conflicts ? 'error' : 'warning'],
        className,
      )}
      {...rest}
    >
      <Icon className={clsx(isSyncing && isOnline && 'animate-spin', color)} />
      <span className="max-phone:hidden">{label}</span>
      {isWaiting && (
        <>
          <span className="phone:hidden">{waiting}</span>
          <span
            className={clsx(
              'min-w-5 rounded-full px-1.5 py-1 text-2xs leading-none tabular-nums max-phone:hidden',
              conflicts ? 'bg-error-fill text-white' : 'bg-muted text-foreground',
            )}
          >
            {pending + conflicts}
          </span>
        </>
      )}
    </button>
  )
}

type Look = { icon: LucideIcon; color: string; label: string }

/**
 * The order is the rule: a lost connection hides a running sync, which hides conflicts, which hide
 * pending work. Moving a line changes what the user is told first.
 */
function lookOf({ isOnline, isSyncing, isFailing, conflicts, pending }: SyncState): Look {
  if (!isOnline) return { icon: CloudOff, color: 'text-warning', label: 'Sin conexión' }
  if (isSyncing) return { icon: RefreshCw, color: 'text-info', label: 'Sincronizando...' }
  if (conflicts) return { icon: TriangleAlert, color: 'text-error', label: counted(conflicts, 'conflicto') }
  if (pending) return { icon: CloudUpload, color: 'text-warning', label: counted(pending, 'pendiente') }
  if (isFailing) return { icon: CloudAlert, color: 'text-warning', label: 'Sin sincronizar' }
  return { icon: Cloud, color: 'text-success', label: 'Sincronizado' }
}
