import { usePage } from '@inertiajs/react'
import type { ReactNode } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { OfflineBanner } from '@/offline/connection/OfflineBanner'
import { ReconnectSync } from '@/offline/connection/ReconnectSync'
import { OfflineDatabaseProvider } from '@/offline/hooks/OfflineDatabaseProvider'
import { GatewayDisconnectedAlert } from '@/shell/alerts/GatewayDisconnectedAlert'
import { Companions } from '@/shell/Companions'
import { DeskFrame } from '@/shell/frame/DeskFrame'
import { PhoneFrame } from '@/shell/frame/PhoneFrame'
import { useCurrentModule } from '@/shell/navigation/useCurrentModule'
import { useIsMobileViewport } from '@/shell/navigation/useIsMobileViewport'
import { useNavigation } from '@/shell/navigation/useNavigation'
import { useChatBadges } from '@/shell/notifications/useChatBadges'
import { usePermissionLiveReload } from '@/shell/realtime/usePermissionLiveReload'
import { ThemeProvider } from '@/shell/theme/ThemeProvider'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { VersionChecker } from '@/shell/VersionChecker'
import { AskDialog } from '@/ui/ask'

/** The frame around every staff screen. It is mounted once and stays while screens come and go. */
export function StaffFrame({ children }: { children: ReactNode }) {
  const { auth, permissionRouteMap, branding } = usePage<SharedPageProps>().props
  const navigation = useNavigation(permissionRouteMap, auth, useChatBadges())
  const modules = useCurrentModule()
  const live = usePermissionLiveReload()
  useFlashMessages()

  const Frame = useIsMobileViewport() ? PhoneFrame : DeskFrame
  return (
    <ThemeProvider branding={branding}>
      <OfflineDatabaseProvider>
        <OfflineBanner />
        <ReconnectSync />
        <Frame navigation={navigation} modules={modules} live={live} user={auth?.user ?? null}>
          {children}
        </Frame>
        <GatewayDisconnectedAlert />
        <VersionChecker />
        <AskDialog />
        <Companions />
      </OfflineDatabaseProvider>
    </ThemeProvider>
  )
}
