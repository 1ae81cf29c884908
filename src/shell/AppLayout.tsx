import { createContext, type ReactNode, type RefObject, use, useRef } from 'react'
import { createPortal } from 'react-dom'

/**
 * The place in the frame where the screen's header goes: undefined without a frame, as in a screen's own test,
 * and null while the frame is being put up.
 */
export const HeaderSlot = createContext<HTMLElement | null | undefined>(undefined)

/** The first row of the screen's body, for what its header has no room for. Screens that fill the window have none. */
export const FirstRow = createContext<RefObject<HTMLElement | null> | undefined>(undefined)

export type AppLayoutProps = {
  /** Usually a `PageHeader`. */
  header?: ReactNode
  /** Buttons beside the header. */
  headerActions?: ReactNode
  title?: string
  /** Draws the header in place of `header`. */
  renderHeader?: () => ReactNode
  user?: unknown
  children: ReactNode
}

/** What a staff screen renders first: its header goes up to the frame, its content gets the usual margins. */
export function AppLayout({ header, headerActions, title, renderHeader, children }: AppLayoutProps) {
  const head =
    renderHeader?.() ?? header ?? (title && <h2 className="truncate font-semibold text-lg">{title}</h2>)
  const firstRow = useRef<HTMLDivElement>(null)
  return (
    <FirstRow value={firstRow}>
      {head && (
        <HeaderBar>
          <div className="min-w-0 flex-1">{head}</div>
          {headerActions}
        </HeaderBar>
      )}
      <div className="flex flex-col gap-4 p-4 phone:pr-0 phone:pb-6 phone:pl-6">
        <div ref={firstRow} className="flex flex-wrap items-center gap-2 empty:hidden" />
        {children}
      </div>
    </FirstRow>
  )
}

/** The header alone, for screens that fill the whole content area, such as a chat. */
export function HeaderBar({ children }: { children: ReactNode }) {
  const slot = use(HeaderSlot)
  const bar = <div className="flex min-w-0 flex-1 items-center gap-3">{children}</div>
  if (slot === undefined) return bar
  return slot && createPortal(bar, slot)
}

/**
 * For screens that fill the window and scroll by themselves, such as a chat, in the place of `AppLayout` and beside a
 * `HeaderBar`. The frame leaves them what room there is.
 */
export function FullHeight({ children }: { children: ReactNode }) {
  return (
    <div data-full-height className="flex min-h-0 min-w-0 flex-1">
      {children}
    </div>
  )
}
