import { router } from '@inertiajs/react'
import { useEffect, useEffectEvent } from 'react'
import { holdHistory } from '@/shell/forms/heldHistory'

/**
 * On a small screen one thing stands in front of another, as a conversation does before its list. While it does, the
 * device's way back leads to what lies behind it, by `goBack`, and not off the page: one step at a time, as long as
 * something is still in front.
 */
export function useBackStep(isInFront: boolean, goBack: () => void): void {
  const leave = useEffectEvent(goBack)
  useEffect(() => {
    if (!isInFront) return
    const { pathname } = location
    let isStep = false
    let start: ReturnType<typeof setTimeout>
    const addStep = () => {
      start = setTimeout(() => {
        history.pushState(history.state, '')
        isStep = true
      })
    }
    // A link that led here is taken out of the address first.
    addStep()
    const letGo = holdHistory(event => {
      if (!isStep) return
      // The router would load the page anew that is there already.
      event.stopImmediatePropagation()
      if (closeTopmost()) return history.pushState(history.state, '')
      isStep = false
      leave()
      addStep()
    })
    // From another page the way back leads to what lies behind, too.
    const stopReplacing = router.on('before', ({ detail: { visit } }) => {
      if (isStep) visit.replace = true
    })
    return () => {
      clearTimeout(start)
      stopReplacing()
      letGo()
      if (!isStep || location.pathname !== pathname) return
      const end = holdHistory(event => {
        event.stopImmediatePropagation()
        end()
      })
      history.back()
    }
  }, [isInFront])
}

/** What was opened over the page goes first. */
function closeTopmost(): boolean {
  const opened = document.querySelectorAll(':is([role=dialog], [role=alertdialog], [role=menu])[data-open]')
  opened
    .item(opened.length - 1)
    ?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  return opened.length > 0
}
