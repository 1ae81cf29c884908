import { usePage } from '@inertiajs/react'
import { type CSSProperties, type ReactNode, useEffect } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { OfflineBanner } from '@/offline/connection/OfflineBanner'
import { ReconnectSync } from '@/offline/connection/ReconnectSync'
import { OfflineDatabaseProvider } from '@/offline/hooks/OfflineDatabaseProvider'
import { startServiceWorker } from '@/offline/install/serviceWorker'
import { ThemeProvider } from '@/shell/theme/ThemeProvider'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { AskDialog } from '@/ui/ask'

/** There are no shortcuts at the foot of the window. */
const ROOM = { '--foot': 'env(safe-area-inset-bottom)', '--dock': '0px' } as CSSProperties

/** A visit is closed without the navigation around it. What waits on the device still goes out, and is told. */
export function ClosingFrame({ children }: { children: ReactNode }) {
  const { branding } = usePage<SharedPageProps>().props
  useFlashMessages()
  // Whoever comes straight to a closing, by a link, has no menu that does it.
  useEffect(() => void startServiceWorker(), [])
  return (
    <ThemeProvider branding={branding}>
      <OfflineDatabaseProvider>
        <OfflineBanner />
        <ReconnectSync />
        <div style={ROOM} className="mx-auto min-h-[calc(100dvh-var(--banner))] max-w-3xl pb-(--band)">
          {children}
        </div>
        <AskDialog />
      </OfflineDatabaseProvider>
    </ThemeProvider>
  )
}
