/*
 * Takes a request to its finished response: reads body and session, has the route's guard say who
 * is asking, runs the handler and turns what it returns or throws into HTTP. `answer` builds one
 * visit, which `enter` completes with person and params; `follow` and `failure` get it back
 * through `currentVisit`, so they must run inside `runVisit`. Whatever the page after a redirect
 * needs waits in `session.next`, and so the session is saved only once the response exists.
 */
import { parse } from 'hono/utils/cookie'
import { currentVisit, runVisit, type Visit, wantsJson } from './context'
import { type Fields, nest, readBody } from './fields'
import { isOutdated, pageResponse } from './page'
import { forbidden, InvalidInput, notFound, Refusal } from './refusals'
import { back, json, PageReply, RedirectReply } from './replies'
import { type Route, urlOf } from './routes'
import { newSession, saveSession, sessionCookies, sessionOf, tokenIsValid } from './sessions'
import type { Client } from './shell'

type Found = { route: Route; params: Record<string, string> }
export type FindRoute = (method: string, path: string) => Found | undefined

/** The way of every request that a named route answers. */
export async function answer(
  request: Request,
  ip: string,
  find: FindRoute,
  client: Client,
): Promise<Response> {
  const url = new URL(request.url)
  const input = request.method === 'GET' || request.method === 'HEAD' ? {} : await readBody(request)
  const method = methodOf(request, input)
  const session =
    sessionOf(parse(request.headers.get('Cookie') ?? '')) ??
    newSession(ip, request.headers.get('User-Agent') ?? '')
  const visit: Visit<unknown> = {
    method,
    url,
    headers: request.headers,
    params: {},
    query: nest(url.searchParams),
    input,
    user: null,
    session,
  }
  // The tenant is null because nobody has been identified yet; `enter` opens a second run under
  // the tenant that the guard names.
  const response = await runVisit(visit, null, () => enter(visit, find(method, url.pathname), client))
  saveSession(session)
  for (const cookie of sessionCookies(session)) response.headers.append('Set-Cookie', cookie)
  return response
}

/** Forms can only post: `_method` says what they mean. */
function methodOf(request: Request, input: Fields): string {
  if (request.method === 'HEAD') return 'GET'
  const meant = typeof input._method === 'string' ? input._method.toUpperCase() : ''
  // A POST with `_method=put` counts as PUT, but with `_method=get` it stays a POST: a write can't
  // pass for a read and skip the token check.
  return request.method === 'POST' && ['PUT', 'PATCH', 'DELETE'].includes(meant) ? meant : request.method
}

async function enter(visit: Visit<unknown>, found: Found | undefined, client: Client): Promise<Response> {
  const { session, headers, method, url } = visit
  if (!found) return refusal(visit, notFound())
  const { route, params } = found
  const token = headers.get('X-CSRF-TOKEN') ?? headers.get('X-XSRF-TOKEN') ?? (visit.input._token as string)
  // This comes before the guard, so a write whose token doesn't fit gets 419 even when nobody is
  // signed in.
  if (method !== 'GET' && route.csrf && !tokenIsValid(session, token)) {
    return refusal(visit, new Refusal(419, 'El token de seguridad expiró.'))
  }
  const person = route.guard.who(session)
  // Only undefined turns the visitor away. Null goes on, since `guest` and `open` return it for
  // somebody who isn't signed in.
  if (person === undefined) return turnedAway(visit, route)
  visit.user = person
  visit.params = params
  // Inertia's client answers a 409 with this location by loading the address in full. That repeats
  // the visit, so it has to be settled before the handler runs.
  if (isOutdated(visit, client.assets.version)) {
    const headers = { 'X-Inertia-Location': url.href, 'X-Inertia-Version': client.assets.version }
    return new Response(null, { status: 409, headers })
  }
  return runVisit(visit, route.guard.tenant(person), async () => {
    const show = (reply: PageReply) => pageResponse(reply, route.guard.shared(person), visit, client)
    try {
      const { permissions, guard } = route
      // One of the listed permissions is enough, and an empty list admits whomever the guard let
      // in. Thrown inside the `try`, the refusal reaches `failure`.
      if (permissions.length && !permissions.some(name => guard.may(person, name))) throw forbidden()
      // The outer await matters: without it, a page that fails while `show` builds it would reject
      // past this `catch`.
      return await toResponse(await route.handle(visit), show)
    } catch (error) {
      return failure(error, show)
    }
  })
}

