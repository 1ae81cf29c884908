import { inDays, nowIso } from '../../core/clock'
import { currentVisit, inTheNameOf, type Visit, wantsJson } from '../../core/context'
import type { Guard } from '../../core/guards'
import { collection } from '../../core/records'
import { InvalidInput, Refusal } from '../../core/refusals'
import { Detour, page, redirect } from '../../core/replies'
import { get, type Route } from '../../core/routes'
import type { Session } from '../../core/sessions'
import { type StaffUser, users } from '../../core/staff'
import { hasVisitToEnd, MOST_DAYS, placeOf, visitor, visitsUnderWay } from './formerHands'

/** An account that was closed, and the visits at which its technician was then. */
const closings = collection<{ id: number; at: string; visitas: string[] }>('visitas_de_cuentas_cerradas')

users.whenSaved(({ record, before }) => {
  if (before?.estado_usuario !== 'Activo' || record.estado_usuario === 'Activo') return
  const visitas = inTheNameOf(record.id_empresa_pertenece, () => visitsUnderWay(record))
  closings.replace({ id: record.id, at: nowIso(), visitas })
})

function closingOf({ user: id }: Session) {
  const user = users.everywhere.find(id)
  const closing = closings.everywhere.find(id)
  const isRecent = closing && closing.at > inDays(-MOST_DAYS)
  return user && isRecent && user.estado_usuario !== 'Activo' ? { user, ...closing } : undefined
}

/** Who sends what a phone had kept of a visit that was under way when their account was closed. */
function whoHadLeft(session: Session, records: string | undefined): StaffUser | undefined {
  const closing = closingOf(session)
  if (!closing) return undefined
  const { headers, params } = currentVisit()
  const madeAt = headers.get('X-Queued-At')
  if (!madeAt || madeAt >= closing.at) return undefined
  const [id = ''] = Object.values(params)
  const { user, visitas } = closing
  const isTheirs = records
    ? visitas.includes(placeOf(records, { id }))
    : visitas.length > 0 && inTheNameOf(user.id_empresa_pertenece, () => hasVisitToEnd(user))
  return isTheirs ? user : undefined
}

/**
 * For a route by which a visit ends: it still hears a technician whose account was closed while the visit was under way.
 * That person reads what became of it, and no page of the company. `records`: the kind that the address names; without
 * it, the route takes what belongs to any such visit.
 */
export function outlivesAccount(route: Route, records?: string): Route {
  const who = (session: Session) => visitor.who(session) ?? whoHadLeft(session, records)
  return {
    ...route,
    guard: { ...visitor, who } as Guard<unknown>,
    handle: visit => (visitor.who(visit.session) ? route.handle(visit) : answered(route, visit)),
  }
}

async function answered(route: Route, visit: Visit<unknown>) {
  if (wantsJson(visit)) return route.handle(visit)
  try {
    await route.handle(visit)
  } catch (error) {
    if (!(error instanceof Refusal || error instanceof InvalidInput)) throw error
    throw new Detour(redirect(ANSWER).with({ error: error.message }))
  }
  return redirect(ANSWER)
}

const ANSWER = 'qpl.mi-panel.visita-recibida'

/** Knows whom it answers, so that their phone takes the visit for sent, and shows nothing else. */
const formerColleague: Guard<StaffUser> = {
  ...visitor,
  who: session => closingOf(session)?.user,
  instead: () => undefined,
  shared: ({ id, id_empresa_pertenece, nombre, apellido }) => ({
    auth: { user: { id, id_empresa_pertenece, nombre, apellido, roles: [], permissions: [] } },
  }),
}

export default get(ANSWER, { guard: formerColleague }, () => page('accounts/guest/AccountClosed'))
