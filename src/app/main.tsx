import '@/ui/theme.css'
import { createInertiaApp, router } from '@inertiajs/react'
import { createRoot } from 'react-dom/client'
import { Application, resolveAndNote } from '@/app/Application'
import { leadBackAfterSignIn } from '@/app/backAfterSignIn'
import { noticeEndedSessions } from '@/app/endedSessions'
import { noticeGoneRecords } from '@/app/goneRecords'
import { handleInvalidResponse } from '@/app/invalidResponse'
import { lightenHistory } from '@/app/lightHistory'
import { reportLostAnswers } from '@/app/lostAnswers'
import { renewTokenWithSession } from '@/app/renewTokenWithSession'
import { tellOfWritesSentBeside } from '@/app/sentBeside'
import { noteShownEntry } from '@/app/shownEntry'
import { ignoreStrayFiles } from '@/app/strayFiles'
import { APP_NAME } from '@/lib/brand'
import { firstPage } from '@/lib/firstPage'
import type { SharedPageProps } from '@/lib/page'
import { watchHistory } from '@/lib/wayBack'
import { giveWritesKeys } from '@/offline/connection/writeKeys'
import { installOfflineRouter } from '@/offline/queue/offlineStorage'
import { openCopies } from '@/offline/worker/openCopies'
import { ErrorBoundary } from '@/shell/errors/ErrorBoundary'
import { holdOpenForms } from '@/shell/forms/holdOpenForms'
import { showErrors } from '@/shell/forms/showErrors'
import { noticeFailedReloads } from '@/shell/lateProps'
import { tellWritesOfLists } from '@/shell/lists/listAsLeft'
import { onDemand } from '@/ui/onDemand'

const Toasts = onDemand(() => import('@/app/ToastStack').then(file => file.ToastStack))

const page = firstPage()!

lightenHistory()
installOfflineRouter()
noticeEndedSessions()
giveWritesKeys()
openCopies()
tellOfWritesSentBeside()
router.on('httpException', handleInvalidResponse)
noteShownEntry()
reportLostAnswers()
noticeGoneRecords()
noticeFailedReloads()
router.on('error', ({ detail }) => showErrors(detail.errors))
ignoreStrayFiles()
holdOpenForms()
watchHistory()
tellWritesOfLists()
renewTokenWithSession(page)
leadBackAfterSignIn(page)

void createInertiaApp<SharedPageProps>({
  page,
  title: title => (title ? `${title} - ${APP_NAME}` : APP_NAME),
  resolve: resolveAndNote,
  progress: { color: '#4B5563' },
  setup: ({ el, App, props }) => {
    // The page has all that it waits for. While it's drawn, what may soon have to speak to its reader arrives.
    performance.mark('drawing')
    void Toasts.fetch()
    setTimeout(() => import('@/app/afterwards').catch(() => undefined), 500)
    createRoot(el!).render(
      <ErrorBoundary>
        <Application App={App} props={props} />
        <Toasts />
      </ErrorBoundary>,
    )
  },
})
