/*
 * Draws the arrow for an attendance mark and holds the colour classes for each tone.
 */
import clsx from 'clsx'
import { LogIn, LogOut } from 'lucide-react'
import { type AttendanceMarkKind, MARKS, type MarkTone } from '@/hr/model/attendance'

/**
 * Class names are written out whole because Tailwind finds them by scanning the source; names
 * built from a tone would get no styles.
 */
const INKS: Record<MarkTone, string> = {
  success: 'text-success-ink',
  warning: 'text-warning-ink',
  info: 'text-info-ink',
  error: 'text-error-ink',
}

export const MARK_PANELS: Record<MarkTone, string> = {
  success: 'border-success/30 bg-success-soft',
  warning: 'border-warning/30 bg-warning-soft',
  info: 'border-info/30 bg-info-soft',
  error: 'border-error/30 bg-error-soft',
}

/** Coming in or going out, in the colour of its mark. */
export function MarkIcon({ kind, className }: { kind: AttendanceMarkKind; className?: string }) {
  // The prefix is what counts, so any kind that doesn't begin with "entrada" gets the leaving
  // arrow.
  const Icon = kind.startsWith('entrada') ? LogIn : LogOut
  return <Icon className={clsx('shrink-0', INKS[MARKS[kind].tone], className)} aria-hidden />
}
