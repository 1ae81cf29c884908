import { Store, useStore } from '@/lib/store'
import type { Question } from '@/ui/ConfirmDialog'
import { onDemand } from '@/ui/onDemand'

const ConfirmDialog = onDemand(() => import('@/ui/ConfirmDialog').then(file => file.ConfirmDialog))

type Asked = Question & { answer: (yes: boolean) => void }

type Shown = { asked: Asked | null; isOpen: boolean }

const shown = new Store<Shown>({ asked: null, isOpen: false })

/** The words stay while the dialog fades away. */
const show = (next: Asked | null): void =>
  shown.set({ asked: next ?? shown.get().asked, isOpen: next !== null })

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
  const { asked: question, isOpen } = useStore(shown)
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
