/*
 * Puts a button in the chat's head that opens the customer panel in a sheet from the right, for
 * when the panel can't stand beside the chat. Both the button and the sheet work through isOpen,
 * and the sidebar mounts while that is true.
 */
import { PanelRightOpen } from 'lucide-react'
import { useState } from 'react'
import { ClientInfoSidebar, PANEL, usePanelHasRoom } from '@/messaging/inbox/panel'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { Button } from '@/ui/Button'
import { Sheet } from '@/ui/Sheet'

/** Where there is no room, the head of the chat opens it. Nothing loads before. */
export function ClientControl({ conversation }: { conversation: InboxConversation }) {
  const hasRoom = usePanelHasRoom()
  const [isOpen, setOpen] = useState(false)
  // Comes after both hooks, so their order stays the same when the room changes.
  if (hasRoom) return null
  return (
    <>
      <Button variant="ghost" size="icon" aria-label={PANEL} title={PANEL} onClick={() => setOpen(true)}>
        <PanelRightOpen />
      </Button>
      <Sheet open={isOpen} onOpenChange={setOpen} side="right" title={PANEL}>
        <div className="-mx-2 flex flex-col gap-2 pb-4">
          {isOpen && <ClientInfoSidebar conversacion={conversation} />}
        </div>
      </Sheet>
    </>
  )
}
