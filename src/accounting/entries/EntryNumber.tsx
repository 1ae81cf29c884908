/*
 * Shows an entry's number in monospace, as a link to the entry's page for users with the
 * permission checked here and as plain text for everyone else.
 */
import { Link } from '@inertiajs/react'
import clsx from 'clsx'
import type { JournalEntryRecord } from '@/accounting/model/entries'
import { can } from '@/lib/user'
import { useUser } from '@/lib/useUser'

type EntryNumberProps = { entry: Pick<JournalEntryRecord, 'id' | 'numero'>; className?: string }

/** Where something is in the books. Whoever may read entries opens it from there. */
export function EntryNumber({ entry: { id, numero }, className }: EntryNumberProps) {
  // Built once for both branches, so a caller's className applies to the link too.
  const look = clsx('whitespace-nowrap font-mono', className)
  if (!can(useUser(), 'ver asientos contables')) return <span className={look}>{numero}</span>
  return (
    <Link
      href={route('contabilidad.asientos.show', id)}
      className={`${look} text-primary-ink hover:underline`}
    >
      {numero}
    </Link>
  )
}
