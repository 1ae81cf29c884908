import { HttpCancelledError, type HttpRequestConfig, type PendingVisit } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import type { RequestStep } from '@/lib/requestSteps'
import { currentPage } from '@/offline/queue/currentUser'

/**
 * A page that is being brought up to date may get its answer after its person chose another filter or saved something.
 * That answer would put back the old rows, and the old address with them: it waits for what he asked himself, and the
 * page as it is then is asked for anew.
 */
export function renewOvertakenAnswers(): RequestStep {
  /** What its person asked and has no answer to yet, by the visit. */
  const asked = new Map<string, PendingVisit>()
  /** The page that answered him last. */
  let answer = currentPage()
  router.on('start', ({ detail: { visit } }) => {
    if (!visit.async) asked.set(visit.id, visit)
  })
  router.on('success', ({ detail: { visitId } }) => {
    if (visitId && asked.has(visitId)) answer = currentPage()
  })
  router.on('finish', ({ detail: { visit } }) => void asked.delete(visit.id))
  const questions = () => [...asked.values()].filter(({ method }) => method === 'get')

  const renewed: RequestStep = async (config, next) => {
    const shown = currentPage()
    const { url } = shown
    const isReload =
      isRead(config) &&
      config.url === addressOf(url) &&
      !questions().some(({ url }) => addressOf(url.href) === config.url)
    if (!isReload) return next(config)
    const before = answer
    const response = await next(config)
    while (questions().length > 0) await nextEnd()
    if (config.signal?.aborted) throw new HttpCancelledError('The reload was called off', config.url)
    const present = currentPage().url
    // A page asks for its late props a moment before its own visit counts as answered.
    const isOvertaken = (answer !== before && answer !== shown) || present !== url
    // Of a page that was left, the router drops the answer.
    return isOvertaken && pathOf(present) === pathOf(url)
      ? renewed({ ...config, url: addressOf(present) }, next)
      : response
  }
  return renewed
}

const isRead = ({ method, headers = {} }: HttpRequestConfig) => method === 'get' && !('Purpose' in headers)

const addressOf = (url: string) => new URL(url, location.href).href.replace(/#.*/, '')
const pathOf = (url: string) => new URL(url, location.href).pathname

const nextEnd = () =>
  new Promise<void>(resolve => {
    const stop = router.on('finish', () => {
      stop()
      resolve()
    })
  })
