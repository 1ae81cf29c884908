/*
 * Searches messages while somebody types and lists the hits as buttons that report their
 * conversation and message. A change of the text starts a timer; when it runs out, the search runs
 * and its answer is kept in found. The effect's cleanup stops the timer and aborts the request, so
 * an answer to an earlier text can't replace a later one. Found then turns the stored answer into
 * a hint, a failure, an empty result or the list.
 */
import { Search, X } from 'lucide-react'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { fullName } from '@/lib/people'
import type { GlobalSearchResult } from '@/messaging/model/chatRequests'
import { formatMessageTime } from '@/messaging/thread/chatHelpers'
import { Badge } from '@/ui/Badge'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/EmptyState'
import { Loading } from '@/ui/Loading'

type GlobalMessageSearchProps = {
  /**
   * A rejection, null and undefined all count as a failed search; an empty array means that it
   * worked and found nothing.
   */
  buscarGlobal: (text: string, signal: AbortSignal) => Promise<GlobalSearchResult[] | null | undefined>
  onSeleccionar: (conversation: number, message: number) => void
  onCerrar: () => void
}

/**
 * The hint in Found spells this number out as "2", so the two have to change together.
 */
const SHORTEST = 2
/**
 * Milliseconds without a change of the text before the search starts. Four letters typed 100 ms
 * apart cause one request, 400 ms after the last letter.
 */
const SETTLES_AFTER = 400

/** Over the whole chat: messages of all one's conversations. */
export function GlobalMessageSearch({ buscarGlobal, onSeleccionar, onCerrar }: GlobalMessageSearchProps) {
  const [text, setText] = useState('')
  // An aborted search leaves this true. The timer of the newer text settles it, either by starting
  // the next search or by setting it to false.
  const [isSearching, setSearching] = useState(false)
  /** Nothing before the first search. */
  const [found, setFound] = useState<{ text: string; results: GlobalSearchResult[] | null } | null>(null)
  // As an effect event it sees the latest buscarGlobal without being a dependency. If buscarGlobal
  // were one, a parent that passes a new function on each render would restart the timer and abort
  // the running request.
  const search = useEffectEvent(async (wanted: string, signal: AbortSignal) => {
    setSearching(true)
    // A rejected request, an aborted one included, becomes null here, so nothing is thrown out of
    // the effect.
    const results = await buscarGlobal(wanted, signal).catch(() => null)
    // Has to come before the state is written: by now the text may have changed or the search may
    // be closed, and the newer effect owns found and isSearching.
    if (signal.aborted) return
    setFound({ text: wanted, results: results ?? null })
    setSearching(false)
  })
  useEffect(() => {
    const asking = new AbortController()
    const timer = setTimeout(() => {
      // The signal belongs to this run of the effect, so the cleanup below aborts exactly the
      // request started here.
      if (text.length >= SHORTEST) return void search(text, asking.signal)
      // Shortening "ab" to "a" brings back the opening hint after the same pause, instead of
      // leaving the hits for "ab" on show.
      setFound(null)
      setSearching(false)
    }, SETTLES_AFTER)
    // Runs before the effect for the next text and on unmount. Clearing the timer covers a search
    // that hasn't begun, aborting covers one under way.
    return () => {
      clearTimeout(timer)
      asking.abort()
    }
  }, [text])

  return (
    <section
      aria-label="Buscar en todos los chats"
      // Escape closes it after a press beside the results, too.
      tabIndex={-1}
      className="absolute inset-0 z-20 flex flex-col bg-background outline-none"
      onKeyDown={event => {
        if (event.key === 'Escape') onCerrar()
      }}
    >
      <div className="flex shrink-0 items-center gap-2 border-border border-b bg-card px-4 py-3">
        <Search className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <input
          // biome-ignore lint/a11y/noAutofocus: it was opened to search
          autoFocus
          value={text}
          onChange={event => setText(event.target.value)}
          placeholder="Buscar en todas las conversaciones..."
          aria-label="Buscar en todas las conversaciones..."
          className="control min-w-0 flex-1"
        />
        {isSearching && <Loading size="sm" />}
        <Button variant="ghost" size="icon" aria-label="Cerrar búsqueda" onClick={onCerrar}>
          <X />
        </Button>
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto">
        <Found found={found} text={text} onSeleccionar={onSeleccionar} />
      </div>
    </section>
  )
}

type FoundProps = Pick<GlobalMessageSearchProps, 'onSeleccionar'> & {
  found: { results: GlobalSearchResult[] | null } | null
  text: string
}

/**
 * The order of the checks matters: found is null before a search has answered, found.results is
 * null after a failure, and the length can be read only once both are ruled out.
 */
function Found({ found, text, onSeleccionar }: FoundProps) {
  if (!found) {
    return (
      <EmptyState
        icon={Search}
        title="Escribe al menos 2 caracteres para buscar"
        description="Busca mensajes en todas tus conversaciones"
      />
    )
  }
  if (!found.results) {
    return (
      <EmptyState
        icon={Search}
        title="No se pudo buscar"
        description="Revisa la conexión y escribe de nuevo lo que buscas"
      />
    )
  }
  if (found.results.length === 0) {
    return (
      <EmptyState
        icon={Search}
        title="No se encontraron mensajes"
        description="Intenta con otros términos de búsqueda"
      />
    )
  }
  return (
    <ul className="mx-auto max-w-3xl py-2">
      {found.results.map(result => (
        <li key={result.id}>
          <button
            type="button"
            onClick={() => onSeleccionar(result.conversacion_id, result.id)}
            className="flex w-full flex-col gap-1 px-4 py-3 text-left hover:bg-muted"
          >
            <span className="flex items-center gap-2">
              <Badge icon={null}>{result.conversacion_titulo || 'Conversación'}</Badge>
              <span className="text-muted-foreground text-xs tabular-nums">
                {formatMessageTime(result.created_at)}
              </span>
            </span>
            <span className="line-clamp-2 text-sm">
              <span className="font-medium">{authorOf(result)}:</span>{' '}
              {highlighted(result.contenido ?? '', text)}
            </span>
          </button>
        </li>
      ))}
    </ul>
  )
}

/**
 * The customer goes before the colleague when both are there. An empty full name falls through to
 * a label chosen by whether usuario_cliente is set.
 */
function authorOf({ usuario, usuario_cliente }: GlobalSearchResult): string {
  return fullName(usuario_cliente ?? usuario) || (usuario_cliente ? 'Cliente' : 'Usuario')
}

/** Marks the first place where the text stands. */
function highlighted(content: string, text: string): ReactNode {
  // Case is ignored for finding, but the slices come from the original content. For "Hola Ana" and
  // "ana" the place is 5, and slice(5, 8) marks "Ana" with its capital.
  const place = content.toLowerCase().indexOf(text.toLowerCase())
  // Without this, a place of -1 would cut the content at the wrong end, and an empty text, which
  // indexOf finds at 0, would add an empty mark.
  if (place < 0 || !text) return content
  return (
    <>
      {content.slice(0, place)}
      <mark className="rounded-xs bg-warning/35 text-foreground">
        {content.slice(place, place + text.length)}
      </mark>
      {content.slice(place + text.length)}
    </>
  )
}
