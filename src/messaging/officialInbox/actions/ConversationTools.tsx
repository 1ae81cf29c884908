/*
 * Draws the buttons that open dialogs about one conversation, and remembers which dialog is open.
 * The list from tools.ts is first narrowed to what suits this conversation and its modules, then
 * drawn as one menu on narrow screens or as a row of icon buttons elsewhere. Either way a press
 * just stores the tool's key. The dialog is looked up by that key on each render, and closing it
 * clears the key.
 */
import { EllipsisVertical } from 'lucide-react'
import { useState } from 'react'
import { useMediaQuery } from '@/lib/useMediaQuery'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { conversationTools } from '@/messaging/officialInbox/actions/tools'
import { useModules } from '@/messaging/officialInbox/client/useModules'
import { Button } from '@/ui/Button'
import { Menu, MenuItem } from '@/ui/Menu'

/** What agents open now and then. On phones it shares one button: the head of a chat has little room there. */
export function ConversationTools({ conversation }: { conversation: InboxConversation }) {
  const isPhone = useMediaQuery('(width < 48rem)')
  const modules = useModules()
  const [tool, setTool] = useState<string | null>(null)
  // A tool without `isFor` yields undefined here and counts as offered; a plain false passes
  // through `??` and hides it.
  const tools = conversationTools.filter(({ isFor }) => isFor?.(conversation, modules) ?? true)
  // Searching the narrowed list closes a dialog whose tool stops being offered, though its key
  // stays stored.
  const open = tools.find(({ key }) => key === tool)
  return (
    <>
      {isPhone ? (
        <Menu
          trigger={
            <Button variant="ghost" size="icon" className="order-last" aria-label="Más acciones">
              <EllipsisVertical />
            </Button>
          }
        >
          {tools.map(({ key, label, icon: Icon }) => (
            <MenuItem key={key} icon={<Icon />} onClick={() => setTool(key)}>
              {label}
            </MenuItem>
          ))}
        </Menu>
      ) : (
        tools.map(({ key, label, icon: Icon }) => (
          <Button
            key={key}
            variant="ghost"
            size="icon"
            aria-label={label}
            title={label}
            onClick={() => setTool(key)}
          >
            <Icon />
          </Button>
        ))
      )}
      {open && <open.Part key={open.key} conversation={conversation} onClose={() => setTool(null)} />}
    </>
  )
}
