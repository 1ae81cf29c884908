/*
 * Lets someone set an icon in a popover, either by pressing an emoji in a searchable grid or by
 * typing into a free field. The value belongs to the caller; only the open state and the search
 * are kept here. Both ways report through `onChange`, but only a choice from the grid closes the
 * popover.
 */
import clsx from 'clsx'
import { Search } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import { Button } from '@/ui/Button'
import { Loading } from '@/ui/Loading'
import { Popover } from '@/ui/Popover'

/**
 * Loaded when the popover first draws it. `Suspense` wraps the grid alone, so the search box and
 * the free field can be used meanwhile.
 */
const EmojiGrid = lazy(() => import('@/ui/pickers/EmojiGrid'))

type EmojiPickerProps = { value: string; onChange: (value: string) => void; className?: string }

/** A record's icon: an emoji out of the set, or any emoji or icon class written by hand. */
export function EmojiPicker({ value, onChange, className }: EmojiPickerProps) {
  const [open, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  // Clears the search as well, because it lives outside the popover and would otherwise still
  // filter the grid at the next opening. Closing without a choice keeps it.
  const choose = (emoji: string) => {
    onChange(emoji)
    setOpen(false)
    setSearch('')
  }
  return (
    <Popover
      open={open}
      onOpenChange={setOpen}
      align="start"
      className="w-80"
      trigger={
        <Button variant="outline" className={clsx('h-10', className)}>
          <span className="max-w-40 truncate text-xl leading-normal">{value || '📝'}</span>
          <span className="font-normal text-muted-foreground text-xs">Cambiar</span>
        </Button>
      }
    >
      <div className="flex items-center gap-2 border-border border-b px-3">
        <Search className="size-4 shrink-0 text-muted-foreground" aria-hidden />
        <input
          value={search}
          onChange={event => setSearch(event.target.value)}
          placeholder="Buscar emoji..."
          aria-label="Buscar emoji..."
          className="h-control min-w-0 flex-1 bg-transparent text-[length:var(--field-text)] outline-none placeholder:text-muted-foreground"
        />
      </div>
      <div className="h-64 overflow-y-auto overscroll-contain px-3 pb-3 [scrollbar-width:thin]">
        <Suspense fallback={<Loading />}>
          <EmojiGrid search={search} value={value} onChoose={choose} />
        </Suspense>
      </div>
      <label className="flex flex-col gap-2 border-border border-t p-3 text-muted-foreground text-xs">
        También puedes escribir directamente un emoji o clase FontAwesome
        <input
          value={value}
          onChange={event => onChange(event.target.value)}
          placeholder="📝 o fas fa-home"
          className="control"
        />
      </label>
    </Popover>
  )
}
