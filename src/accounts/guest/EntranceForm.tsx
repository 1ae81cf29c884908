/*
 * Wraps its children in a form that calls onSubmit instead of letting the browser load a page.
 */
import type { ReactNode } from 'react'

type Props = { onSubmit: () => unknown; children: ReactNode }

export function EntranceForm({ onSubmit, children }: Props) {
  return (
    <form
      className="flex flex-col gap-5"
      onSubmit={event => {
        event.preventDefault()
        onSubmit()
      }}
    >
      {children}
    </form>
  )
}
