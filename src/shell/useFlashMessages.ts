import { router, usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import type { FlashMessages, SharedPageProps } from '@/lib/page'
import { appToast } from '@/ui/toast'

export const MESSAGE_KINDS = ['success', 'error', 'warning', 'info'] as const

/** Outlives the component: a frame that mounts again must not repeat what the user has read. */
const shown = new WeakSet<FlashMessages>()

/** Whether the page on screen comes out of the browser's history, with a copy of messages read long ago. */
let isRestored = false
window.addEventListener('popstate', () => {
  isRestored = true
})

let read: SharedPageProps | undefined

router.on('start', () => {
  isRestored = false
  // The page router keeps what looks the same in the next answer, where the same words are news again.
  if (read) read.flash = undefined
})

/** Shows the server's flash messages as toasts, once for each page that brought them. */
export function useFlashMessages(): void {
  const { props } = usePage<SharedPageProps>()
  useEffect(() => {
    read = props
    const { flash } = props
    if (!flash || shown.has(flash)) return
    shown.add(flash)
    if (isRestored) return
    for (const kind of MESSAGE_KINDS) {
      const text = flash[kind]
      if (typeof text === 'string' && text !== '') appToast[kind](text)
    }
  }, [props])
}
