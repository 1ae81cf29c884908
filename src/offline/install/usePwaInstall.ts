/*
 * Joins the state of the service worker with the browser's offer to install. On mount the hook
 * starts the worker, adds the manifest links and listens on the window: `beforeinstallprompt`
 * stores an offer, `appinstalled` clears it. `promptInstall` uses the stored offer, or shows how
 * to install by hand when there is none.
 */
import { useEffect, useState } from 'react'
import { phoneShell } from '@/lib/device/shell'
import { manualHint } from '@/offline/install/manualHint'
import { startServiceWorker, updateServiceWorker, useWorkerState } from '@/offline/install/serviceWorker'
import { toast } from '@/ui/toast'

/** The browser's offer to install, which only some browsers make. */
type InstallPrompt = Event & {
  prompt: () => Promise<unknown>
  userChoice: Promise<{ outcome: 'accepted' | 'dismissed' }>
}

/** Makes the client an application of its own that works without a connection. For the staff frame, once. */
export function usePwaInstall() {
  const { needRefresh, offlineReady } = useWorkerState()
  const [installPrompt, setInstallPrompt] = useState<InstallPrompt | null>(null)
  const [isInstalled, setInstalled] = useState(runsInstalled)

  useEffect(() => {
    void startServiceWorker()
    linkManifest()
    const keepOffer = (event: Event) => {
      // Holds back the browser's own prompt, so that the offer can wait for a click.
      event.preventDefault()
      setInstallPrompt(event as InstallPrompt)
    }
    const installed = () => {
      setInstalled(true)
      setInstallPrompt(null)
      toast.success('¡App instalada correctamente!')
    }
    window.addEventListener('beforeinstallprompt', keepOffer)
    window.addEventListener('appinstalled', installed)
    return () => {
      window.removeEventListener('beforeinstallprompt', keepOffer)
      window.removeEventListener('appinstalled', installed)
    }
  }, [])

  const promptInstall = async () => {
    if (!installPrompt) {
      toast.info(manualHint(navigator.userAgent), { duration: 6000 })
      return
    }
    try {
      await installPrompt.prompt()
      const { outcome } = await installPrompt.userChoice
      if (outcome === 'accepted') toast.success('¡Instalando app...', { duration: 2000 })
      else toast.info('Instalación cancelada')
      // The browser accepts one `prompt()` for each event, whatever the answer; a further click
      // gets the hint until a new offer comes.
      setInstallPrompt(null)
    } catch {
      toast.error('Error al instalar la aplicación')
    }
  }

  // `canInstall` needs a stored offer and `canShowInstall` does not: a browser that makes none can
  // still show a button, which then leads to the hint.
  return {
    needRefresh,
    offlineReady,
    updateServiceWorker,
    installPrompt,
    promptInstall,
    isInstalled,
    canInstall: !isInstalled && installPrompt !== null,
    canShowInstall: !isInstalled && 'serviceWorker' in navigator,
  }
}

/**
 * One sign is enough. `navigator.standalone` is what Safari on iOS sets for pages opened from the
 * home screen.
 */
const runsInstalled = () =>
  phoneShell() !== null ||
  window.matchMedia('(display-mode: standalone)').matches ||
  (navigator as { standalone?: boolean }).standalone === true

const LINKS = { manifest: '/manifest.webmanifest', 'apple-touch-icon': '/images/icons/icon-192x192.png' }

/** Browsers look at the manifest whenever it appears, so no page has to wait for it. */
function linkManifest(): void {
  for (const [rel, href] of Object.entries(LINKS)) {
    // A link that the page already has stays as it is, so mounting again adds no second one.
    if (document.querySelector(`link[rel="${rel}"]`)) continue
    document.head.append(Object.assign(document.createElement('link'), { rel, href }))
  }
}
