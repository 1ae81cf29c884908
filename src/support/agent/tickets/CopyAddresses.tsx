import { Plus, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTyped } from '@/offline/typed/useTyped'
import { isDone, type WriteOutcome } from '@/shell/forms/judgedWrite'
import type { useInOrder } from '@/shell/forms/useInOrder'
import { write } from '@/shell/forms/write'
import type { SupportTicket } from '@/support/model/ticket'
import { Button } from '@/ui/Button'

type CopyAddressesProps = { ticketId: number; start: string[]; inOrder: ReturnType<typeof useInOrder> }

/** Something before one "@", and behind it a dot that is neither first nor last. */
const isAddress = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)

/** The list as it stands after a write, with what colleagues made of it meanwhile. */
function storedIn(outcome: WriteOutcome, ticketId: number): string[] | undefined {
  if (outcome.kind !== 'recorded') return undefined
  const ticket = outcome.page?.props.ticket as Pick<SupportTicket, 'id' | 'cc_emails'> | undefined
  return ticket?.id === ticketId ? (ticket.cc_emails ?? []) : undefined
}

/** Who gets a copy of the ticket's mail. The panel's own list: other writes' answers don't replace it. */
export function CopyAddresses({ ticketId, start, inOrder }: CopyAddressesProps) {
  const [addresses, setAddresses] = useState(start)
  const [text, setText] = useTyped('correo en copia', '', ticketId)
  /** What the server last took. Each change is made to this when its turn comes: one refused spoils no other. */
  const taken = useRef(start)

  const save = async (address: string, change: (list: string[]) => string[]) => {
    setAddresses(change)
    const outcome = await inOrder(async () => {
      const cc_emails = change(taken.current)
      const outcome = await write(
        'PATCH',
        route('soporte.admin.tickets.cc-emails', ticketId),
        // Colleagues change the list as well: only what this change adds or takes away counts.
        { cc_emails, conocidos: taken.current },
        {
          preserveScroll: true,
          failed: 'Los correos en copia no se guardaron',
          queuedAs: { title: 'Correos en copia', href: route('soporte.admin.tickets.show', ticketId) },
        },
      )
      if (isDone(outcome)) {
        const stored = storedIn(outcome, ticketId) ?? cc_emails
        taken.current = stored
        setAddresses(now => [
          ...now.filter(one => !cc_emails.includes(one) || stored.includes(one)),
          ...stored.filter(one => !cc_emails.includes(one) && !now.includes(one)),
        ])
      }
      return outcome
    })
    if (isDone(outcome)) return
    // This change is taken back, those that wait for their turn stay.
    const known = taken.current
    setAddresses(now => [
      ...known.filter(one => one === address || now.includes(one)),
      ...now.filter(one => one !== address && !known.includes(one)),
    ])
    if (!known.includes(address)) setText(now => now || address)
  }
  const add = () => {
    const typed = text.trim().replace(/,+$/, '')
    if (!typed) return
    setText('')
    if (isAddress(typed) && !addresses.includes(typed)) void save(typed, list => [...list, typed])
  }

  return (
    <div className="flex flex-col gap-2.5">
      {addresses.length > 0 && (
        <ul className="flex flex-wrap gap-1.5">
          {addresses.map(address => (
            <li
              key={address}
              className="flex max-w-full items-center gap-1 rounded-sm bg-muted py-0.5 pr-0.5 pl-2 text-xs"
            >
              <span className="truncate">{address}</span>
              <button
                type="button"
                aria-label={`Quitar ${address}`}
                onClick={() => void save(address, list => list.filter(other => other !== address))}
                className="rounded-sm p-1 text-muted-foreground hover:text-foreground max-phone:p-2.5"
              >
                <X className="size-3" aria-hidden />
              </button>
            </li>
          ))}
        </ul>
      )}
      <div className="flex gap-1.5">
        <input
          type="email"
          aria-label="Correo en copia"
          placeholder="copia@empresa.cl"
          value={text}
          onChange={event => setText(event.target.value)}
          onBlur={add}
          onKeyDown={event => {
            // An empty field lets the keyboard go on.
            if (event.key === 'Tab' && !text.trim()) return
            if (!['Enter', ',', ' ', 'Tab'].includes(event.key)) return
            event.preventDefault()
            add()
          }}
          className="control"
        />
        <Button variant="outline" size="icon" aria-label="Agregar correo en copia" onClick={add}>
          <Plus />
        </Button>
      </div>
      {addresses.length === 0 && <p className="text-muted-foreground text-xs">Sin correos en copia</p>}
    </div>
  )
}
