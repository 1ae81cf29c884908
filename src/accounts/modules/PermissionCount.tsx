/*
 * Shows a key and a number on a button, with the permission names listed in its tooltip. The
 * button does nothing when pressed; it gives the tooltip something that can take focus, and its
 * label puts the bare number into words.
 */
import { KeyRound } from 'lucide-react'
import { counted } from '@/lib/format'
import { Tooltip } from '@/ui/Tooltip'

type PermissionCountProps = {
  title: string
  /**
   * The names double as React keys, so one module must not list a name twice.
   */
  permissions: string[]
  side: 'bottom' | 'right'
  outlined?: boolean
}

/** How many permissions hang on a module; their names show under the pointer. */
export function PermissionCount({ title, permissions, side, outlined }: PermissionCountProps) {
  // Without permissions nothing is drawn, not even a zero, so callers needn't check first.
  if (!permissions.length) return null
  return (
    <Tooltip
      side={side}
      text={
        <>
          {title}
          <ul className="mt-1 list-disc pl-4">
            {permissions.map(name => (
              <li key={name}>{name}</li>
            ))}
          </ul>
        </>
      }
    >
      <button
        type="button"
        aria-label={counted(permissions.length, 'permiso')}
        className={
          outlined
            ? 'inline-flex h-[1.375rem] items-center gap-1.5 rounded-[6px] border border-border px-2 font-medium text-muted-foreground text-xs tabular-nums'
            : 'inline-flex items-center gap-1 rounded-sm text-muted-foreground text-xs tabular-nums'
        }
      >
        <KeyRound className="size-3.5" aria-hidden />
        {permissions.length}
      </button>
    </Tooltip>
  )
}
