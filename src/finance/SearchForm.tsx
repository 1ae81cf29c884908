/*
 * Holds the typed text in its own state and visits `address` with it on submit, by button or
 * Enter. An empty text is sent as well, as an empty `search`.
 */
import { router } from '@inertiajs/react'
import { Search } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/ui/Button'

type SearchFormProps = { address: string; search?: string | null; placeholder: string }

/** A search that goes out when it is sent, not while somebody types. */
export function SearchForm({ address, search, placeholder }: SearchFormProps) {
  // `search` only fills the first render; a later change of the prop doesn't overwrite what is
  // typed.
  const [text, setText] = useState(search ?? '')
  return (
    <search>
      <form
        className="flex max-w-xl gap-2"
        onSubmit={event => {
          // Without this the browser would submit the form itself and load the whole page anew.
          event.preventDefault()
          router.get(address, { search: text }, { preserveState: true })
        }}
      >
        <input
          type="text"
          inputMode="search"
          aria-label={placeholder}
          placeholder={placeholder}
          className="control"
          value={text}
          onChange={event => setText(event.target.value)}
        />
        <Button type="submit" variant="outline">
          <Search /> Buscar
        </Button>
      </form>
    </search>
  )
}
