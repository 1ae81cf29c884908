/*
 * Sends a write through Inertia's HTTP client instead of its router, so the screen stays as it is,
 * and turns the raw answer into a verdict. What the router would do with an answer is therefore
 * done by hand here: following a redirect, parsing the body, telling a page from an error. A
 * recorded write is first accepted, which takes it out of the queue, and only then announced.
 */
import { type HttpResponse, HttpResponseError, type Page, type RequestPayload } from '@inertiajs/core'
import { http } from '@inertiajs/react'
import { serverMessage } from '@/lib/http'
import { currentPage } from '@/offline/queue/currentUser'
import { judgePage, judgeStatus, unanswered, type Verdict } from '@/offline/queue/judge'
import type { QueuedRequest } from '@/offline/queue/queuedRequest'
import { headersOf } from '@/offline/queue/sendQueued'
import { tellSentBeside } from '@/offline/queue/sentBeside'
import { renewCopies } from '@/offline/worker/fetchCopy'

/** Sends a waiting request without touching the page on screen: its person has gone on to something else. */
export async function sendBeside(
  request: QueuedRequest,
  data: RequestPayload,
  accept: (page?: Page) => Promise<void>,
): Promise<Verdict> {
  const outcome = await sent(request, data)
  if (outcome.kind === 'recorded') {
    await accept(outcome.page)
    renewCopies(request)
  }
  // An unanswered request stays queued and may go again, so there is no result to tell yet.
  if (outcome.kind !== 'unanswered') tellSentBeside({ request, outcome })
  return outcome
}

async function sent(request: QueuedRequest, data: RequestPayload): Promise<Verdict> {
  const { url, method } = request
  const ask = (config: { method: string; url: string; data?: RequestPayload }) =>
    answerTo({ ...config, headers: { ...headersOf(request), ...ofPages() } })
  let response = await ask({ method: method.toLowerCase(), url, data })
  const next = response?.headers['x-inertia-redirect']
  if (response?.status === 409 && next) response = await ask({ method: 'get', url: new URL(next, url).href })

  if (!response) return unanswered()
  const { status, headers } = response
  // A newer client is loaded when its person is ready for it.
  if (status === 409 && headers['x-inertia-location']) return { kind: 'recorded' }
  const answer = decoded(response.data)
  // Even a 200 without the Inertia header is judged by status, since its body is no page to read.
  if (status >= 400 || !headers['x-inertia']) return judgeStatus(status, serverMessage(answer))
  return judgePage(answer as Page, request, true)
}

type Config = Parameters<ReturnType<typeof http.getClient>['request']>[0]

/** Nothing where none came. */
const answerTo = (config: object): Promise<HttpResponse | undefined> =>
  http
    .getClient()
    .request(config as Config)
    .catch(error => (error instanceof HttpResponseError ? error.response : undefined))

/** As the router asks for a page. */
const ofPages = () => ({
  Accept: 'text/html, application/xhtml+xml',
  'X-Requested-With': 'XMLHttpRequest',
  'X-Inertia': 'true',
  'X-Inertia-Version': currentPage().version ?? '',
})

function decoded(data: unknown): unknown {
  if (typeof data !== 'string') return data
  try {
    return JSON.parse(data)
  } catch {
    // An HTML error page, for instance, ends here, and its status alone must then speak.
    return undefined
  }
}
