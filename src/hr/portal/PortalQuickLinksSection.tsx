/*
 * Lets users keep a personal list of links: open one, add one, delete one. The section holds the
 * list in local state and changes it after the server has recorded a change, so no page reload is
 * needed. The form for a new link reports the saved record upwards, and the section appends it.
 * When the page delivers a new list, that one replaces the local copy.
 */
import { ExternalLink, Plus, Star, Trash2, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import type { FavoriteLinkRecord } from '@/hr/model/portal'
import { PortalCard } from '@/hr/portal/PortalCard'
import { withScheme } from '@/hr/portal/portalRules'
import { webAddress } from '@/lib/webAddress'
import { useTyped } from '@/offline/typed/useTyped'
import type { CallOutcome } from '@/shell/forms/judgedCall'
import { useBusy } from '@/shell/forms/useBusy'
import { writeJson } from '@/shell/forms/write'
import { Button } from '@/ui/Button'
import { Settling } from '@/ui/Settling'

/**
 * The record in the answer carries the id that deleting and the React keys need.
 */
type Stored = { success: boolean; link: FavoriteLinkRecord }
const EMPTY = { titulo: '', url: '' }

export function PortalQuickLinksSection({ stored }: { stored: FavoriteLinkRecord[] }) {
  // The card brings its own copy up to date; a page that is loaded anew takes its place.
  const [held, setHeld] = useState({ stored, links: stored })
  // Setting state while rendering makes React start over with the new list before anything is
  // painted. The comparison is by identity, so a new array replaces local changes even if its
  // contents are equal. Storing the array along with the links makes the test fail on the next
  // pass; without that it would loop.
  if (held.stored !== stored) setHeld({ stored, links: stored })
  const { links } = held
  // Works on the latest state, not on the list of the render that sent the request, so two
  // deletions under way at once don't bring back each other's link.
  const change = (links: (now: FavoriteLinkRecord[]) => FavoriteLinkRecord[]) =>
    setHeld(now => ({ ...now, links: links(now.links) }))
  const [isOpen, setOpen] = useState(false)

  const remove = async ({ id, titulo }: FavoriteLinkRecord) => {
    const outcome = await writeJson('DELETE', route('portal.favoritos.destroy', id), undefined, {
      failed: `No se pudo eliminar "${titulo}"`,
    })
    // The row stays until the server has recorded the deletion; with any other outcome the list is
    // left as it is.
    if (outcome.kind === 'recorded') change(now => now.filter(link => link.id !== id))
  }
  const text = 'Agregar acceso rápido'
  // A saved link first drops an entry with the same id, so it can't appear twice. An address that
  // webAddress turns down leaves the anchor without href, and it can't be followed. Settling is
  // keyed by position: when the row above goes, index 2 becomes 1 and the delete button is mounted
  // anew.
  return (
    <PortalCard
      title="Mis Accesos Rápidos"
      description="Tus enlaces personalizados"
      aside={
        <Button
          variant="ghost"
          size="icon"
          aria-label={text}
          aria-expanded={isOpen}
          title={text}
          onClick={() => setOpen(!isOpen)}
        >
          {isOpen ? <X /> : <Plus />}
        </Button>
      }
    >
      <NewLink
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        onAdd={link => change(now => [...now.filter(({ id }) => id !== link.id), link])}
      />
      {links.length === 0 && !isOpen && (
        <div className="flex flex-col items-center gap-2 py-4 text-muted-foreground">
          <Star className="size-6" aria-hidden />
          Agrega tus links más usados
          <Button variant="outline" size="small" onClick={() => setOpen(true)}>
            Agregar link
          </Button>
        </div>
      )}
      <ul className="-mx-2">
        {links.map((link, index) => (
          <li key={link.id} className="group flex items-center rounded-md hover:bg-muted">
            <a
              href={webAddress(link.url) ?? undefined}
              target="_blank"
              rel="noopener noreferrer"
              className="flex min-h-10 min-w-0 flex-1 items-center gap-2 px-2"
            >
              <ExternalLink className="size-4 shrink-0 text-muted-foreground" aria-hidden />
              <span className="truncate">{link.titulo}</span>
            </a>
            {/* The next link comes up under the finger that has deleted one. */}
            <Settling key={index}>
              <Button
                variant="ghost"
                size="icon"
                aria-label={`Eliminar ${link.titulo}`}
                title="Eliminar"
                // Fingers and keys have no pointer that could rest on the row.
                className="text-error-ink focus-visible:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
                onClick={() => void remove(link)}
              >
                <Trash2 />
              </Button>
            </Settling>
          </li>
        ))}
      </ul>
    </PortalCard>
  )
}

type NewLinkProps = { isOpen: boolean; onClose: () => void; onAdd: (link: FavoriteLinkRecord) => void }

/** What was typed outlives a closed form, unless somebody cancels. */
function NewLink({ isOpen, onClose, onAdd }: NewLinkProps) {
  // The form stays mounted while closed and merely renders nothing, so these hooks must run before
  // the early return below.
  const [fields, setFields, filling] = useTyped('acceso rápido', EMPTY)
  const { busy, run } = useBusy<CallOutcome<Stored>>()
  // Serves Escape, the cancel button and a finished save alike: each empties the fields and closes
  // the form.
  const cancel = () => {
    setFields(EMPTY)
    onClose()
  }
  const save = async () => {
    const { titulo, url } = fields
    // Enter gets here without the button, so its disabled state isn't enough: this stops a second
    // request while one is running, and fields that hold nothing but spaces.
    if (busy || !titulo.trim() || !url.trim()) return
    const outcome = await run(() =>
      writeJson<Stored>(
        'POST',
        route('portal.favoritos.store'),
        { titulo, url: withScheme(url) },
        { failed: 'No se pudo guardar el enlace', filling },
      ),
    )
    // After a failure the form stays open with what was typed, ready for another try.
    if (outcome.kind !== 'recorded') return
    onAdd(outcome.data.link)
    cancel()
  }
  // The inputs aren't inside a form element, so Enter has to be handled by hand.
  const press = (event: KeyboardEvent) => {
    if (event.key === 'Escape') cancel()
    if (event.key !== 'Enter') return
    event.preventDefault()
    void save()
  }
  // Has to come after the hooks, since React needs them in the same order on every render.
  if (!isOpen) return null
  return (
    <div className="mb-3 flex flex-col gap-2">
      <input
        // biome-ignore lint/a11y/noAutofocus: somebody has just asked for this form
        autoFocus
        aria-label="Nombre del link"
        placeholder="Nombre del link"
        className="control"
        value={fields.titulo}
        onChange={event => setFields({ ...fields, titulo: event.target.value })}
        onKeyDown={press}
      />
      <input
        inputMode="url"
        autoCapitalize="none"
        aria-label="Dirección del link"
        placeholder="https://..."
        className="control"
        value={fields.url}
        onChange={event => setFields({ ...fields, url: event.target.value })}
        onKeyDown={press}
      />
      <span className="flex justify-end gap-2">
        <Button variant="outline" size="small" onClick={cancel}>
          Cancelar
        </Button>
        <Button size="small" disabled={busy || !fields.titulo || !fields.url} onClick={() => void save()}>
          {busy ? '...' : 'Guardar'}
        </Button>
      </span>
    </div>
  )
}
