import clsx from 'clsx'
import type { CSSProperties } from 'react'
import { fillOf, inkOf } from '@/ui/ink'

type Entry = { slug: string; nombre: string; color?: string | null }
/** Stages are filled, sub-stages outlined, kinds tinted. */
type Look = 'filled' | 'outlined' | 'tinted'

const COLOURED: Record<Look, (color: string) => CSSProperties> = {
  filled: color => ({ backgroundColor: fillOf(color), color: '#fff' }),
  outlined: color => ({ borderColor: color, color: inkOf(color) }),
  tinted: color => ({ backgroundColor: `${color}20`, borderColor: color, color: inkOf(color) }),
}

type CatalogueBadgeProps = {
  of?: readonly Entry[]
  /** The entry's slug, as the contact holds it. */
  value?: string | null
  look: Look
  /** What stands there when the contact holds none. */
  empty?: string
}

/** An entry of one of the company's lists in its own colour; one that is no longer listed shows as it is stored. */
export function CatalogueBadge({ of = [], value, look, empty }: CatalogueBadgeProps) {
  if (!value && look !== 'filled') return empty ?? null
  const entry = of.find(({ slug }) => slug === value)
  return (
    <span
      className={clsx(
        'badge leading-[1.25rem]!',
        look === 'filled' ? 'border border-transparent' : 'border border-border',
        !entry?.color && look !== 'outlined' && 'bg-muted text-muted-foreground',
      )}
      style={entry?.color ? COLOURED[look](entry.color) : undefined}
    >
      {entry?.nombre ?? (value || empty)}
    </span>
  )
}