type Show = (reply: PageReply) => Promise<Response>

async function toResponse(reply: unknown, show: Show): Promise<Response> {
  if (reply instanceof Response) return reply
  if (reply instanceof PageReply) return show(reply)
  if (reply instanceof RedirectReply) return follow(reply)
  return reply === undefined ? new Response(null, { status: 204 }) : json(reply)
}

function follow({ url, flash, props }: RedirectReply): Response {
  const visit = currentVisit()
  // A client that wants JSON gets the outcome of its write instead of a redirect. Flash `{ error:
  // 'No' }` gives success false and message 'No', with `error` still among the rest; props come
  // last and win over equal names.
  if (wantsJson(visit) && visit.method !== 'GET') {
    const { success, ...rest } = flash
    return json({ success: !flash.error, message: success ?? flash.error, ...rest, ...props })
  }
  const { next } = visit.session
  if (Object.keys(flash).length) next.flash = { ...next.flash, ...flash }
  if (Object.keys(props).length) next.props = { ...next.props, ...props }
  return moved(url, visit.method)
}

/** After a write the browser must ask for the page with GET, whatever the write's own method was. */
const moved = (url: string, method: string) =>
  new Response(null, { status: method === 'GET' ? 302 : 303, headers: { Location: url } })

function turnedAway(visit: Visit<unknown>, route: Route): Response {
  if (wantsJson(visit)) return json({ message: 'Inicia sesión para continuar.' }, 401)
  if (visit.method === 'GET') visit.session.values.intended = visit.url.pathname + visit.url.search
  return moved(urlOf(route.guard.entrance), visit.method)
}

async function failure(error: unknown, show: Show): Promise<Response> {
  const visit = currentVisit()
  if (error instanceof InvalidInput) return complaint(error, visit)
  if (!(error instanceof Refusal)) {
    console.error(error)
    return refusal(
      visit,
      new Refusal(500, error instanceof Error ? error.message : 'Error interno del servidor.'),
    )
  }
  if (error.status === 403 && visit.method === 'GET' && !wantsJson(visit)) {
    return show(new PageReply('shell/errors/403', { message: error.message }, 403))
  }
  if (error.status === 422 && !wantsJson(visit)) {
    visit.session.next.errors = { error: error.message }
    return follow(back().with({ error: error.message }))
  }
  return refusal(visit, error)
}

function complaint({ message, errors }: InvalidInput, visit: Visit<unknown>): Response {
  if (wantsJson(visit)) {
    const lists = Object.entries(errors).map(([field, text]) => [field, [text]])
    return json({ message, errors: Object.fromEntries(lists) }, 422)
  }
  // Inertia names a bag to keep the forms of one page apart: with `alta`, the errors arrive as `{
  // alta: { … } }`.
  const bag = visit.headers.get('X-Inertia-Error-Bag')
  visit.session.next.errors = bag ? { [bag]: errors } : errors
  return moved(back().url, visit.method)
}

function refusal(visit: Visit<unknown>, { status, message }: Refusal): Response {
  if (wantsJson(visit)) return json({ success: false, message }, status)
  return new Response(
    `<!doctype html><html lang="es"><meta charset="utf-8"><title>${status}</title><p>${message}</p>`,
    {
      status,
      headers: { 'Content-Type': 'text/html; charset=utf-8' },
    },
  )
}
