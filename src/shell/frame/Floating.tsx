import clsx from 'clsx'
import { createContext, type ReactNode, use } from 'react'
import { createPortal } from 'react-dom'

type Places = { dock: HTMLElement | null; notices: HTMLElement | null }

/** Where the frame keeps what floats: undefined without a frame, as in a part's own test. */
export const FloatingPlaces = createContext<Places | undefined>(undefined)

type FloatingProps = {
  /** Stands in the dock, a margin that screens leave free. Otherwise it places itself. */
  docked: boolean
  className?: string
  children: ReactNode
}

/** What stands above every screen, such as a telephone. In the dock it never covers what somebody wants to press. */
export function Floating({ docked, className, children }: FloatingProps) {
  const places = use(FloatingPlaces)
  const box = <div className={clsx(docked && 'docked', 'print:hidden', className)}>{children}</div>
  if (!places) return box
  return places.dock && createPortal(box, places.dock)
}

/** A line of news at the foot of the window. It takes its own room, also at the end of a page. */
export function FootNotice({ children }: { children: ReactNode }) {
  const places = use(FloatingPlaces)
  const bar = (
    <div className="border-border border-t bg-card py-2 pr-[calc(1rem+var(--docked))] pl-4 shadow-float phone:px-6 print:hidden">
      {children}
    </div>
  )
  if (!places) return bar
  return places.notices && createPortal(bar, places.notices)
}
