import type { ReactNode } from 'react'
import type { DialogProps } from '@/ui/floating/Dialog'
import { onDemand } from '@/ui/onDemand'

/**
 * A modal dialog; on phones it stands at the bottom, where the thumb is. Its first control has the focus, or the one
 * marked `data-first-focus`.
 */
export const Dialog = onDemand<DialogProps>(() => import('@/ui/floating/Dialog').then(({ Dialog }) => Dialog))

export function DialogFooter({ children }: { children: ReactNode }) {
  return (
    <footer className="flex justify-end gap-2 px-5 pt-1 pb-5 max-phone:flex-col-reverse max-phone:pb-[max(1.25rem,env(safe-area-inset-bottom))]">
      {children}
    </footer>
  )
}
