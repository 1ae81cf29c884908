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
    const [title, description] = wordsFor(asked.method)
    toast.error(title, { id: 'lost-answer', description, duration: 6000 })
  })
}

function wordsFor(method: Visit['method']): [title: string, description: string] {
  if (method !== 'get') {
    return ['El servidor no respondió', 'Revisa si quedó guardado antes de enviarlo otra vez.']
  }
  const description = navigator.onLine
    ? 'El servidor no responde. Revisa tu conexión e intenta de nuevo.'
    : 'Sin conexión se abren solo las páginas que ya visitaste.'
  return ['No se pudo abrir la página', description]
}
