/*
 * Lets somebody type an address or pick a proposed one, and gives the form its text at once and
 * its coordinates when they are known. Typing goes to the parent through onChange and on to the
 * suggestion search; choosing empties the list, writes the suggestion's text and then waits for
 * locate. Both paths share one AbortController in a ref: typing on, choosing again or unmounting
 * aborts the lookup still running, so a late answer can't overwrite newer text.
 */
import { Autocomplete } from '@base-ui/react/autocomplete'
import { LoaderCircle, MapPin } from 'lucide-react'
import { useEffect, useId, useRef } from 'react'
import { type GeocodingSuggestion, locate, type SelectedPlace } from '@/shell/places/addressSearch'
import { useAddressSuggestions } from '@/shell/places/useAddressSuggestions'
import { useFieldTie } from '@/ui/fieldTie'

export type AddressFieldProps = {
  id?: string
  /** Goes back with every change. */
  name: string
  value: string
  /**
   * The field keeps no text of its own: unless the parent stores what it is told here and passes
   * it back as value, typing has no effect.
   */
  onChange: (name: string, text: string) => void
  placeholder?: string
  required?: boolean
  error?: string | null
  /** How long typing may stand still before addresses are proposed, in ms. */
  pause?: number
  /** Told of a chosen suggestion once its coordinates are known. */
  onPlaceSelected?: ((place: SelectedPlace) => void) | null
  /** Somebody has already pressed it. */
  defaultOpen?: boolean
}

/**
 * A blur clears the suggestions only after this many ms, so that focus coming back within that
 * time keeps the list.
 */
const CLOSING_MS = 300

export function AddressSearchField({
  id,
  name,
  value,
  onChange,
  placeholder = 'Ingrese dirección...',
  required = false,
  error,
  pause,
  onPlaceSelected,
  defaultOpen,
}: AddressFieldProps) {
  const tie = useFieldTie()
  const errorId = useId()
  const { suggestions, searching, search, clear } = useAddressSuggestions(pause)
  // The timer and the running lookup live in refs because handlers of later renders and the
  // unmount cleanup have to reach the same ones, and changing them needs no render.
  const closing = useRef<ReturnType<typeof setTimeout>>(undefined)
  const locating = useRef<AbortController>(undefined)
  // The form has changed by the time a place is known: its newest handler has to hear of it.
  const tellPlace = useRef(onPlaceSelected)
  // With no dependency list this runs after every render, so a choose() that is still waiting
  // reads the latest handler and not the one it closed over.
  useEffect(() => {
    tellPlace.current = onPlaceSelected
  })
  useEffect(
    () => () => {
      // After unmounting, neither the delayed clearing nor a late place may still arrive.
      clearTimeout(closing.current)
      locating.current?.abort()
    },
    [],
  )

  const type = (text: string) => {
    // Whoever types on no longer wants the place that is still being looked up.
    locating.current?.abort()
    onChange(name, text)
    search(text)
  }

  const choose = async (suggestion: GeocodingSuggestion) => {
    // The list is open only while there are suggestions, so emptying them is also what closes it.
    clear()
    locating.current?.abort()
    onChange(name, suggestion.display_name)
    const asked = new AbortController()
    locating.current = asked
    // A failed or aborted request becomes undefined: the chosen text stays in the field and nobody
    // is told of a place.
    const place = await locate(suggestion, asked.signal).catch(() => undefined)
    // A suggestion that brings its own coordinates is answered without a request, so an abort
    // doesn't make locate fail; the signal has to be asked as well.
    if (!place || asked.signal.aborted) return
    // Resolving an identifier may give the address in other words, and only then does the form get
    // a second change.
    if (place.address !== suggestion.display_name) onChange(name, place.address)
    tellPlace.current?.(place)
  }

  return (
    <div>
      <Autocomplete.Root
        items={suggestions}
        mode="none"
        itemToStringValue={suggestion => suggestion.display_name}
        value={value}
        onValueChange={(text, change) => {
          // Only typed text goes through type(). A pick is written by choose(), and sending its
          // change through here too would abort the lookup just begun and start a new search.
          if (change.reason === 'input-change') type(text)
          // With the list closed, Escape belongs to the dialog around the field.
          else change.allowPropagation()
        }}
        open={suggestions.length > 0}
        onOpenChange={(_, { reason }) => reason === 'escape-key' && clear()}
      >
        <div className="relative">
          <MapPin
            className="pointer-events-none absolute top-1/2 left-2.5 size-4 -translate-y-1/2 text-muted-foreground"
            aria-hidden
          />
          <Autocomplete.Input
            {...tie}
            id={id}
            name={name}
            placeholder={placeholder}
            required={required}
            autoComplete="off"
            autoFocus={defaultOpen}
            aria-invalid={error ? true : undefined}
            aria-describedby={error ? errorId : undefined}
            className="control px-8"
            onFocus={() => {
              // Returning in time cancels the pending clearing. If the suggestions are already
              // gone, the present text is searched again without a keystroke.
              clearTimeout(closing.current)
              if (!suggestions.length) search(value)
            }}
            onBlur={() => {
              closing.current = setTimeout(clear, CLOSING_MS)
            }}
          />
          {searching && (
            <LoaderCircle
              className="absolute top-1/2 right-2.5 size-4 -translate-y-1/2 animate-spin text-muted-foreground"
              aria-label="Buscando direcciones"
            />
          )}
        </div>
        <Autocomplete.Portal role="region" aria-label="Direcciones">
          <Autocomplete.Positioner positionMethod="fixed" align="start" sideOffset={4} className="z-[99999]">
            <Autocomplete.Popup className="floating w-(--anchor-width)">
              <Autocomplete.List className="max-h-60 overflow-y-auto overscroll-contain p-1">
                {(suggestion: GeocodingSuggestion, index: number) => (
                  <Autocomplete.Item
                    key={`${suggestion.place_id}${index}`}
                    value={suggestion}
                    className="choice"
                    // The mouse chooses when it is pressed; the click that follows finds the list gone.
                    onMouseDown={event => event.button === 0 && choose(suggestion)}
                    onClick={() => choose(suggestion)}
                  >
                    <MapPin className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                    <span className="line-clamp-2">{suggestion.display_name}</span>
                  </Autocomplete.Item>
                )}
              </Autocomplete.List>
            </Autocomplete.Popup>
          </Autocomplete.Positioner>
        </Autocomplete.Portal>
      </Autocomplete.Root>
      {error && (
        <p id={errorId} role="alert" className="mt-1.5 text-error-ink text-xs">
          {error}
        </p>
      )}
    </div>
  )
}
