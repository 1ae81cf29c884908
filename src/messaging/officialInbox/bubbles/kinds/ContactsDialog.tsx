/*
 * Lists shared contacts in a dialog, one card each. The contacts arrive as loose fields from the
 * channel, so `ContactCard` turns each value into text with `textOf` and drops what comes out
 * empty. Addresses of web pages are kept apart from the other lines, because they become links.
 */
import { dateAs } from '@/lib/dates'
import { toDate } from '@/lib/format'
import { type Fields, fieldsOf, firstText, listOf, textOf } from '@/messaging/thread/body/payload'
import { Avatar } from '@/ui/Avatar'
import { Dialog } from '@/ui/Dialog'
import { OutsideLink } from '@/ui/OutsideLink'

/** A birthday is a day of the calendar, wherever the browser stands. */
function birthdayOf(contact: Fields): string {
  // Ten characters hold the date alone: '1990-05-05T00:00:00Z' becomes '1990-05-05', so no hour or
  // zone reaches `toDate`. What cannot be read as a day ends as '' and its line is not drawn.
  const day = toDate(textOf(contact.birthday).slice(0, 10))
  return day ? dateAs('5 de mayo de 2025', day) : ''
}

/**
 * It is open for as long as it is mounted; closing only calls `onClose`, and the owner must then
 * remove it.
 */
export function ContactsDialog({ contacts, onClose }: { contacts: Fields[]; onClose: () => void }) {
  return (
    <Dialog
      open
      onOpenChange={open => !open && onClose()}
      title={contacts.length === 1 ? 'Contacto' : `${contacts.length} Contactos`}
      description={<span className="sr-only">Información del contacto compartido</span>}
    >
      <ul className="divide-y divide-border">
        {contacts.map((contact, place) => (
          <li key={place} className="flex gap-3 py-3">
            <ContactCard contact={contact} />
          </li>
        ))}
      </ul>
    </Dialog>
  )
}

function ContactCard({ contact }: { contact: Fields }) {
  const name = firstText(fieldsOf(contact.name).formatted_name, 'Contacto')
  const org = fieldsOf(contact.org)
  // Empty parts go before the joining, so a title without a company leaves no stray separator. An
  // entry with nothing in it becomes '' and is filtered out when the lines are drawn.
  const lines = [
    [org.company, org.title].map(textOf).filter(Boolean).join(' · '),
    ...listOf(contact.phones).map(({ phone, type }) => withType(phone, type)),
    ...listOf(contact.emails).map(({ email, type }) => withType(email, type)),
    ...listOf(contact.addresses).map(({ street, city, state, zip, country }) =>
      [street, city, state, zip, country].map(textOf).filter(Boolean).join(', '),
    ),
  ]
  const birthday = birthdayOf(contact)
  return (
    <>
      <Avatar name={name} />
      <div className="wrap-anywhere min-w-0 flex-1">
        <p className="font-medium">{name}</p>
        {lines.filter(Boolean).map((line, place) => (
          <p key={place} className="text-muted-foreground">
            {line}
          </p>
        ))}
        {listOf(contact.urls).map(({ url }, place) => (
          <p key={place}>
            <OutsideLink address={textOf(url)} />
          </p>
        ))}
        {birthday && <p className="text-muted-foreground">🎂 {birthday}</p>}
      </div>
    </>
  )
}

/**
 * A `const`, so it has no value until the module has run to its end. `ContactCard` may use it
 * because it runs later, when React renders.
 */
const withType = (value: unknown, type: unknown) => {
  const [text, kind] = [textOf(value), textOf(type)]
  // '555' with 'CELL' gives '555 (CELL)', and without a kind just '555'. Without a value the kind
  // is dropped too, so no line shows a bare '(CELL)'.
  return text && kind ? `${text} (${kind})` : text
}
