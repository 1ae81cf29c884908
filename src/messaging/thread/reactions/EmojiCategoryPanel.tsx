/*
 * Shows one category of emojis at a time under a scrolling row of category buttons. The only state
 * is the place of the chosen category; pressing an emoji just reports it to the caller and leaves
 * that state alone.
 */
import { useState } from 'react'
import { EMOJI_CATEGORIES } from '@/messaging/thread/reactions/emojiCategories'

/** The emoji palette of the chats. It stays open after a choice: whoever opened it closes it. */
export function EmojiCategoryPanel({ onSelect }: { onSelect: (emoji: string) => void }) {
  // An index into the category list, set only from that list's own places. The lookup below relies
  // on this and on there being at least one category.
  const [current, setCurrent] = useState(0)
  // Labels serve as keys in the row and emojis in the grid, so neither may repeat: labels across
  // the list, emojis within one category. The grid's own key changes with the category, which
  // makes React build it anew and so drops the old scroll position.
  return (
    <div className="w-80 max-w-full">
      <div className="flex gap-0.5 overflow-x-auto border-border border-b p-1 [scrollbar-width:none]">
        {EMOJI_CATEGORIES.map(({ label }, place) => (
          <button
            key={label}
            type="button"
            aria-pressed={place === current}
            onClick={() => setCurrent(place)}
            className="h-7 shrink-0 rounded-sm px-2 font-medium text-muted-foreground text-xs hover:bg-muted aria-pressed:bg-primary-soft aria-pressed:text-primary-ink max-phone:h-9"
          >
            {label}
          </button>
        ))}
      </div>
      {/* Another category begins at its top. */}
      <div
        key={current}
        className="grid h-48 grid-cols-8 content-start overflow-y-auto overscroll-contain p-1"
      >
        {EMOJI_CATEGORIES[current]!.emojis.map(emoji => (
          <button
            key={emoji}
            type="button"
            onClick={() => onSelect(emoji)}
            className="flex aspect-square items-center justify-center rounded-sm text-xl hover:bg-muted"
          >
            {emoji}
          </button>
        ))}
      </div>
    </div>
  )
}
