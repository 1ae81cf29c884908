/*
 * Puts conversations aside until a chosen moment and brings them back. Each inbox calls snoozesOf
 * with its own record name, work name and callbacks, and gets wake, state and put. A snooze is a
 * record paired with a piece of timed work, and the two refer to each other by number, so ending
 * one early must cancel the work as well. The awake callback runs when the time comes, not when
 * wake ends a snooze early.
 */
import type { ConversationSnooze } from '@/messaging/model/officialInbox'
import { now } from '../core/clock'
import { due } from '../core/due'
import { collection } from '../core/records'
import { refused } from '../core/refusals'
import { date, max, optional, required, validate } from '../core/validation'

type Snooze = {
  id: number
  conversacion_id: number
  snooze_until: string
  motivo: string | null
  usuario_id: number
  /** The number of the work that ends it. */
  aviso?: number
}

type SnoozeKind = {
  records: string
  work: string
  /** The moment as this inbox's agents read it. */
  shownUntil: (moment: string) => string
  /** Its time has come. */
  awake: (snooze: Snooze) => void
}

/** The conversations that one inbox has put aside until later. */
export function snoozesOf({ records, work, shownUntil, awake }: SnoozeKind) {
  const snoozes = collection<Snooze>(records)
  const snoozeOf = ({ id }: { id: number }) => snoozes.first({ conversacion_id: id })
  // The work carries the snooze's id, not the conversation's, so a late run cannot end a newer
  // snooze. If the record is gone it does nothing.
  const awakening = due<{ pospuesta_id: number }>(work, ({ pospuesta_id }) => {
    const snooze = snoozes.find(pospuesta_id)
    if (!snooze) return
    // Removed before awake runs, so the callback already finds the conversation without a snooze.
    snoozes.remove(snooze.id)
    awake(snooze)
  })
  const shown = ({ id, snooze_until, motivo }: Snooze): ConversationSnooze => ({
    ...{ id, snooze_until, motivo },
    snooze_until_human: shownUntil(snooze_until),
  })

  /** Whether it was asleep. */
  function wake(conversation: { id: number }): boolean {
    const snooze = snoozeOf(conversation)
    if (!snooze) return false
    awakening.cancel(snooze.aviso)
    snoozes.remove(snooze.id)
    return true
  }

  return {
    wake,
    state(conversation: { id: number }) {
      const snooze = snoozeOf(conversation)
      return { success: true, tiene_snooze: snooze !== undefined, snooze: snooze ? shown(snooze) : null }
    },
    /** As the request asks. */
    put(conversation: { id: number }, user: { id: number }) {
      const { snooze_until, motivo } = validate({
        snooze_until: [required, date],
        motivo: [optional, max(255)],
      })
      // The present moment itself is refused too.
      if (Date.parse(snooze_until) <= now()) throw refused('La fecha debe ser posterior a la actual')
      // Ends an earlier snooze, so a conversation has one at most. It comes after the checks: a
      // refused request leaves the old one standing.
      wake(conversation)
      // The moment is stored in UTC: 09:00 at offset -03:00 becomes 12:00 with a Z.
      const snooze = snoozes.create({
        conversacion_id: conversation.id,
        snooze_until: new Date(snooze_until).toISOString(),
        motivo: motivo ?? null,
        usuario_id: user.id,
      })
      // The record has to exist first, since the work needs its id; the work's number is then
      // written back so that wake can cancel it.
      const aviso = awakening.at(snooze.snooze_until, { pospuesta_id: snooze.id })
      return { success: true, snooze: shown(snoozes.update(snooze.id, { aviso })) }
    },
  }
}
