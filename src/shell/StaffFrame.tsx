/*
 * Composes the page that staff screens live in: navigation, a slot for the header, the screen
 * itself, and corners for floating things and notices. Navigation entries are computed once here
 * and handed to whichever navigation fits the viewport. Three of the frame's own elements are kept
 * in state and passed down, so that a screen's header and the companions can be placed in them.
 * The companions stand outside the screen's error boundary, so a screen that fails doesn't take
 * them along.
 */
import { usePage } from '@inertiajs/react'
import { type ReactNode, useState } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { OfflineBanner } from '@/offline/connection/OfflineBanner'
import { ReconnectSync } from '@/offline/connection/ReconnectSync'
import { OfflineDatabaseProvider } from '@/offline/hooks/OfflineDatabaseProvider'
import { HeaderSlot } from '@/shell/AppLayout'
import { Companions } from '@/shell/Companions'
import { ErrorBoundary } from '@/shell/errors/ErrorBoundary'
import { DeskNavigation } from '@/shell/frame/DeskNavigation'
import { FloatingPlaces } from '@/shell/frame/Floating'
import { PhoneNavigation } from '@/shell/frame/PhoneNavigation'
import { TopBar } from '@/shell/frame/TopBar'
import { useFocusOnVisit } from '@/shell/frame/useFocusOnVisit'
import { useStepAside } from '@/shell/frame/useStepAside'
import { useCurrentModule } from '@/shell/navigation/useCurrentModule'
import { useIsMobileViewport } from '@/shell/navigation/useIsMobileViewport'
import { useNavigation } from '@/shell/navigation/useNavigation'
import { useChatBadges } from '@/shell/notifications/useChatBadges'
import { usePermissionLiveReload } from '@/shell/realtime/usePermissionLiveReload'
import { ThemeProvider } from '@/shell/theme/ThemeProvider'
import { useFlashMessages } from '@/shell/useFlashMessages'
import { AskDialog } from '@/ui/ask'

/** The frame around every staff screen. It is mounted once and stays while screens come and go. */
export function StaffFrame({ children }: { children: ReactNode }) {
  // `auth` can be missing, which is why the top bar gets `null` in place of a user.
  const { auth, permissionRouteMap, branding } = usePage<SharedPageProps>().props
  const navigation = useNavigation(permissionRouteMap, auth, useChatBadges())
  // Derived from the navigation above, so this call has to follow it; both kinds of navigation get
  // the same result.
  const modules = useCurrentModule(navigation)
  // Called at every width, because a hook can't depend on the viewport, though just the desk
  // navigation receives the value.
  const live = usePermissionLiveReload()
  // Swaps the navigation and nothing else. Where the desk navigation is left out, `false` still
  // holds its position among the children, so React keeps `main` and the state of the screen
  // within it.
  const isMobile = useIsMobileViewport()
  // State in place of a ref: the elements exist only after the first commit, and setting state
  // renders again, so that those who receive them get `null` first and then the element. With a
  // plain ref nobody would hear that it had been filled.
  const [headerSlot, setHeaderSlot] = useState<HTMLElement | null>(null)
  const [dock, setDock] = useState<HTMLElement | null>(null)
  const [notices, setNotices] = useState<HTMLElement | null>(null)
  const screen = useFocusOnVisit()
  // Gets `null` on the first render and the element on the next one.
  useStepAside(dock)
  useFlashMessages()

  return (
    <ThemeProvider branding={branding}>
      <OfflineDatabaseProvider>
        {/* biome-ignore lint/a11y/useValidAnchor: it leads somewhere, only not by the address, which stays as it is */}
        <a
          href="#contenido"
          className="button button-default fixed top-2 left-2 z-50 not-focus:sr-only"
          onClick={event => {
            // Without this the browser would follow the link and add `#contenido` to the address.
            event.preventDefault()
            // `main` can take the focus from code because of its `tabIndex` of -1, which also
            // keeps it out of the tab order.
            screen.current?.focus()
          }}
        >
          Saltar al contenido
        </a>
        <OfflineBanner />
        <ReconnectSync />
        <TopBar user={auth?.user ?? null} />
        <div className="phone:flex">
          {!isMobile && <DeskNavigation navigation={navigation} modules={modules} live={live} />}
          {/* The screen keeps its place, so that turning a tablet doesn't empty its form. */}
          <main
            ref={screen}
            id="contenido"
            tabIndex={-1}
            className="flex min-w-0 flex-1 flex-col outline-none max-phone:min-h-[calc(100dvh-3.25rem-var(--inset-top)-var(--banner))] max-phone:pb-[calc(var(--foot)+var(--band))] max-phone:has-data-full-height:h-[calc(100dvh-3.25rem-var(--inset-top)-var(--banner))] max-phone:has-data-full-height:min-h-0 phone:has-data-full-height:h-[calc(100dvh-4rem-var(--banner))]"
          >
            <div
              ref={setHeaderSlot}
              className="flex border-border border-b bg-navbar px-4 text-navbar-foreground empty:hidden phone:sticky phone:top-[calc(4rem+var(--banner))] phone:z-10 phone:pr-(--dock) phone:pl-6"
            />
            <div className="min-w-0 flex-1 has-data-full-height:flex has-data-full-height:min-h-0 phone:pr-(--dock) max-phone:not-has-data-full-height:pb-[calc(0.75rem+var(--end))]">
              <HeaderSlot value={headerSlot}>
                <ErrorBoundary isInFrame>{children}</ErrorBoundary>
              </HeaderSlot>
            </div>
            <div
              ref={setNotices}
              className="sticky bottom-[calc(var(--foot)+var(--band))] z-10 empty:hidden"
            />
          </main>
        </div>
        {isMobile && <PhoneNavigation navigation={navigation} modules={modules} />}
        <div
          ref={setDock}
          className="dock fixed right-2 bottom-[calc(var(--foot)+var(--lift))] z-30 flex flex-row-reverse gap-2 transition-[translate,opacity] duration-200 phone:bottom-6 phone:flex-col-reverse max-phone:data-aside:pointer-events-none max-phone:data-aside:translate-y-8 max-phone:data-aside:opacity-0"
        />
        <AskDialog />
        <FloatingPlaces value={{ dock, notices }}>
          <Companions />
        </FloatingPlaces>
      </OfflineDatabaseProvider>
    </ThemeProvider>
  )
}
