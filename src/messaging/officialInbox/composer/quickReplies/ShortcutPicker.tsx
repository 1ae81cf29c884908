import { useEffect, useState } from 'react'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { changeDraft, draftKey, readDraft, useDraft } from '@/messaging/officialInbox/composer/drafts'
import { useInboxStore } from '@/messaging/officialInbox/state/useInbox'
import { onDemand } from '@/ui/onDemand'

const AtajosDropdown = onDemand(() =>
  import('@/messaging/officialInbox/composer/quickReplies/AtajosDropdown').then(file => file.AtajosDropdown),
)

type ShortcutPickerProps = { conversation: InboxConversation; hasFocus: boolean }

/** Opens while somebody types "/…" into the composer. */
export function ShortcutPicker({ conversation, hasFocus }: ShortcutPickerProps) {
  const key = draftKey(useInboxStore().options.userId, conversation)
  const { text } = useDraft(key)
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
        if (readDraft(key).text.startsWith('/')) changeDraft(key, { text: reply })
      }}
    />
  )
}
