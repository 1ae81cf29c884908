import type { ReactNode } from 'react'

/** The next step of a visit: on phones under the thumb, above the shortcuts; at desks at the foot of its column. */
export function ActionBar({ children }: { children: ReactNode }) {
  return (
    <div className="foot-bar max-w-3xl max-phone:bg-card [&>.button]:h-12 [&>.button]:text-base phone:[&>.button]:h-10 [&>.button]:first:flex-1 phone:[&>.button]:first:flex-none phone:[&>.button]:px-6">
      {children}
    </div>
  )
}
