import type { ReactNode } from 'react'

/** The next step of a visit, under the thumb: above the phone's shortcuts, at the foot of the page at desks. */
export function ActionBar({ children }: { children: ReactNode }) {
  return (
    <div className="sticky bottom-0 z-10 -mx-4 border-border border-t bg-card px-4 py-3 max-phone:bottom-[calc(4.25rem+env(safe-area-inset-bottom))] max-phone:pb-5 phone:-mx-6 phone:px-6">
      <div className="flex max-w-3xl gap-2.5 [&>.button]:h-12 [&>.button]:text-base [&>.button]:first:flex-1">
        {children}
      </div>
    </div>
  )
}
