/*
 * While work is unsaved, Inertia visits to other pages are held back for a question, and closing
 * or reloading the tab brings up the browser's own prompt.
 */
import { router } from '@inertiajs/react'
import { useEffect } from 'react'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { ask } from '@/ui/ask'

/** Asks before work that only this page holds is left behind. */
export function useLeaveQuestion(unsaved: boolean) {
  useUnsavedInput(unsaved)
  useEffect(() => {
    if (!unsaved) return
    // The confirmed visit fires 'before' again; this flag lets it through without a second
    // question.
    let mayLeave = false
    const warn = (event: BeforeUnloadEvent) => event.preventDefault()
    const leave = async (url: URL) => {
      mayLeave = await ask({
        title: '¿Salir sin guardar?',
        description: 'Los cambios de esta plantilla se perderán.',
        confirmText: 'Salir sin guardar',
        variant: 'destructive',
      })
      if (mayLeave) router.visit(url)
    }
    const stop = router.on('before', ({ detail: { visit } }) => {
      // Saves, prefetches and visits to the same path don't leave the page.
      const stays = visit.method !== 'get' || visit.prefetch || visit.url.pathname === location.pathname
      if (mayLeave || stays) return
      void leave(visit.url)
      // The answer comes later, so this visit is cancelled now and started afresh on consent.
      return false
    })
    window.addEventListener('beforeunload', warn)
    return () => {
      stop()
      window.removeEventListener('beforeunload', warn)
    }
  }, [unsaved])
}
