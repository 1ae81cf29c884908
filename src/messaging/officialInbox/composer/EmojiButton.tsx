/*
 * Opens a popover with a search field over a grid of emojis, and passes the chosen one to the
 * inbox's `insertText`. The search text is state of the button and not of the popover's content,
 * so it is still there when the popover opens again.
 */
import { Smile } from 'lucide-react'
import { useState } from 'react'
import { useInbox } from '@/messaging/officialInbox/state/useInbox'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import { Popover } from '@/ui/Popover'

/**
 * Stands outside the component because a component type made during a render would be a new one
 * each time and lose its state.
 */
const EmojiGrid = onDemand(
  () => import('@/ui/pickers/EmojiGrid').then(file => file.default),
  () => <Loading />,
)

export function EmojiButton() {
  const { insertText } = useInbox()
  const [search, setSearch] = useState('')
  return (
    <Popover
      align="start"
      side="top"
      className="w-80"
      trigger={
        <Button size="icon" variant="ghost" aria-label="Emojis" title="Emojis">
          <Smile />
        </Button>
      }
    >
      <div className="border-border border-b p-2">
        <input
          value={search}
          onChange={event => setSearch(event.target.value)}
          placeholder="Buscar emoji..."
          aria-label="Buscar emoji..."
          className="control"
        />
      </div>
      <div className="h-64 overflow-y-auto overscroll-contain px-3 pb-3 [scrollbar-width:thin]">
        <EmojiGrid search={search} value="" onChoose={insertText} />
      </div>
    </Popover>
  )
}
