import type { ReactionGroup } from '@/messaging/thread/reactions/reactions'

type ReactionChipsProps = { reactions: ReactionGroup[]; onToggle?: (emoji: string) => unknown }

/** Each emoji with how many gave it; a press gives it too, or takes it back. */
export function ReactionChips({ reactions, onToggle }: ReactionChipsProps) {
  if (reactions.length === 0) return null
  return (
    <div className="mt-0.5 flex max-w-4/5 flex-wrap gap-1">
      {reactions.map(({ emoji, count, reaccionadoPorMi }) => (
        <button
          key={emoji}
          type="button"
          disabled={!onToggle}
          aria-pressed={reaccionadoPorMi}
          // Twice would take it back.
          onClick={({ detail }) => detail < 2 && void onToggle?.(emoji)}
          className="flex h-6 items-center gap-1 rounded-full border border-border bg-card px-2 text-xs tabular-nums hover:bg-muted aria-pressed:border-primary aria-pressed:bg-primary-soft aria-pressed:text-primary-ink max-phone:h-8"
        >
          {emoji} {count}
        </button>
      ))}
    </div>
  )
}
