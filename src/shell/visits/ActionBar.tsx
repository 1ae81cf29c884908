import type { ReactNode } from 'react'

/** The next step of a visit: on phones under the thumb, above the shortcuts; at desks at the foot of its column. */
export function ActionBar({ children }: { children: ReactNode }) {
  return (
    <div className="foot-bar max-w-3xl max-phone:bg-card [&_.button]:h-12 [&_.button]:text-base phone:[&_.button]:h-10 [&_.button]:first:flex-1 phone:[&_.button]:first:flex-none phone:[&_.button]:px-6">
      {children}
    </div>
  )
}
