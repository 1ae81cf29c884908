import { CircleHelp } from 'lucide-react'
import { useState } from 'react'
import { Sheet } from '@/ui/Sheet'

/** `help.action` stands in the header, `help.sheet` anywhere on the page: what each thing is for, in a few words. */
export function useHelp(title: string, topics: readonly (readonly [title: string, text: string])[]) {
  const [open, setOpen] = useState(false)
  return {
    action: {
      label: 'Ayuda',
      icon: <CircleHelp />,
      variant: 'outline' as const,
      onClick: () => setOpen(true),
    },
    sheet: (
      <Sheet open={open} onOpenChange={setOpen} title={title} side="right">
        <dl className="flex flex-col gap-4">
          {topics.map(([topic, text]) => (
            <div key={topic}>
              <dt className="font-medium">{topic}</dt>
              <dd className="mt-0.5 text-muted-foreground">{text}</dd>
            </div>
          ))}
        </dl>
      </Sheet>
    ),
  }
}
