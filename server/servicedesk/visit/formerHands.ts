import { inDays, nowIso } from '../../core/clock'
import { type Guard, staff } from '../../core/guards'
import { type Collection, collection, type Saved, type Stored } from '../../core/records'
import { personName, type StaffUser } from '../../core/staff'

/**
 * Who was at work on a record when it went to somebody else, or ended without a visit. What that person did until then
 * may still wait on a phone in a basement.
 */
type Hand = {
  id: number
  registro: string
  tecnico_id: number
  hasta: string
  /** The visit that was under way has come in. */
  visitado?: boolean
}
const hands = collection<Hand>('visitas_manos_anteriores')

/** Phones that were away for longer have to ask. */
export const MOST_DAYS = 14
const isRecent = (moment: string) => moment > inDays(-MOST_DAYS)

export const placeOf = (records: string, { id }: { id: number | string }) => `${records} ${id}`

type Watching<T> = {
  /** The technician whose visit may be under way. */
  atWork: (record: T) => number | null | undefined
  /** The technician ended it: nobody took it away. */
  isVisited: (record: T, before: T) => boolean
}

type Work = { of: (user: Stored) => Saved<Stored>[]; isUnderWay: (record: never) => boolean; records: string }
const work: Work[] = []
/** Names the field by which a kind of record has its technician, and says when somebody is out there for it. */
export const sendsTechnicians = <T extends Stored>(
  records: Collection<T>,
  field: keyof T,
  isUnderWay: (record: Saved<T>) => boolean,
) =>
  void work.push({
    of: ({ id }) => records.where(record => record[field] === id),
    isUnderWay,
    records: records.name,
  })

/** The visits at which somebody is right now. */
export const visitsUnderWay = (user: Stored): string[] =>
  work.flatMap(({ of, isUnderWay, records }) =>
    of(user)
      .filter(record => isUnderWay(record as never))
      .map(record => placeOf(records, record)),
  )

/** Whether the end of a visit can still come from this person. */
export const hasVisitToEnd = (user: Stored): boolean =>
  visitsUnderWay(user).length > 0 || hands.where({ tecnico_id: user.id }).some(({ visitado }) => !visitado)

/** Notes the technicians of such records from whom they are taken. */
export function watchHands<T extends Stored>(
  records: Collection<T>,
  { atWork, isVisited }: Watching<Saved<T>>,
): void {
  records.whenSaved(({ collection, action, record, before }) => {
    const technician = before && atWork(before)
    if (!technician || action === 'removed' || atWork(record) === technician || isVisited(record, before))
      return
    hands.create({ registro: placeOf(collection, record), tecnico_id: technician, hasta: nowIso() })
  })
}

/**
 * Whether somebody was still at work on the record at this moment, although somebody else decides on it by now. Only
 * the hand that was next to end had this visit under way: another one later takes no visit that has come in already.
 */
export function formerHand(records: string, record: Stored, user: Stored, at: string): Hand | undefined {
  const registro = placeOf(records, record)
  const hand = hands.first(one => one.registro === registro && one.tecnico_id === user.id && at < one.hasta)
  return hand && !hand.visitado && isRecent(hand.hasta) ? hand : undefined
}

/**
 * Technicians end their visits though the office has given them another role meanwhile: a page that is open there stays
 * open, until all that a phone may still hold has come in. Each route asks whose its record is or was.
 */
export const visitor: Guard<StaffUser> = {
  ...staff,
  may: (user, permission) =>
    staff.may(user, permission) ||
    work.some(({ of }) => of(user).some(({ updated_at }) => isRecent(updated_at))) ||
    hands.where({ tecnico_id: user.id }).some(({ hasta }) => isRecent(hasta)),
}

/** Who had it may look at it, however long ago that was. */
export const hadOnce = (records: string, record: Stored, user: Stored): boolean =>
  hands.first({ registro: placeOf(records, record), tecnico_id: user.id }) !== undefined

/** For the refusal of a step that comes too late. Whoever had the record reads who has it now. */
export function otherTechnician(
  records: string,
  record: Stored,
  user: Stored,
  technician: number | null | undefined,
): string {
  const name = hadOnce(records, record, user) && personName(technician)
  return name ? `otro técnico: ${name}` : 'otro técnico'
}

/** Each had one visit under way. */
export const letGo = ({ id }: Hand) => void hands.update(id, { visitado: true })
