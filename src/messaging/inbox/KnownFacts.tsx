/*
 * Draws labelled facts, leaving out those without a value, and offers two small helpers for
 * addresses.
 */
import type { ReactNode } from 'react'
import { Facts } from '@/ui/Facts'

/** Only what is known, line by line. */
export function KnownFacts({ facts }: { facts: readonly (readonly [label: string, value: ReactNode])[] }) {
  // Any falsy value counts as unknown, so the number 0 and an empty string are dropped too.
  const known = facts.filter(([, value]) => value)
  if (known.length === 0) return null
  return <Facts className="gap-1.5!" facts={known.map(([label, value]) => [`${label}:`, value])} />
}

export const MailLink = ({ address }: { address: string }) => (
  <a href={`mailto:${address}`} className="text-primary-ink underline-offset-2 hover:underline">
    {address}
  </a>
)

/** Addresses read better without their beginning. */
export const withoutProtocol = (address: string) => address.replace(/^https?:\/\//i, '')
