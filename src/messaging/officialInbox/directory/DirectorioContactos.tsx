/*
 * Shows a searchable, paged list of contacts in a side sheet. The search text, the chosen state
 * and the page number together form the address of the lookup, so changing one of them asks for
 * another reply. The reply supplies both the rows and the numbers of the pager. A press on a row
 * goes out through the two chat callbacks, which are handed on untouched, and the row then closes
 * the sheet.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import { chipClass } from '@/messaging/inbox/chip'
import { directoryStates } from '@/messaging/model/conversationStates'
import type { DirectoryContact } from '@/messaging/model/officialInbox'
import { DirectoryRow } from '@/messaging/officialInbox/directory/DirectoryRow'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Looked } from '@/ui/Looked'
import { Sheet } from '@/ui/Sheet'

/**
 * The sheet is rendered permanently open, so the parent has to unmount this component when
 * `onClose` is called.
 */
type DirectoryProps = {
  /**
   * Gets the id of a conversation that exists already.
   */
  onIniciarChat: (conversationId: number) => void
  /**
   * For a contact without a conversation to open, which is why it gets a phone number and a name
   * in place of an id.
   */
  onNuevoChat: (telefono: string, nombre: string) => void
  /** Conversations of all agents are listed, so each contact's agent is named. */
  verTodos: boolean
  /**
   * Called when the sheet is dismissed, and by a row after its action has run.
   */
  onClose: () => void
}

/**
 * One page of contacts. The pager steps from `current_page` of the reply, not from the local page:
 * a reply with 2 of 3 shows "2 de 3", "Anterior" asks for 1 and "Siguiente" for 3. With a
 * `last_page` of 1 there is no pager.
 */
type DirectoryReply = {
  contactos: DirectoryContact[]
  total: number
  current_page: number
  last_page: number
}

/**
 * The values are sent as `estado` just as they stand here. The first and the last are added around
 * the shared states to cover everybody and the contacts without a chat.
 */
const STATES = [
  { value: 'todos', label: 'Todos' },
  ...directoryStates.options,
  { value: 'sin_chat', label: 'Sin chat' },
]

/** Everybody whom the company can write to: a press opens the conversation, or begins one. */
export function DirectorioContactos({ verTodos, onClose, ...callbacks }: DirectoryProps) {
  const [text, setText] = useState('')
  // Has to be one of the values in STATES, or no chip would appear pressed at first.
  const [state, setState] = useState('todos')
  const [page, setPage] = useState(1)
  const query = new URLSearchParams({ buscar: text.trim(), estado: state, page: String(page) })
  const contacts = useLookup<DirectoryReply>(`/whatsapp/chat-oficial/directorio?${query}`, {
    keepsLast: true,
    wait: 200,
  })
  return (
    <Sheet open onOpenChange={open => !open && onClose()} side="right" title="Directorio de contactos">
      <div className="sticky -top-2 z-10 -mt-2 flex flex-col gap-2 bg-card py-2">
        <div className="control flex items-center gap-2">
          <Search className="size-4 shrink-0 text-muted-foreground" aria-hidden />
          <input
            value={text}
            onChange={event => {
              setText(event.target.value)
              // A new search can have fewer pages than the old one: staying on page 5 of a result
              // that now has 2 would ask for a page that isn't there.
              setPage(1)
            }}
            placeholder="Buscar por nombre, teléfono, email o empresa..."
            aria-label="Buscar contacto"
            className="min-w-0 flex-1 bg-transparent outline-none"
          />
        </div>
        <div className="flex flex-wrap gap-1.5">
          {STATES.map(({ value, label }) => (
            <button
              key={value}
              type="button"
              aria-pressed={value === state}
              onClick={() => {
                setState(value)
                // Each state has its own number of pages, so the count starts over here too.
                setPage(1)
              }}
              className={chipClass(value === state)}
            >
              {label}
            </button>
          ))}
        </div>
      </div>
      <Looked of={contacts}>
        {({ contactos, current_page, last_page }) =>
          contactos.length === 0 ? (
            <EmptyState title="No se encontraron contactos" />
          ) : (
            <>
              <ul className="-mx-2">
                {contactos.map((contacto, place) => (
                  <DirectoryRow
                    key={`${contacto.conversacion_id ?? contacto.telefono ?? contacto.nombre_completo} ${place}`}
                    contacto={contacto}
                    showAsignado={verTodos}
                    onClose={onClose}
                    {...callbacks}
                  />
                ))}
              </ul>
              {last_page > 1 && (
                <div className="flex items-center justify-between py-2">
                  <Button
                    variant="outline"
                    size="small"
                    disabled={current_page <= 1}
                    onClick={() => setPage(current_page - 1)}
                  >
                    Anterior
                  </Button>
                  <span className="text-muted-foreground text-xs tabular-nums">
                    {current_page} de {last_page}
                  </span>
                  <Button
                    variant="outline"
                    size="small"
                    disabled={current_page >= last_page}
                    onClick={() => setPage(current_page + 1)}
                  >
                    Siguiente
                  </Button>
                </div>
              )}
            </>
          )
        }
      </Looked>
    </Sheet>
  )
}
