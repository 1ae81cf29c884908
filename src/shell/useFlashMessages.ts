import { router, usePage } from '@inertiajs/react'
import { useEffect } from 'react'
import type { FlashMessages, SharedPageProps } from '@/lib/page'
import { appToast } from '@/ui/toast'

const KINDS = ['success', 'error', 'warning', 'info'] as const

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

/** By their keys: writes whose news was told, on whatever page it came. */
const toldOf = new Set<string>()

const tell = (flash: FlashMessages, isNews: (text: string) => boolean): void => {
  const { escritura: write } = flash
  if (write !== undefined && toldOf.has(write)) return
  if (write !== undefined) toldOf.add(write)
  for (const kind of KINDS) {
    const text = flash[kind]
    if (typeof text === 'string' && text !== '' && isNews(text)) appToast[kind](text)
  }
}

const toldAhead = new Set<string>()
const REPEATED_MS = 5000

/**
 * For the answer to a write that nobody sees. Where a first answer was lost on its way, the next page brings the same
 * words once more.
 */
export function tellUnseen(flash: FlashMessages): void {
  tell(flash, text => {
    toldAhead.add(text)
    setTimeout(() => toldAhead.delete(text), REPEATED_MS)
    return true
  })
}

/** Shows the server's flash messages as toasts, once for each page that brought them. */
export function useFlashMessages(): void {
  const { props } = usePage<SharedPageProps>()
  useEffect(() => {
    read = props
    const { flash } = props
    if (!flash || shown.has(flash)) return
    shown.add(flash)
    if (isRestored) return
    tell(flash, text => !toldAhead.delete(text))
  }, [props])
}
