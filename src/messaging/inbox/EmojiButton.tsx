/*
 * Opens a popover with the emoji panel, and on a choice closes it and passes the emoji on.
 */
import { Smile } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import { Popover } from '@/ui/Popover'

/**
 * The dynamic import lets the bundler keep the panel and its emoji library apart from the button's
 * code; then() picks the named export.
 */
const EmojiPanel = onDemand(
  () => import('@/messaging/inbox/EmojiPanel').then(file => file.EmojiPanel),
  () => <Loading />,
)

export function EmojiButton({ onChoose }: { onChoose: (emoji: string) => void }) {
  const [isOpen, setOpen] = useState(false)
  return (
    <Popover
      open={isOpen}
      onOpenChange={setOpen}
      align="start"
      side="top"
      className="w-80"
      trigger={
        <Button size="icon" variant="ghost" aria-label="Emojis" title="Emojis">
          <Smile />
        </Button>
      }
    >
      <EmojiPanel
        onChoose={emoji => {
          setOpen(false)
          onChoose(emoji)
        }}
      />
    </Popover>
  )
}
