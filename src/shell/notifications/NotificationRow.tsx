/*
 * Renders one notification as a list item: a wide button with title, message and age, a dot while
 * it is unread, and a remove button when the caller passes `onRemove`. The row keeps no state:
 * both clicks go to the caller's callbacks, and the look follows from `leida`.
 */
import clsx from 'clsx'
import { X } from 'lucide-react'
import { elapsedTime } from '@/shell/notifications/elapsedTime'
import type { AppNotification } from '@/shell/notifications/notification'

/** Many titles begin with a sign of their own, which says more than the one of their kind. */
const BRINGS_SIGN = /^\p{Extended_Pictographic}/u

type NotificationRowProps = {
  entry: AppNotification
  /** The sign of this kind of notification. */
  emoji: string
  onOpen: () => void
  /**
   * Without it the row has no remove button, and the dot moves to the edge.
   */
  onRemove?: () => void
}

/**
 * The dot and the remove button lie absolutely over the row, so the opening button keeps room on
 * its right: `pr-16` for both, `pr-10` for the dot alone. The remove button is a sibling of the
 * opening one because buttons can't nest, so pressing it doesn't open the entry too.
 */
export function NotificationRow({ entry, emoji, onOpen, onRemove }: NotificationRowProps) {
  const { titulo, mensaje, timestamp, leida } = entry
  return (
    <li className={clsx('group relative flex', leida ? 'hover:bg-muted' : 'bg-info-soft dark:bg-info/10')}>
      <button
        type="button"
        onClick={onOpen}
        className={clsx(
          'flex min-w-0 flex-1 flex-col gap-0.5 py-2.5 pl-4 text-left outline-offset-[-2px]',
          onRemove ? 'pr-16' : 'pr-10',
        )}
      >
        <span className={clsx('max-w-full truncate', !leida && 'font-medium')}>
          {!BRINGS_SIGN.test(titulo) && <span aria-hidden>{emoji} </span>}
          <span>{titulo}</span>
        </span>
        <span className="line-clamp-2 max-w-full break-words text-muted-foreground">{mensaje}</span>
        <time dateTime={timestamp} className="text-muted-foreground text-xs tabular-nums">
          {elapsedTime(timestamp)}
        </time>
      </button>
      {!leida && (
        <span
          role="img"
          aria-label="Sin leer"
          className={clsx(
            'pointer-events-none absolute top-1/2 size-2 -translate-y-1/2 rounded-full bg-info',
            onRemove ? 'right-12' : 'right-4',
          )}
        />
      )}
      {onRemove && (
        <button
          type="button"
          aria-label={`Quitar: ${titulo}`}
          onClick={onRemove}
          // Fingers don't hover: what they can press is always in sight.
          className="absolute top-1/2 right-0.5 flex size-10 -translate-y-1/2 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground focus-visible:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
        >
          <X className="size-4" />
        </button>
      )}
    </li>
  )
}
