import type { Page, VisitOptions } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { leadBackAfterSignIn } from '@/app/backAfterSignIn'
import { withTrueSuccess } from '@/app/endedSessions'
import { noticeGoneRecords } from '@/app/goneRecords'
import { handleInvalidResponse } from '@/app/invalidResponse'
import { keepLargePagesLater } from '@/app/largePages'
import { reportLostAnswers } from '@/app/lostAnswers'
import { askForOthersPages } from '@/app/othersPages'
import { renewTokenWithSession } from '@/app/renewTokenWithSession'
import { noteShownEntry } from '@/app/shownEntry'
import { type RequestStep, sendThrough } from '@/lib/requestSteps'
import { watchHistory } from '@/lib/wayBack'
import { withKey } from '@/offline/connection/writeKeys'
import { inWritersName } from '@/offline/queue/nameWriters'
import { installOfflineRouter } from '@/offline/queue/offlineStorage'
import { toKnownRoutes } from '@/offline/queue/unknownRoutes'
import { orKeptPage } from '@/offline/worker/openCopies'
import { showErrors } from '@/shell/forms/showErrors'
import { noticeFailedReloads, withQuietFailure } from '@/shell/lateProps'
import { tellWritesOfLists } from '@/shell/lists/listAsLeft'

/**
 * All that stands around the page router, in one place. What is replaced comes first, in the order in which a press passes
 * it; then those who only listen, whose order doesn't matter. Called once, before the router begins.
 */
export function preparePageRouter(firstPage: Page): void {
  // The way back: no page of somebody else comes out of the browser's history, …
  askForOthersPages()
  // … and what lies on top of a page closes before the page is left.
  watchHistory()
  keepLargePagesLater()

  // A visit: without a connection a write waits on the device, and its caller goes on.
  installOfflineRouter()
  changeVisits(options =>
    // A page that is brought up to date fails in silence; a sign-in page is no success of a write.
    withTrueSuccess(withQuietFailure(options)),
  )

  // Its request:
  sendThrough(
    // what comes back late doesn't undo what its person chose since,
    notOvertaken,
    // a write whose route nobody knows isn't sent anywhere,
    toKnownRoutes,
    // without an answer a page opens as the device has kept it,
    orKeptPage,
    // a repeated write is known by its key,
    withKey,
    // and no write is filed under the name of whoever signed in beside this tab.
    inWritersName,
  )

  // Answers, as their person hears of them.
  router.on('httpException', handleInvalidResponse)
  router.on('error', ({ detail }) => showErrors(detail.errors))
  reportLostAnswers()
  noteShownEntry()
  noticeGoneRecords()
  noticeFailedReloads()

  // Lists and sessions, from page to page.
  tellWritesOfLists()
  renewTokenWithSession(firstPage)
  leadBackAfterSignIn(firstPage)
}

function changeVisits(change: (options: VisitOptions) => VisitOptions): void {
  const visit = router.visit.bind(router)
  Object.assign(router, {
    visit: (address: string | URL, options: VisitOptions = {}) => visit(address, change(options)),
  })
}

let renewed: RequestStep | undefined

/** Nothing can be overtaken on the first page before it stands: that step comes after it. */
const notOvertaken: RequestStep = (config, next) => (renewed ? renewed(config, next) : next(config))

export async function fetchLaterSteps(): Promise<void> {
  const { renewOvertakenAnswers } = await import('@/app/overtakenAnswers')
  renewed = renewOvertakenAnswers()
}
