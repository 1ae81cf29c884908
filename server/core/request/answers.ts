import { currentVisit, type Visit, wantsJson } from '../context'
import { rememberAddress } from '../intended'
import { refusalPage } from '../pages/shell'
import { type FieldErrors, InvalidInput, notFound, Refusal } from '../refusals'
import { back, Detour, json, PageReply, RedirectReply } from '../replies'
import { urlOf } from '../routes'
import type { PageNotes } from '../sessions'
import { noteFailure } from './answered'
import { behavesForeign } from './manners'

type Show = (reply: PageReply) => Promise<Response>

/** What a handler returned, as the caller can read it. */
export async function replyResponse(reply: unknown, show: Show): Promise<Response> {
  if (reply instanceof Response) return reply
  if (reply instanceof PageReply) return show(reply)
  if (reply instanceof RedirectReply) return redirectResponse(reply)
  return reply === undefined ? new Response(null, { status: 204 }) : json(reply)
}

/** A side call can't follow a redirect to a page: it gets what the page would have been told. */
function redirectResponse({ url, flash, props }: RedirectReply): Response {
  const visit = currentVisit()
  if (visit.method !== 'GET' && wantsJson(visit)) {
    const { success, error, ...rest } = flash
    return json({ success: !error, message: success ?? error, ...rest, ...props })
  }
  return moved(url, { flash, props })
}

/** What the handler threw, as the caller can read it. */
export async function failureResponse(error: unknown, show: Show): Promise<Response> {
  const visit = currentVisit()
  if (error instanceof InvalidInput) return complaint(error)
  if (error instanceof Detour) return redirectResponse(error.to)
  if (!(error instanceof Refusal)) {
    console.error(error)
    noteFailure(visit, error)
    return plainRefusal(500, error instanceof Error ? error.message : 'Error interno del servidor.')
  }
  const { status, message } = error
  if (wantsJson(visit)) return plainRefusal(status, message, error.data)
  if (status === 403 && visit.method === 'GET')
    return show(new PageReply('shell/errors/403', { message }, 403))
  // Within the client a message is enough: the page that led here is still there.
  if (status === 404 && isFirstPage(visit) && visit.user)
    return show(new PageReply('shell/errors/404', { message }, 404))
  // The error at the form tells the client that the write failed; the toast tells the user.
  if (status === 422) return moved(back().url, { errors: { error: message }, flash: { error: message } })
  return plainRefusal(status, message)
}

const EXPIRED = 'El token de seguridad expiró.'

export const withoutToken = (show: Show): Promise<Response> | Response =>
  behavesForeign()
    ? moved(back().url, { flash: { error: EXPIRED } })
    : failureResponse(new Refusal(419, EXPIRED), show)

/** The document itself, not a picture in it or a page that follows. */
export const isFirstPage = ({ method, headers }: Visit<unknown>) =>
  method === 'GET' && !headers.has('X-Inertia') && /text\/html/.test(headers.get('Accept') ?? '')

export const notFoundResponse = () => plainRefusal(404, notFound().message)

export function turnedAway(entrance: string): Response {
  const { method, url, session } = currentVisit()
  if (wantsJson(currentVisit())) return plainRefusal(401, 'Inicia sesión para continuar.')
  rememberAddress(session, entrance, method === 'GET' ? url.pathname + url.search : back().url)
  return moved(urlOf(entrance), {})
}

function complaint({ message, errors }: InvalidInput): Response {
  const visit = currentVisit()
  if (wantsJson(visit)) {
    const lists = Object.entries(errors).map(([field, text]) => [field, [text]])
    return json({ message, errors: Object.fromEntries(lists) }, 422)
  }
  return moved(back().url, { errors: inBag(errors, visit.headers.get('X-Inertia-Error-Bag')) })
}

/** A page with several forms names each form's errors. */
const inBag = (errors: FieldErrors, bag: string | null) => (bag ? { [bag]: errors } : errors)

/** Sends the browser on, with 303 after a write so that it asks for the page with GET. */
function moved(url: string, notes: PageNotes): Response {
  const { method, session } = currentVisit()
  const isWrite = method !== 'GET'
  session.next = isWrite ? notes : { ...session.next, ...filled(notes) }
  return new Response(null, { status: isWrite ? 303 : 302, headers: { Location: url } })
}

const filled = (notes: PageNotes): PageNotes =>
  Object.fromEntries(Object.entries(notes).filter(([, values]) => Object.keys(values).length))

/** The client's page router shows nobody what a write gets, so it needs the words alone. */
function plainRefusal(status: number, message: string, data: object = {}): Response {
  const visit = currentVisit()
  const isRoutersWrite = visit.method !== 'GET' && visit.headers.has('X-Inertia')
  if (isRoutersWrite || wantsJson(visit)) return json({ success: false, message, ...data }, status)
  return new Response(refusalPage(status, message), {
    status,
    headers: { 'Content-Type': 'text/html; charset=utf-8' },
  })
}
