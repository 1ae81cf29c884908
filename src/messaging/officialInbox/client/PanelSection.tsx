import { type ReactNode, useState } from 'react'
import { FoldingSection } from '@/ui/FoldingSection'

/** What an agent opened or folded stays so with the next customer. */
const folds = new Map<string, boolean>()

type PanelSectionProps = { title: string; aside?: ReactNode; startsOpen?: boolean; children: ReactNode }

/** A part of the panel. Folded, it isn't there: what it shows loads when it is opened. */
export function PanelSection({ title, aside, startsOpen = false, children }: PanelSectionProps) {
  const [isOpen, setOpen] = useState(folds.get(title) ?? startsOpen)
  const turn = (open: boolean) => {
    folds.set(title, open)
    setOpen(open)
  }
  return (
    <FoldingSection title={title} aside={aside} open={isOpen} onOpenChange={turn} className="py-3!">
      {isOpen && children}
    </FoldingSection>
  )
}
