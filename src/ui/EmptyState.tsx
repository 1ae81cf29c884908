/*
 * Centres an icon and a title, with a description and an action beneath where given. The icon is
 * hidden from screen readers, so the title has to carry the message by itself.
 */
import { Inbox, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

type EmptyStateProps = { icon?: LucideIcon; title: string; description?: string; action?: ReactNode }

export function EmptyState({ icon: Icon = Inbox, title, description, action }: EmptyStateProps) {
  return (
    <div className="flex flex-col items-center gap-1 px-6 py-14 text-center">
      <Icon className="mb-2 size-7 text-muted-foreground/70" strokeWidth={1.5} aria-hidden />
      <p className="font-medium">{title}</p>
      {description && <p className="max-w-sm text-muted-foreground">{description}</p>}
      {action && <div className="mt-3">{action}</div>}
    </div>
  )
}
