import { router } from '@inertiajs/react'
import { markUnsavedInput } from '@/offline/queue/unsavedInput'

/** Not what floats beside the screens for the whole day. A form may say itself when it holds something. */
const SCREEN_FORM = 'main form:not([data-reports-input])'

const held = new Map<Element, () => void>()
const removals = new MutationObserver(() => {
  for (const holder of held.keys()) if (!holder.isConnected) letGo(holder)
})

/**
 * Called once: sending the queue replaces the page on screen, and must never wipe a form that is being filled in. So
 * every form counts as unsaved from its first input until it is sent or gone, and a dialog with fields while it is open.
 */
export function holdOpenForms(): void {
  let sent: Element | null = null
  document.addEventListener('input', ({ target }) => hold(holderOf(target)), true)
  document.addEventListener('focusin', ({ target }) => {
    const dialog = target instanceof Element && target.closest('[role="dialog"]')
    if (dialog && dialog.querySelector('input, textarea, select') !== null) hold(dialog)
  })
  document.addEventListener(
    'submit',
    ({ target }) => {
      sent = holderOf(target)
      if (sent?.matches('form')) letGo(sent)
    },
    true,
  )
  router.on('success', () => {
    sent = null
  })
  for (const failure of ['error', 'httpException', 'networkError'] as const)
    router.on(failure, () => hold(sent))
}

function holderOf(target: EventTarget | null): Element | null {
  if (!(target instanceof Element) || target.closest('search')) return null
  return target.closest('[role="dialog"]') ?? target.closest(SCREEN_FORM)
}

function hold(holder: Element | null): void {
  if (!holder?.isConnected || held.has(holder)) return
  if (held.size === 0) removals.observe(document.body, { childList: true, subtree: true })
  held.set(holder, markUnsavedInput())
}

function letGo(holder: Element): void {
  held.get(holder)?.()
  held.delete(holder)
  if (held.size === 0) removals.disconnect()
}
