/*
 * Shows the sections of a list message and their rows, each with a title and a description.
 * `textOf` turns each loose value into text. Nothing here can be picked, so closing is the one
 * thing that leads back to the caller.
 */
import { type Fields, listOf, textOf } from '@/messaging/thread/body/payload'
import { Dialog } from '@/ui/Dialog'

type ListDialogProps = { title: string; description: string; sections: Fields[]; onClose: () => void }

/** What a customer could choose from. Here it can only be read. */
export function ListDialog({ title, description, sections, onClose }: ListDialogProps) {
  // Mounted means open: the caller has to unmount it on `onClose`. Places serve as keys because
  // the rows are only displayed, never reordered here.
  return (
    <Dialog open onOpenChange={open => !open && onClose()} title={title} description={description}>
      {sections.map((section, place) => (
        <section key={place} className="mb-3">
          <h4 className="font-medium text-muted-foreground text-xs">{textOf(section.title)}</h4>
          <ul className="divide-y divide-border">
            {listOf(section.rows).map((row, place) => (
              <li key={place} className="py-2">
                <span className="font-medium">{textOf(row.title)}</span>
                <span className="line-clamp-2 text-muted-foreground text-xs">{textOf(row.description)}</span>
              </li>
            ))}
          </ul>
        </section>
      ))}
    </Dialog>
  )
}
