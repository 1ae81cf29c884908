import type { HttpNetworkError, Visit } from '@inertiajs/core'
import { router } from '@inertiajs/react'
import { toast } from '@/ui/toast'

/** Says so when what the user did got no answer. What runs in the background tries again by itself. */
export function reportLostAnswers(): void {
  let asked: (Visit & { url: URL }) | undefined
  router.on('start', ({ detail: { visit } }) => {
    if (!visit.async && !visit.prefetch) asked = visit
  })
  router.on('networkError', event => {
    event.preventDefault()
    const { url } = event.detail.error as HttpNetworkError
    if (!asked || url !== asked.url.href.replace(/#.*/, '')) return
    if (asked.method === 'get') reportUnopenedPage()
    else tell('El servidor no respondió', 'Revisa si quedó guardado antes de enviarlo otra vez.')
  })
}

export function reportUnopenedPage(): void {
  const description = navigator.onLine
    ? 'El servidor no responde. Revisa tu conexión e intenta de nuevo.'
    : 'Sin conexión se abren solo las páginas que ya visitaste.'
  tell('No se pudo abrir la página', description)
}

const tell = (title: string, description: string) =>
  toast.error(title, { id: 'lost-answer', description, duration: 6000 })
