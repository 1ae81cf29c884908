import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'

type PanelProps = {
  title: string
  description: string
  /** Missing for those who may not add anything. */
  add?: false | { icon: ReactNode; text: string; firstText: string; onPress: () => void }
  /** Beside the button. */
  filter?: ReactNode
  empty: { icon: LucideIcon; text: string }
  /** The list; false or nothing while it has no entries. */
  children?: ReactNode
}

/** One part of a patient's record: what it is, its entries, and the way to the next one. */
export function Panel({ title, description, add, filter, empty, children }: PanelProps) {
  return (
    <section className="flex flex-col gap-3">
      <header className="flex flex-wrap items-center gap-2">
        <div className="mr-auto">
          <h3 className="font-semibold text-base">{title}</h3>
          <p className="text-muted-foreground">{description}</p>
        </div>
        {filter}
        {add && (
          <Button onClick={add.onPress}>
            {add.icon} {add.text}
          </Button>
        )}
      </header>
      {children || (
        <div className="card">
          <EmptyState
            icon={empty.icon}
            title={empty.text}
            action={
              add && (
                <Button variant="outline" onClick={add.onPress}>
                  {add.firstText}
                </Button>
              )
            }
          />
        </div>
      )}
    </section>
  )
}
