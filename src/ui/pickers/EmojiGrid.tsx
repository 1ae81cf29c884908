/*
 * Draws emoji buttons under headings and marks the current value as pressed. It keeps no state:
 * the search and the value come in as props, and a click hands the emoji to `onChoose`. It is the
 * default export because `lazy` in EmojiPicker needs one.
 */
import clsx from 'clsx'
import { EMOJI_SECTIONS, findEmojis } from '@/ui/pickers/emojis'

type EmojiGridProps = { search: string; value: string; onChoose: (emoji: string) => void }

/** The emojis by section, or those that a search finds. */
export default function EmojiGrid({ search, value, onChoose }: EmojiGridProps) {
  // A search of nothing but spaces counts as none and shows all sections.
  const sections = search.trim() ? [{ label: 'Resultados', emojis: findEmojis(search) }] : EMOJI_SECTIONS
  return sections.map(({ label, emojis }) => (
    <section key={label} aria-label={label}>
      <h4 className="mt-2 mb-1 font-medium text-muted-foreground text-xs">{label}</h4>
      <div className="grid grid-cols-8">
        {emojis.map(emoji => (
          <button
            key={emoji}
            type="button"
            aria-pressed={emoji === value}
            onClick={() => onChoose(emoji)}
            className={clsx(
              'flex size-8 items-center justify-center rounded-sm text-lg leading-none hover:bg-muted',
              emoji === value && 'bg-primary-soft ring-2 ring-primary',
            )}
          >
            {emoji}
          </button>
        ))}
      </div>
    </section>
  ))
}
