import { useSyncExternalStore } from 'react'
import type { Question } from '@/ui/ConfirmDialog'
import { onDemand } from '@/ui/onDemand'

const ConfirmDialog = onDemand(() => import('@/ui/ConfirmDialog').then(file => file.ConfirmDialog))

type Asked = Question & { answer: (yes: boolean) => void }

let asked: Asked | null = null
let open = false
const listeners = new Set<() => void>()

function show(next: Asked | null): void {
  // The words stay while the dialog fades away.
  asked = next ?? asked
  open = next !== null
  for (const listener of listeners) listener()
}

/** Asks before something that can't be taken back: `if (await ask({ title: '¿Eliminar el área?' })) …` */
export function ask(question: Question): Promise<boolean> {
  return new Promise(resolve => {
    const answer = (yes: boolean) => {
      show(null)
      resolve(yes)
    }
    show({ ...question, answer })
  })
}

/** The first question shouldn't have to wait for its dialog. */
export const fetchAskDialog = ConfirmDialog.fetch

/** Where `ask` appears. Each frame mounts one. */
export function AskDialog() {
  const subscribe = (listener: () => void) => {
    listeners.add(listener)
    return () => listeners.delete(listener)
  }
  const question = useSyncExternalStore(subscribe, () => asked)
  const isOpen = useSyncExternalStore(subscribe, () => open)
  if (!question) return null
  const { answer, ...words } = question
  return (
    <ConfirmDialog
      {...words}
      open={isOpen}
      onOpenChange={() => answer(false)}
      onConfirm={() => answer(true)}
    />
  )
}
