import { AsyncLocalStorage } from 'node:async_hooks'
import type { Fields } from './fields'
import type { Session } from './sessions'
import type { StaffUser } from './staff'

/** A request on its way through a route. */
export type Visit<Person = StaffUser> = {
  method: string
  url: URL
  headers: Headers
  /** The named parts of the path. */
  params: Record<string, string>
  query: Fields
  /** The body's fields as they were sent, files among them; `validate` gives clean values. */
  input: Fields
  /** Who asks, as the route's guard knows them. */
  user: Person
  session: Session
  /** The page of the record that this request has made, where it leads elsewhere. */
  made?: string
}

type Context = { tenant: number | null; visit?: Visit<unknown> }

const storage = new AsyncLocalStorage<Context>()

export function runVisit<Result>(visit: Visit<unknown>, tenant: number | null, work: () => Result): Result {
  return storage.run({ tenant, visit }, work)
}

/** Runs `work` in the name of a company, outside of any request: demo data, timers. */
export const asTenant = <Result>(tenant: number, work: () => Result): Result => inTheNameOf(tenant, work)

/** The same for people who may belong to none. */
export function inTheNameOf<Result>(tenant: number | null, work: () => Result): Result {
  return storage.run({ ...storage.getStore(), tenant }, work)
}

/** `work` for a later moment, in the present company's name. */
export function inPresentName(work: () => void): () => void {
  const tenant = storage.getStore()?.tenant ?? null
  return () => inTheNameOf(tenant, work)
}

export function currentTenant(): number {
  const tenant = storage.getStore()?.tenant
  if (tenant === undefined || tenant === null)
    throw new Error('Whose records? Nobody is signed in here: use .of(company) or .everywhere.')
  return tenant
}

/** Nothing while demo data are made or a timer works. */
export const runningVisit = (): Visit<unknown> | undefined => storage.getStore()?.visit

export function currentVisit(): Visit<unknown> {
  const visit = runningVisit()
  if (!visit) throw new Error('No request is being answered here.')
  return visit
}

/** A side call that wants data, not a visit of the page router. */
export const wantsJson = ({ headers }: { headers: Headers }) =>
  !headers.has('X-Inertia') &&
  (headers.get('Accept')?.includes('json') === true || headers.get('X-Requested-With') === 'XMLHttpRequest')
