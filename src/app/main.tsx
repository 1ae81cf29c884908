/*
 * Starts the client: it takes the first page, prepares screens, routes and the page router, and
 * only then has Inertia create the app. The setup callback draws the React tree into Inertia's
 * element and puts off for half a second what the first drawing can do without.
 */
import '@/ui/theme.css'
import { createInertiaApp } from '@inertiajs/react'
import { createRoot } from 'react-dom/client'
import { Application, resolveAndNote } from '@/app/Application'
import { reloadForLostParts } from '@/app/lostParts'
import { fetchLaterSteps, preparePageRouter } from '@/app/pageRouter'
import { findScreensBy } from '@/app/screens'
import { ignoreStrayFiles } from '@/app/strayFiles'
import { Toasts } from '@/app/Toasts'
import { APP_NAME } from '@/lib/brand'
import { removeBrowserNotice } from '@/lib/browserNotice'
import { firstPage } from '@/lib/firstPage'
import { forgetLostFiles } from '@/lib/lostFiles'
import type { SharedPageProps } from '@/lib/page'
import { forgiveUnknownRoutes } from '@/lib/routes'
import { ErrorBoundary } from '@/shell/errors/ErrorBoundary'
import { holdOpenForms } from '@/shell/forms/holdOpenForms'
import { holdBackBadNumbers } from '@/ui/badNumbers'

const page = firstPage()!

findScreensBy(() => import('@/app/allScreens').then(file => file.allScreens))
forgiveUnknownRoutes()
// Comes before createInertiaApp, because a popstate listener can keep an event only from those
// registered after it.
preparePageRouter(page)
ignoreStrayFiles()
reloadForLostParts()
holdBackBadNumbers()
holdOpenForms()

void createInertiaApp<SharedPageProps>({
  page,
  title: title => (title ? `${title} - ${APP_NAME}` : APP_NAME),
  resolve: resolveAndNote,
  progress: { color: '#4B5563' },
  setup: ({ el, App, props }) => {
    // The page has all that it waits for. While it's drawn, what may soon have to speak to its reader arrives.
    performance.mark('drawing')
    removeBrowserNotice()
    forgetLostFiles()
    void Toasts.fetch()
    setTimeout(() => {
      // Until these steps arrive, requests pass without them. If fetching fails that stays so, and
      // the rejection ends here.
      fetchLaterSteps().catch(() => undefined)
      import('@/app/afterwards').catch(() => undefined)
    }, 500)
    createRoot(el!).render(
      <ErrorBoundary>
        <Application App={App} props={props} />
        <Toasts />
      </ErrorBoundary>,
    )
  },
})
