/*
 * Lists this month's birthdays in three runs: today's, those of the coming days and the remaining
 * ones. birthdayGroups does the sorting into groups, and one row component draws all three, with
 * extras for the first two. The list scrolls inside the card once it outgrows its maximum height.
 */
import clsx from 'clsx'
import type { ReactNode } from 'react'
import type { PortalBirthdayEntry } from '@/hr/model/portal'
import { Nothing, PortalCard } from '@/hr/portal/PortalCard'
import { birthdayGroups } from '@/hr/portal/portalRules'
import { counted } from '@/lib/format'
import { Badge } from '@/ui/Badge'
import { scrollsByKeyboard } from '@/ui/scrollsByKeyboard'

export function PortalBirthdaysSection({ items }: { items: PortalBirthdayEntry[] }) {
  // Just the day of the month is passed, a number from 1 to 31, so the entries are expected to
  // belong to the current month.
  const { today, week, rest } = birthdayGroups(items, new Date().getDate())
  // Today's birthdays count towards the week: one today and two in the coming days are announced
  // as 3.
  const soon = today.length + week.length
  return (
    <PortalCard
      title={items.length ? 'Cumpleaños del Mes 🎂' : 'Cumpleaños del Mes'}
      description={week.length > 0 && `${counted(soon, 'cumpleaño')} esta semana`}
    >
      {items.length === 0 ? (
        <Nothing>No hay cumpleaños este mes</Nothing>
      ) : (
        <ul {...scrollsByKeyboard} className="-mx-2 flex max-h-72 flex-col overflow-y-auto">
          {today.map(entry => (
            <Person key={entry.id} entry={entry} name={`🎉 ${entry.nombre}`} note=" • ¡Hoy!" isToday>
              🎂
            </Person>
          ))}
          {week.map(entry => (
            <Person key={entry.id} entry={entry}>
              <Badge icon={null} look="border border-border">
                en {entry.inDays}d
              </Badge>
            </Person>
          ))}
          {rest.map(entry => (
            <Person key={entry.id} entry={entry} />
          ))}
        </ul>
      )}
    </PortalCard>
  )
}

/**
 * Everything but the entry is optional, so the rows of the last group pass nothing else.
 */
type PersonProps = {
  entry: PortalBirthdayEntry
  name?: string
  note?: string
  isToday?: boolean
  children?: ReactNode
}

/**
 * The name falls back to the entry's own; today's rows pass one with an emoji in front. An empty
 * position gives way to the area, since || skips empty strings as well as null.
 */
const Person = ({ entry, name = entry.nombre, note, isToday = false, children }: PersonProps) => (
  <li className={clsx('flex items-center gap-3 rounded-md px-2 py-1.5', isToday && 'bg-warning-soft')}>
    <span
      className={clsx(
        'flex size-8 shrink-0 items-center justify-center rounded-full font-semibold tabular-nums',
        isToday ? 'bg-primary-fill text-white' : 'bg-muted',
      )}
    >
      {entry.dia}
    </span>
    <span className="min-w-0 flex-1">
      <span className="block truncate font-medium">{name}</span>
      <span className="block truncate text-muted-foreground text-xs">
        {entry.cargo || entry.area}
        {note}
      </span>
    </span>
    {children}
  </li>
)
