/*
 * Looks up quick replies for the text being typed and lists them above the text field. The focus
 * stays in that field, so a key listener on the window moves the mark, chooses or closes, while
 * the mouse acts on the rows. Either way `choose` fills in the placeholders and hands the text to
 * `onSeleccionar`. Closing is left to the parent.
 */
import clsx from 'clsx'
import { X } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { useLookup } from '@/lib/useLookup'
import type { InboxConversation } from '@/messaging/model/officialInbox'
import { placeholdersOf, type QuickReply } from '@/messaging/model/quickReplies'
import { useFilledReply } from '@/messaging/officialInbox/composer/quickReplies/useFilledReply'
import { useBusy } from '@/shell/forms/useBusy'

type AtajosDropdownProps = {
  /** `/hola` looks for shortcuts, everything else for words. */
  busqueda: string
  conversacion: InboxConversation
  onSeleccionar: (text: string) => void
  onCerrar: () => void
}

/**
 * `/hola` becomes `atajo=%2Fhola`, slash included, and `hola` becomes `buscar=hola`.
 */
const addressOf = (busqueda: string) => {
  const query = new URLSearchParams({ [busqueda.startsWith('/') ? 'atajo' : 'buscar']: busqueda })
  return `${route('whatsapp.chat-oficial.respuestas-rapidas')}?${query}`
}

/** Quick replies to what is being typed, above the text field. The keys choose while the focus stays there. */
export function AtajosDropdown({ busqueda, conversacion, onSeleccionar, onCerrar }: AtajosDropdownProps) {
  const { data, loading } = useLookup<QuickReply[]>(addressOf(busqueda), { wait: 120 })
  const fill = useFilledReply(conversacion)
  const { busy, run } = useBusy<void>()
  // The place is stored with the search it belongs to. If place 3 was marked for `/ho` and the
  // text grows to `/hol`, the two searches differ and the mark is at 0 in that very render, with
  // no effect to reset it.
  const [marked, setMarked] = useState({ busqueda, place: 0 })
  // Empty while loading, even if `data` holds something, so Enter can't choose a reply to an older
  // text.
  const replies = (!loading && data) || []
  const place = marked.busqueda === busqueda ? marked.place : 0

  // Filling may have to wait for the customer's data; meanwhile `busy` dims the list.
  const choose = ({ contenido }: QuickReply) => run(async () => onSeleccionar(await fill(contenido)))

  // As an effect event it sees the replies, mark and search of the latest render, although the
  // listener is registered once.
  const press = useEffectEvent((event: KeyboardEvent) => {
    // During a composition these keys belong to the input method.
    if (event.isComposing) return
    // The list is a ring: with 5 replies, up from 0 gives (-1 + 5) % 5 = 4, and down from 4 gives
    // (5 + 5) % 5 = 0. Without replies the remainder would be NaN, so the arrows must not get here
    // then.
    const move = (to: number) => setMarked({ busqueda, place: (to + replies.length) % replies.length })
    const keys: Record<string, () => void> = {
      ArrowDown: () => move(place + 1),
      ArrowUp: () => move(place - 1),
      Enter: () => void choose(replies[place]!),
      Escape: onCerrar,
    }
    // With nothing to move through, the arrows keep their usual effect in the text field. Enter
    // and Escape are taken in either case.
    const isMeant = Object.hasOwn(keys, event.key) && (replies.length > 0 || !event.key.startsWith('Arrow'))
    if (!isMeant) return
    event.preventDefault()
    // At the window, in the capture phase, this stops the key before it gets to the text field at
    // all.
    event.stopPropagation()
    // "/hola" isn't meant for the customer, whether its reply is on the way, can't be had or doesn't exist.
    if (replies.length > 0 || event.key === 'Escape') keys[event.key]!()
  })
  useEffect(() => {
    const listen = (event: KeyboardEvent) => press(event)
    // Before the text field, which sends with the same key.
    window.addEventListener('keydown', listen, true)
    // The flag has to match: without `true` the capturing listener would stay registered.
    return () => window.removeEventListener('keydown', listen, true)
  }, [])

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: a press here leaves the focus in the text field
    <div
      className="floating absolute inset-x-3 bottom-full z-20 mb-2 flex max-h-80 flex-col max-phone:inset-x-2"
      onMouseDown={event => event.preventDefault()}
    >
      {loading || replies.length === 0 ? (
        <p className="px-4 py-3 text-muted-foreground" role="status">
          {loading ? 'Cargando respuestas...' : 'No se encontraron respuestas rápidas'}
        </p>
      ) : (
        <>
          <header className="flex items-center gap-2 border-border border-b py-1 pr-1 pl-4">
            <p className="flex-1 font-semibold">
              Respuestas Rápidas <span className="font-normal text-muted-foreground">{replies.length}</span>
            </p>
            <button
              type="button"
              aria-label="Cerrar respuestas rápidas"
              className="button button-ghost button-icon"
              onClick={onCerrar}
            >
              <X />
            </button>
          </header>
          <div
            role="listbox"
            aria-label="Respuestas rápidas"
            aria-busy={busy}
            className="overflow-y-auto p-1 aria-busy:opacity-60"
          >
            {replies.map((reply, at) => (
              <ReplyRow
                key={reply.id}
                reply={reply}
                isMarked={at === place}
                onChoose={() => void choose(reply)}
              />
            ))}
          </div>
          <footer className="flex gap-4 border-border border-t px-4 py-1.5 text-muted-foreground text-xs max-phone:hidden">
            <span>↑↓ navegar</span>
            <span>Enter seleccionar</span>
            <span>Esc cerrar</span>
          </footer>
        </>
      )}
    </div>
  )
}

type ReplyRowProps = { reply: QuickReply; isMarked: boolean; onChoose: () => void }

/**
 * Out of the tab order, since the keyboard reaches a row through the listener above and not
 * through focus.
 */
function ReplyRow({ reply, isMarked, onChoose }: ReplyRowProps) {
  const { nombre, atajo, contenido, categoria } = reply
  return (
    <button
      type="button"
      role="option"
      aria-selected={isMarked}
      tabIndex={-1}
      ref={row => {
        // Follows the mark as the arrows move it. React calls a new ref function again, and passes
        // null when a row is detached. `nearest` leaves the list still if the row is already in
        // view.
        if (isMarked) row?.scrollIntoView({ block: 'nearest' })
      }}
      onClick={onChoose}
      className={clsx(
        'flex w-full flex-col items-start gap-0.5 rounded-sm px-3 py-2 text-left hover:bg-muted',
        isMarked && 'bg-primary-soft!',
      )}
    >
      <span className="flex w-full items-baseline gap-2">
        <span className="truncate font-medium">{nombre}</span>
        {atajo && <code className="text-muted-foreground text-xs">{atajo}</code>}
        {categoria && <span className="ml-auto text-muted-foreground text-xs">{categoria}</span>}
      </span>
      <span className="line-clamp-2 text-muted-foreground">{contenido}</span>
      <Placeholders text={contenido} />
    </button>
  )
}

function Placeholders({ text }: { text: string }) {
  const names = placeholdersOf(text)
  // An empty span would still add its margin and the gap of the button around it.
  if (names.length === 0) return null
  return (
    <span className="mt-0.5 flex flex-wrap gap-1">
      {names.map(name => (
        <span
          key={name}
          title="Variable que se reemplazará automáticamente"
          className="rounded-full bg-info-soft px-2 text-2xs text-info-ink"
        >
          {name}
        </span>
      ))}
    </span>
  )
}
