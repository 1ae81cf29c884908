import { createContext, type ReactNode, use, useRef, useState } from 'react'
import { ask } from '@/ui/ask'

type EditedCell = {
  /** One cell of the whole page at a time. */
  key: string | null
  /** Another cell takes its place, unless its prices are still wanted. */
  open: (key: string) => Promise<void>
  /** Ends the editing of this cell alone: what was opened since stays open. */
  close: (key: string) => void
  /** The open cell hands over how its unsaved prices are given up, if it has any. */
  holds: (discard?: () => void) => void
}

const Context = createContext<EditedCell | null>(null)

export function OneEditedCell({ children }: { children: ReactNode }) {
  const [key, setKey] = useState<string | null>(null)
  const unsaved = useRef<() => void>(undefined)
  const open = async (next: string) => {
    const question = {
      title: '¿Dejar el otro precio sin guardar?',
      description: 'Lo que escribiste en la otra zona se perderá.',
      confirmText: 'Dejar sin guardar',
    }
    if (unsaved.current && !(await ask(question))) return
    unsaved.current?.()
    setKey(next)
  }
  const close = (ended: string) => setKey(now => (now === ended ? null : now))
  const holds = (discard?: () => void) => {
    unsaved.current = discard
  }
  return <Context value={{ key, open, close, holds }}>{children}</Context>
}

export const useEditedCell = () => use(Context)!
