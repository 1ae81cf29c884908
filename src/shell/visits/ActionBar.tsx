import type { ReactNode } from 'react'

/** The next step of a visit: on phones under the thumb, above the shortcuts; at desks at the foot of its column. */
export function ActionBar({ children }: { children: ReactNode }) {
  return (
    <>
      {/* The page's last lines must not end up behind the bar. */}
      <div className="h-16 phone:hidden" />
      <div className="z-10 flex max-w-3xl gap-2.5 border-border border-t bg-card px-4 pt-3 pb-5 max-phone:fixed max-phone:inset-x-0 max-phone:bottom-[calc(4.25rem+env(safe-area-inset-bottom))] phone:sticky phone:bottom-0 phone:bg-background phone:px-0 phone:pb-3 [&>.button]:h-12 [&>.button]:text-base phone:[&>.button]:h-10 [&>.button]:first:flex-1 phone:[&>.button]:first:flex-none phone:[&>.button]:px-6">
        {children}
      </div>
    </>
  )
}
