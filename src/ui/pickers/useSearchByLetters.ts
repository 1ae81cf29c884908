import type { Combobox } from '@base-ui/react/combobox'
import { type KeyboardEvent, useState } from 'react'

type RootProps = Combobox.Root.Props<unknown>

/**
 * Letters on a closed choice open its list and search it. They choose nothing: whoever types there may not look, and a
 * scanner never does.
 */
export function useSearchByLetters(
  isFirstOpen = false,
  { onOpenChange, onSearch }: { onOpenChange?: () => void; onSearch?: (text: string) => void } = {},
) {
  const [open, setOpen] = useState(isFirstOpen)
  const [search, keepSearch] = useState('')
  const setSearch = (text: string) => {
    keepSearch(text)
    onSearch?.(text)
  }
  const change: RootProps['onOpenChange'] = isOpen => {
    setOpen(isOpen)
    if (!isOpen && search) setSearch('')
    onOpenChange?.()
  }
  const type: RootProps['onInputValueChange'] = (text, { reason }) => {
    if (reason === 'input-change') setSearch(text)
  }
  return {
    open,
    onOpenChange: change,
    inputValue: search,
    onInputValueChange: type,
    /** For the trigger. The next letters may come before the search box has the focus. */
    openByLetters: (event: KeyboardEvent & { preventBaseUIHandler?: () => void }) => {
      const { key, ctrlKey, metaKey, altKey } = event
      if (key.length !== 1 || key === ' ' || ctrlKey || metaKey || altKey) return
      event.preventBaseUIHandler?.()
      event.preventDefault()
      setOpen(true)
      setSearch(search + key)
    },
  }
}
