/*
 * Takes a request from its raw form to a finished response. Body and headers become a visit, the
 * address picks a route, and `enter` puts the visit through the checks of the route's guard before
 * the handler runs. What the handler or a check inside the tenant's visit throws is turned into a
 * response there, so refusals come back the same way as answers. The session travels with the
 * visit and is saved once the answer stands.
 */
import { parse } from 'hono/utils/cookie'
import { runVisit, type Visit, wantsJson } from '../context'
import { type Fields, nest, readBody } from '../fields'
import { personKey, staff } from '../guards'
import { onlyOnce } from '../headers/idempotency'
import { checkWriter } from '../headers/writer'
import { isOutdated, outdatedResponse, pageResponse } from '../pages/page'
import type { Client } from '../pages/shell'
import { forbidden, notFound } from '../refusals'
import type { PageReply } from '../replies'
import { get, type Route } from '../routes'
import { saveSession, sessionCookies, sessionFor, tokenIsValid } from '../sessions'
import { onceStored } from '../transaction'
import { tellAnswered } from './answered'
import {
  failureResponse,
  isFirstPage,
  notFoundResponse,
  replyResponse,
  turnedAway,
  withoutToken,
} from './answers'
import { noteEffect } from './effects'
import type { FindRoute } from './findRoute'
import { understood } from './manners'

/** Answers a request through its named route, in the name of whoever the session says. */
export async function handle(
  request: Request,
  ip: string,
  find: FindRoute,
  client: Client,
): Promise<Response> {
  // A page that is closed in the middle of an upload sends half a body.
  const input = await readBody(request).catch(() => undefined)
  if (!input) return new Response(null, { status: 400 })
  const visit = visitOf(request, ip, input)
  // A broken escape in a parameter, such as `%zz`, throws a URIError here, which the listener
  // answers with 400.
  const found = find(visit.method, visit.url.pathname)
  const started = performance.now()
  // Runs without a tenant, as nobody has been recognised yet; `enter` opens a second visit inside
  // this one for the tenant of the person.
  const response = await runVisit(visit, null, async () => {
    if (!found)
      return isFirstPage(visit) && isStaff(visit) ? enter(nowhere, visit, client) : notFoundResponse()
    visit.params = found.params
    return enter(found.route, visit, client)
  })
  tellAnswered(visit, found?.route.name, response.status, performance.now() - started)
  // Has to wait for the answer, so that what the handler changed in the session is stored too.
  saveSession(visit.session)
  for (const cookie of sessionCookies(visit.session)) response.headers.append('Set-Cookie', cookie)
  return response
}

const isStaff = ({ session }: Visit<unknown>) => staff.who(session) !== undefined

/** An address that no route has: whoever is signed in reads so with the menu at hand. */
const nowhere = get('nowhere', { path: '/' }, () => {
  // Thrown, not returned, so that the catch in `enter` draws it with what the guard shares with
  // this person.
  throw notFound()
})

function visitOf(request: Request, ip: string, input: Fields): Visit<unknown> {
  const headers = understood(request.headers)
  const url = new URL(request.url)
  return {
    method: methodOf(request, input),
    url,
    headers,
    params: {},
    query: nest(url.searchParams),
    input,
    user: null,
    session: sessionFor(parse(headers.get('Cookie') ?? ''), ip, headers.get('User-Agent') ?? ''),
  }
}

/** Forms can only post: `_method` says what they mean. */
function methodOf(request: Request, input: Fields): string {
  if (request.method === 'HEAD') return 'GET'
  const meant = typeof input._method === 'string' ? input._method.toUpperCase() : ''
  // A POST with `_method=put` counts as PUT. One with `_method=get` stays a POST and still needs
  // its token.
  return request.method === 'POST' && ['PUT', 'PATCH', 'DELETE'].includes(meant) ? meant : request.method
}

async function enter(route: Route, visit: Visit<unknown>, client: Client): Promise<Response> {
  const { guard } = route
  const person = guard.who(visit.session)
  const show = (reply: PageReply) =>
    pageResponse(reply, guard.shared(person), visit, client, client.routes.scriptFor(guard, person))
  // First: a token that ended with its session would be renewed, and the next try be turned away all the same.
  if (person === undefined) return turnedAway(guard.entrance)
  if (route.csrf && !hasToken(visit)) return withoutToken(show)
  // Stands before the handler, so that an outdated page hears of it before anything has changed.
  if (isOutdated(visit, client.assets.version)) return outdatedResponse(visit, client.assets.version)
  visit.user = person
  return runVisit(visit, guard.tenant(person), async () => {
    try {
      checkWriter(visit, guard, person as { id: number } | null)
      const instead = guard.instead?.(person)
      // Only a page can be shown the other reply; data requests and writes fall through to the
      // refusal below.
      if (instead && isPageVisit(visit)) return replyResponse(instead, show)
      if (instead || !mayEnter(route, person)) throw forbidden()
      // Where the guard gives null for the person, the session stands in to tell one caller's
      // repeats from another's.
      const who = personKey(guard, (person as { id: number } | null) ?? visit.session)
      return await onlyOnce(visit, who, async () => {
        const response = await replyResponse(await route.handle(visit), show)
        // An answer of 400 or more did nothing worth noting. The others are noted through
        // `onceStored`, not at once.
        if (response.status < 400) onceStored(() => noteEffect(visit))
        return response
      })
    } catch (error) {
      return failureResponse(error, show)
    }
  })
}

function hasToken({ method, headers, input, session }: Visit<unknown>): boolean {
  if (method === 'GET') return true
  const token = headers.get('X-CSRF-TOKEN') ?? headers.get('X-XSRF-TOKEN') ?? String(input._token)
  return tokenIsValid(session, token)
}

const isPageVisit = (visit: Visit<unknown>) => visit.method === 'GET' && !wantsJson(visit)

/**
 * A route without permissions admits whoever its guard let in; where there are several, one is
 * enough.
 */
const mayEnter = ({ permissions, guard }: Route, person: unknown) =>
  !permissions.length || permissions.some(name => guard.may(person, name))
