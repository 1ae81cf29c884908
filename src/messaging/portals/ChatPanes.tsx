import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { Vista } from '@/messaging/portals/useChatPanes'

type ChatPanesProps = {
  vista: Vista
  lista: ReactNode
  conversacion: ReactNode
  /** What stands over both. */
  children?: ReactNode
  /** Gives them their height. */
  className?: string
}

/** The list and the open conversation side by side. Beside the portal's menu tablets have room for one of the two only. */
export const ChatPanes = ({ vista, lista, conversacion, children, className }: ChatPanesProps) => (
  <section aria-label="Chat" className={clsx('card relative flex min-h-80 overflow-hidden', className)}>
    <div
      className={clsx(
        'flex w-80 shrink-0 flex-col border-border border-r max-lg:w-full max-lg:border-r-0',
        vista === 'chat' && 'max-lg:hidden',
      )}
    >
      {lista}
    </div>
    <div className={clsx('chat-window flex min-w-0 flex-1 flex-col', vista === 'lista' && 'max-lg:hidden')}>
      {conversacion}
    </div>
    {children}
  </section>
)
