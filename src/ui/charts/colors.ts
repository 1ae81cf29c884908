import type { Tone } from '@/ui/Badge'

/** A tone of the theme, or the colour that a record brings along. */
export type Colored = { tone?: Tone; color?: string }

/** Neighbours in this row are told apart in both themes, and by most who see colours differently. */
const ROW = [
  'var(--color-primary)',
  'var(--color-warning)',
  'var(--color-success)',
  'var(--color-error)',
  'color-mix(in srgb, var(--color-primary) 45%, var(--color-error))',
  'var(--color-muted-foreground)',
  'color-mix(in srgb, var(--color-success) 50%, var(--color-foreground))',
]

export function colorOf({ tone, color }: Colored, index: number): string {
  if (color) return color
  if (tone) return tone === 'neutral' ? 'var(--color-muted-foreground)' : `var(--color-${tone})`
  return ROW[index % ROW.length]!
}
