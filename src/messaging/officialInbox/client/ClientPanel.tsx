import { useDeferredValue } from 'react'
import { ClientInfoSidebar, PANEL, usePanelHasRoom, watchRoom } from '@/messaging/inbox/panel'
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
        <aside
          aria-label={PANEL}
          className="flex w-64 shrink-0 flex-col gap-2 overflow-y-auto border-border border-l bg-background p-2 2xl:w-80"
        >
          {isDue && <ClientInfoSidebar key={key} conversacion={conversation} />}
        </aside>
      )}
    </>
  )
}
