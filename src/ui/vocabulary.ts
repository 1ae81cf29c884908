import type { ReactNode } from 'react'
import type { Tone } from '@/ui/Badge'

export type Term = {
  label: string
  tone: Tone
  icon?: ReactNode
  /** Classes of the badge, for more states than there are tones. */
  look?: string
}

export type Vocabulary<Key extends string> = {
  /** What to show for a value from the server, known or not. */
  term(value: string | null | undefined): Term
  label(value: string | null | undefined): string
  options: { value: Key; label: string }[]
  values: Key[]
  has(value: string | null | undefined): value is Key
}

/**
 * The words of one kind of state: `defineVocabulary({ abierto: { label: 'Abierto', tone: 'info' } })`.
 * A value that the table lacks shows as it came, unless a fallback is named.
 */
export function defineVocabulary<Key extends string>(
  terms: Record<Key, Term>,
  fallback?: Term,
): Vocabulary<Key> {
  const has = (value: string | null | undefined): value is Key => !!value && Object.hasOwn(terms, value)
  const term = (value: string | null | undefined): Term =>
    has(value) ? terms[value] : (fallback ?? { label: value || '—', tone: 'neutral' })
  return {
    term,
    label: value => term(value).label,
    options: (Object.entries(terms) as [Key, Term][]).map(([value, { label }]) => ({ value, label })),
    values: Object.keys(terms) as Key[],
    has,
  }
}
