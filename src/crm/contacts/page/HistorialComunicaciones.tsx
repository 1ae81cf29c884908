/*
 * Looks up the messages exchanged with a contact and lists them as entries that fold open. An
 * entry shows its text in a box of limited height, and Ampliar hands it to the one dialog that all
 * entries share. Content draws the message in both places, so the two can't drift apart. Whether
 * an entry is folded open is left to the browser's details element; only the enlarged entry and
 * the dialog's state are kept here.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import { ChevronDown, Mail, Maximize2, MessageCircle, MessagesSquare } from 'lucide-react'
import { useState } from 'react'
import type { ContactMessage } from '@/crm/model/communications'
import { formatDateTime } from '@/lib/format'
import { routeIfKnown } from '@/lib/routes'
import { useLookup } from '@/lib/useLookup'
import { Button, buttonClass } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { EmptyState } from '@/ui/EmptyState'
import { Looked } from '@/ui/Looked'
import { OutsideLink } from '@/ui/OutsideLink'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

/** What was written with a contact, in chats and by e-mail. */
export function HistorialComunicaciones({ contactoId }: { contactoId: number }) {
  // The list comes by a request of its own and not with the page; Looked calls its child only with
  // data in hand.
  const looked = useLookup<{ data: ContactMessage[] }>(route('crm.contactos.comunicaciones', contactoId))
  // Stays set after the dialog closes, so title and content don't vanish while it is closing. That
  // is why isOpen is separate state. Until the first entry is enlarged there is none, hence the
  // optional reads below.
  const [enlarged, setEnlarged] = useState<ContactMessage>()
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <Looked of={looked}>
        {({ data }) =>
          data.length === 0 ? (
            <div className="card">
              <EmptyState icon={MessagesSquare} title="No hay comunicaciones con este contacto" />
            </div>
          ) : (
            <ul aria-label="Comunicaciones" className="flex flex-col gap-2.5">
              {data.map(entry => (
                <Entry
                  key={entry.id}
                  entry={entry}
                  onEnlarge={() => {
                    // Both are set in the same event and render together, so the dialog opens with
                    // this entry and not with the one before.
                    setEnlarged(entry)
                    setIsOpen(true)
                  }}
                />
              ))}
            </ul>
          )
        }
      </Looked>
      <Dialog
        open={isOpen}
        onOpenChange={setIsOpen}
        title={enlarged?.titulo}
        description={formatDateTime(enlarged?.fecha, '')}
        className="max-w-2xl"
      >
        {enlarged && <Content of={enlarged} />}
      </Dialog>
    </>
  )
}

/**
 * The summary previews the text on a single line and hides it once the entry is open, as the full
 * content then stands below it.
 */
function Entry({ entry, onEnlarge }: { entry: ContactMessage; onEnlarge: () => void }) {
  const { tipo, titulo, texto, autor, fecha, conversacion_id } = entry
  // The link needs a conversation and a server that knows the chat route. If either is missing,
  // the entry merely lacks its "Abrir conversación" button.
  const chat =
    conversacion_id && routeIfKnown('whatsapp.chat-oficial.index', { conversacion: conversacion_id })
  // Any tipo other than chat gets the mail icon. Date and author are joined only where present:
  // without an author the line is just the date, with no dot trailing after it.
  return (
    <li className="card">
      <details className="group/entry">
        <summary className="flex cursor-pointer list-none items-center gap-3 px-4 py-3 [&::-webkit-details-marker]:hidden">
          <span className="text-muted-foreground [&>svg]:size-4">
            {tipo === 'chat' ? <MessageCircle aria-label="Chat" /> : <Mail aria-label="Correo" />}
          </span>
          <span className="min-w-0 flex-1">
            <span className="flex flex-wrap items-baseline gap-x-2">
              <span className="font-medium">{titulo}</span>
              <span className="text-muted-foreground text-xs">
                {[formatDateTime(fecha, ''), autor].filter(Boolean).join(' · ')}
              </span>
            </span>
            <span className="block truncate text-muted-foreground group-open/entry:hidden">{texto}</span>
          </span>
          <ChevronDown
            className="size-4 shrink-0 text-muted-foreground transition-transform group-open/entry:rotate-180"
            aria-hidden
          />
        </summary>
        <div className="flex flex-col gap-3 border-border border-t px-4 py-3">
          <div {...scrollsByKeyboard} className="max-h-64 overflow-y-auto">
            <Content of={entry} />
          </div>
          <div className="flex flex-wrap gap-2">
            <Button variant="outline" size="small" onClick={onEnlarge}>
              <Maximize2 /> Ampliar
            </Button>
            {chat && (
              <Link href={chat} className={buttonClass({ variant: 'outline', size: 'small' })}>
                Abrir conversación
              </Link>
            )}
          </div>
        </div>
      </details>
    </li>
  )
}

/**
 * Inside the list, texto is that of the single message and hides the entry's own texto, which
 * isn't shown there.
 */
function Content({ of: { texto, enlace, mensajes } }: { of: ContactMessage }) {
  // An empty list counts like none and falls through to the plain text. Otherwise the messages
  // keep the order they arrive in, with the contact's on the left and the company's on the right.
  if (mensajes?.length)
    return (
      <ol className="flex flex-col gap-2">
        {mensajes.map(({ id, texto, esEntrante, fecha }) => (
          <li
            key={id}
            className={clsx(
              'max-w-[85%] rounded-md px-3 py-1.5',
              esEntrante ? 'self-start bg-muted' : 'self-end bg-primary-soft',
            )}
          >
            <p className="wrap-anywhere whitespace-pre-line">{texto}</p>
            <p className="text-muted-foreground text-xs">
              {esEntrante ? 'Contacto' : 'Empresa'} · {formatDateTime(fecha, '')}
            </p>
          </li>
        ))}
      </ol>
    )
  // An entry without single messages: its text with the line breaks kept, and the link if it has
  // one.
  return (
    <>
      <p className="wrap-anywhere whitespace-pre-line">{texto}</p>
      {enlace && <OutsideLink address={enlace} />}
    </>
  )
}
