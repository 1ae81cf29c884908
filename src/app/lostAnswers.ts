import type { HttpNetworkError, Visit } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { returnToShownPage } from '@/app/shownEntry'
import { toast } from '@/ui/toast'

type Asked = Pick<Visit, 'method'> & { url: string }

/** Says so when what the user did got no answer. What is only read in the background tries again by itself. */
export function reportLostAnswers(): void {
  let asked: Asked[] = []
  router.on('start', ({ detail: { visit } }) => {
    const isWrite = visit.method !== 'get'
    if (!visit.prefetch && (isWrite || !visit.async))
      asked.push({ method: visit.method, url: addressOf(visit) })
  })
  router.on('finish', ({ detail: { visit } }) => {
    const ended = asked.findIndex(({ method, url }) => method === visit.method && url === addressOf(visit))
    asked = asked.filter((_, index) => index !== ended)
  })
  // Of the page that couldn't be opened, or of the one that was left.
  router.on('navigate', () => toast.dismiss(LOST))
  router.on('networkError', event => {
    event.preventDefault()
    const { url } = event.detail.error as HttpNetworkError
    const lost = asked.findLast(visit => visit.url === url)
    if (!lost) return
    if (lost.method === 'get') reportUnopenedPage()
    else tell('El servidor no respondió', 'Revisa si quedó guardado antes de enviarlo otra vez.')
  })
}

const addressOf = ({ url }: { url: URL }) => url.href.replace(/#.*/, '')

export function reportUnopenedPage(): void {
  returnToShownPage()
  const description = navigator.onLine
    ? 'El servidor no responde. Revisa tu conexión e intenta de nuevo.'
    : 'Sin conexión se abren solo las páginas que ya visitaste.'
  tell('No se pudo abrir la página', description)
}

const LOST = 'lost-answer'

const tell = (title: string, description: string) =>
  toast.error(title, { id: LOST, description, duration: 6000 })
