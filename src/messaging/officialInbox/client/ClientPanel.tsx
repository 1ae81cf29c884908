import { useDeferredValue } from 'react'
import { ClientInfoSidebar, PANEL, SidePanel, usePanelHasRoom, watchRoom } from '@/messaging/inbox/panel'
import { chatKey } from '@/messaging/model/officialInbox'
import { useMayAnswer, useOpenChat } from '@/messaging/officialInbox/state/useInbox'

/** Stands beside the open conversation. */
export function ClientPanel() {
  const conversation = useOpenChat()?.conversation
  const key = conversation && chatKey(conversation)
  // The messages come first. Until then the panel is empty: nothing of the former customer stands beside them.
  const isDue = useDeferredValue(key) === key
  const hasRoom = usePanelHasRoom()
  const mayAnswer = useMayAnswer(conversation)
  return (
    <>
      <span ref={watchRoom} hidden />
      {conversation && mayAnswer && hasRoom && (
        <SidePanel label={PANEL}>
          {isDue && <ClientInfoSidebar key={key} conversacion={conversation} />}
        </SidePanel>
      )}
    </>
  )
}
