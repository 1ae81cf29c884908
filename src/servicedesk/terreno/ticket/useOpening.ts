import { useState } from 'react'

/** Which record a dialog is about. Each opening begins anew, and what it shows stays while it fades away. */
export function useOpening<Subject>() {
  const [{ subject, open, count }, set] = useState<{ subject?: Subject; open: boolean; count: number }>({
    open: false,
    count: 0,
  })
  return {
    subject,
    open,
    /** For the dialog's `key`. */
    count,
    show: (subject: Subject) => set(({ count }) => ({ subject, open: true, count: count + 1 })),
    close: () => set(now => ({ ...now, open: false })),
  }
}
