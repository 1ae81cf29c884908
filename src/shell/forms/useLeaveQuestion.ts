import { router } from '@inertiajs/react'
import { useEffect } from 'react'
import { holdHistory, layInFront } from '@/lib/wayBack'
import { useUnsavedInput } from '@/offline/queue/unsavedInput'
import { ask } from '@/ui/ask'

/**
 * Asks before work that only this page holds is left behind, by a link, the browser's own buttons or a closed window:
 * `useLeaveQuestion(waiting > 0, '3 códigos sin enviar se perderán.')`. What is kept on the device needs no question.
 *
 * Dialogs cover every link: what leads on from there does so after their form was sent, and isn't asked about. Only the
 * way back is, which people take for the way out of the dialog; what was typed there outlives a closed window.
 */
export function useLeaveQuestion(unsaved: boolean, loss: string, { isDialog = false } = {}): void {
  useUnsavedInput(unsaved)
  useEffect(() => {
    if (!unsaved) return
    const { pathname } = location
    const place = placeInHistory()
    let mayLeave = false
    let isComingBack = false
    const question = () => askToLeave(loss)
    const leaveBy = async (way: () => void) => {
      mayLeave = await question()
      if (mayLeave) way()
    }

    const stop = router.on('before', ({ detail: { visit } }) => {
      const stays = visit.method !== 'get' || visit.prefetch || visit.url.pathname === pathname
      if (isDialog || mayLeave || stays) return
      void leaveBy(() => router.visit(visit.url))
      return false
    })
    /** The browser has gone there already: it comes back before the page is replaced, and asks then. */
    const turnBack = (event: PopStateEvent) => {
      const hasLeft = location.pathname !== pathname
      if (mayLeave || (!hasLeft && !isComingBack)) return
      event.stopImmediatePropagation()
      isComingBack = hasLeft
      if (!hasLeft) return
      const steps = placeInHistory() - place || -1
      history.go(-steps)
      void leaveBy(() => history.go(steps))
    }
    const warn = (event: BeforeUnloadEvent) => event.preventDefault()
    const letGo = holdHistory(turnBack)
    const stopAsking = isDialog ? layInFront({ question }) : undefined
    if (!isDialog) window.addEventListener('beforeunload', warn)
    return () => {
      stop()
      letGo()
      stopAsking?.()
      window.removeEventListener('beforeunload', warn)
    }
  }, [unsaved, loss, isDialog])
}

/** Not a number in browsers that don't tell it. */
const placeInHistory = (): number =>
  (window as { navigation?: { currentEntry?: { index: number } } }).navigation?.currentEntry?.index ??
  Number.NaN

export const askToLeave = (loss: string): Promise<boolean> =>
  ask({
    title: '¿Salir sin guardar?',
    description: loss,
    confirmText: 'Salir sin guardar',
    variant: 'destructive',
  })
