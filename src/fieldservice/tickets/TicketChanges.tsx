/*
 * Turns a ticket's change records into the entries of a History list. TicketChanges sorts them
 * with newestFirst, words each action through actionWords and puts the formatted time inside the
 * entry's heading. The description follows, and below it the person's name when the record has a
 * user.
 */
import type { TicketChange } from '@/fieldservice/model/tickets'
import { formatDateTime, toDate } from '@/lib/format'
import { fullName } from '@/lib/people'
import { History } from '@/ui/History'

/** "tecnico_asignado" → "Tecnico Asignado" */
export const actionWords = (action: string) =>
  action.replaceAll('_', ' ').replace(/(^|\s)\S/gu, letter => letter.toUpperCase())

/**
 * toSorted leaves the caller's array as it was. A date that toDate gives nothing for counts as 0;
 * equal times subtract to 0 and fall through to the id, so changes 7 and 9 of the same moment come
 * out as 9, 7.
 */
export const newestFirst = (changes: readonly TicketChange[]) =>
  changes.toSorted(
    (a, b) => (toDate(b.created_at)?.getTime() ?? 0) - (toDate(a.created_at)?.getTime() ?? 0) || b.id - a.id,
  )

/** What happened to a ticket, the last thing first. */
export function TicketChanges({ changes }: { changes: readonly TicketChange[] }) {
  return (
    <History
      label="Historial de cambios"
      formatWhen={() => ''}
      entries={newestFirst(changes).map(({ id, accion, descripcion, usuario, created_at }) => ({
        id,
        when: created_at,
        what: (
          <span className="flex flex-wrap justify-between gap-x-3">
            {actionWords(accion)}
            <time className="font-normal text-muted-foreground text-xs tabular-nums">
              {formatDateTime(created_at, '-')}
            </time>
          </span>
        ),
        // Beside the day there would be a dot between them.
        detail: (
          <>
            {descripcion}
            {usuario && <span className="mt-0.5 block text-xs">Por: {fullName(usuario)}</span>}
          </>
        ),
      }))}
    />
  )
}
