import { useEffect, useState } from 'react'
import { chatKey, type InboxConversation } from '@/messaging/model/officialInbox'
import { drafts, useDraft } from '@/messaging/officialInbox/composer/drafts'
import { onDemand } from '@/ui/onDemand'

const AtajosDropdown = onDemand(() =>
  import('@/messaging/officialInbox/composer/quickReplies/AtajosDropdown').then(file => file.AtajosDropdown),
)

type ShortcutPickerProps = { conversation: InboxConversation; hasFocus: boolean }

/** Opens while somebody types "/…" into the composer. */
export function ShortcutPicker({ conversation, hasFocus }: ShortcutPickerProps) {
  const key = chatKey(conversation)
  const text = useDraft(key)
  const [isClosed, setClosed] = useState(false)
  const isSearch = text.startsWith('/')
  useEffect(() => {
    // It has to be there before Enter is: the key would send the shortcut itself.
    if (hasFocus) void AtajosDropdown.fetch()
  }, [hasFocus])
  if (isClosed && !isSearch) setClosed(false)
  if (!isSearch || !hasFocus || isClosed) return null
  return (
    <AtajosDropdown
      busqueda={text}
      conversacion={conversation}
      onCerrar={() => setClosed(true)}
      onSeleccionar={reply => {
        // Whoever wrote something else meanwhile keeps it.
        if (drafts.read(key).startsWith('/')) drafts.change(key, reply)
      }}
    />
  )
}
