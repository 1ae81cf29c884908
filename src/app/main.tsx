import '@/ui/theme.css'
import { createInertiaApp, router } from '@inertiajs/react'
import { createRoot } from 'react-dom/client'
import { Toaster } from 'sonner'
import { ErrorBoundary } from '@/app/ErrorBoundary'
import { handleInvalidResponse } from '@/app/invalidResponse'
import { resolveScreen } from '@/app/screens'
import { APP_NAME } from '@/lib/brand'
import type { SharedPageProps } from '@/lib/page'
import { installOfflineRouter } from '@/offline/queue/offlineStorage'

const root = document.getElementById('app')!

installOfflineRouter()
router.on('httpException', handleInvalidResponse)

void createInertiaApp<SharedPageProps>({
  page: JSON.parse(root.dataset.page!),
  title: title => (title ? `${title} - ${APP_NAME}` : APP_NAME),
  resolve: resolveScreen,
  progress: { color: '#4B5563' },
  setup: ({ el, App, props }) =>
    createRoot(el!).render(
      <ErrorBoundary>
        <App {...props} />
        <Toaster position="bottom-right" richColors closeButton />
      </ErrorBoundary>,
    ),
})
