/*
 * Draws notes in the order given and scrolls to the end where new ones appear. Sorting is the
 * caller's task: `newest` only says which end to show.
 */
import clsx from 'clsx'
import { type ReactNode, useEffect, useRef } from 'react'

/**
 * A note without an `id` is keyed by its position in the list.
 */
export type ShownNote = { id?: number; author: string; time?: string; text: string }

type NoteListProps = {
  notes: ShownNote[]
  /** Where a new note stands, and is brought into sight. */
  newest?: 'first' | 'last'
  empty: ReactNode
  className?: string
}

export function NoteList({ notes, newest = 'last', empty, className }: NoteListProps) {
  const list = useRef<HTMLUListElement>(null)
  const count = notes.length
  useEffect(() => {
    // Runs when the number of notes changes, so an edited text leaves the reader's position alone.
    // The browser caps `scrollHeight` at the lowest possible position.
    if (count) list.current?.scrollTo({ top: newest === 'last' ? list.current.scrollHeight : 0 })
  }, [count, newest])
  // Must stay below the hooks, which have to run in the same order on every render.
  if (count === 0) return empty
  return (
    <ul ref={list} className={clsx('flex flex-col gap-2 overflow-y-auto', className)}>
      {notes.map(({ id, author, time, text }, place) => (
        <li
          key={id ?? place}
          className="rounded-md bg-muted px-3 py-2 [contain-intrinsic-size:auto_4rem] [content-visibility:auto]"
        >
          <p className="flex flex-wrap justify-between gap-x-3 text-muted-foreground text-xs">
            <span className="font-medium text-foreground">{author}</span>
            {time}
          </p>
          <p className="wrap-anywhere mt-0.5 whitespace-pre-line">{text}</p>
        </li>
      ))}
    </ul>
  )
}
