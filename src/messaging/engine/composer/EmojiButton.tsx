/*
 * Opens a popover above its button with a panel of emojis and hands the chosen one to `onChoose`;
 * the panel's code comes through a dynamic import, with a loading sign as its fallback.
 */
import { Smile } from 'lucide-react'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { onDemand } from '@/ui/onDemand'
import { Popover } from '@/ui/Popover'

const EmojiCategoryPanel = onDemand(
  () => import('@/messaging/thread/reactions/EmojiCategoryPanel').then(file => file.EmojiCategoryPanel),
  () => <Loading />,
)

export const EmojiButton = ({ onChoose }: { onChoose: (emoji: string) => void }) => (
  <Popover
    align="start"
    side="top"
    trigger={
      <Button size="icon" variant="ghost" aria-label="Emojis" title="Emojis">
        <Smile />
      </Button>
    }
  >
    <EmojiCategoryPanel onSelect={onChoose} />
  </Popover>
)
