/*
 * Shows shared contacts in a bubble: the first one's name and phone, a count of the rest, and a
 * button that opens them all. The list is read once from the message, and that same list goes to
 * `ContactsDialog` through `show`.
 */
import { counted } from '@/lib/format'
import { useBubbles } from '@/messaging/officialInbox/bubbles/bubblesContext'
import type { ContentProps } from '@/messaging/officialInbox/bubbles/MessageContent'
import { fieldsOf, firstText, listOf } from '@/messaging/thread/body/payload'
import { Avatar } from '@/ui/Avatar'
import { Button } from '@/ui/Button'
import { onDemand } from '@/ui/onDemand'

/**
 * Behind a dynamic import, so the dialog's code can load apart from the bubble's.
 */
const ContactsDialog = onDemand(() =>
  import('@/messaging/officialInbox/bubbles/kinds/ContactsDialog').then(file => file.ContactsDialog),
)

export function ContactsContent({ message }: ContentProps) {
  const { show } = useBubbles()
  // The record's `contacts_data` steps in only when the payload has no `contacts` at all; an empty
  // list there still counts as present.
  const contacts = listOf(fieldsOf(message.webhook_payload).contacts ?? message.contacts_data)
  const first = contacts[0]
  // Nothing to name or open, so a plain line stands in for the card and its button.
  if (!first) return <p>📇 Contacto compartido</p>
  const name = firstText(fieldsOf(first.name).formatted_name, 'Contacto')
  // With three contacts this is 2: the card shows the first and counts two more, while the button
  // offers all 3.
  const more = contacts.length - 1
  return (
    <>
      <div className="flex items-center gap-2.5 py-1">
        <Avatar name={name} />
        <p className="min-w-0 flex-1">
          <span className="block truncate font-medium">{name}</span>
          <span className="block truncate text-muted-foreground text-xs">
            {firstText(listOf(first.phones)[0]?.phone)}
          </span>
          {more > 0 && (
            <span className="text-muted-foreground text-xs">+{counted(more, 'contacto')} más</span>
          )}
        </p>
      </div>
      <Button
        variant="ghost"
        size="small"
        className="w-full border-border! border-t! text-primary-ink"
        onClick={() => show(close => <ContactsDialog contacts={contacts} onClose={close} />)}
      >
        {more > 0 ? `Ver ${contacts.length} contactos` : 'Ver contacto'}
      </Button>
    </>
  )
}
