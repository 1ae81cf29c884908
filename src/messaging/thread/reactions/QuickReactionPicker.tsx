/*
 * Offers a row of preset emojis in a popover above its button and hands the pressed one to the
 * parent. The popover's own openings and closings and a press on an emoji run through the same
 * function, so the local state and what the parent was told stay in step.
 */
import { SmilePlus } from 'lucide-react'
import { useState } from 'react'
import { QUICK_REACTIONS } from '@/messaging/thread/reactions/emojiCategories'
import { ToolButton } from '@/messaging/thread/ToolButton'
import { Popover } from '@/ui/Popover'

type QuickReactionPickerProps = {
  onSelect: (emoji: string) => void
  /** Told of every opening and closing: what the button stands on stays as long as it is open. */
  onOpenChange?: (open: boolean) => void
}

export function QuickReactionPicker({ onSelect, onOpenChange }: QuickReactionPickerProps) {
  const [isOpen, setOpen] = useState(false)
  const change = (open: boolean) => {
    setOpen(open)
    onOpenChange?.(open)
  }
  return (
    <Popover
      open={isOpen}
      onOpenChange={change}
      side="top"
      align="start"
      trigger={
        <ToolButton label="Reaccionar">
          <SmilePlus />
        </ToolButton>
      }
    >
      <div className="flex p-1">
        {QUICK_REACTIONS.map(emoji => (
          <button
            key={emoji}
            type="button"
            onClick={() => {
              // The parent hears of the closing before it gets the emoji.
              change(false)
              onSelect(emoji)
            }}
            className="flex size-9 items-center justify-center rounded-sm text-xl hover:bg-muted"
          >
            {emoji}
          </button>
        ))}
      </div>
    </Popover>
  )
}
