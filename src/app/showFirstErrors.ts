import { router } from '@inertiajs/react'
import { fieldErrors } from '@/lib/fieldErrors'

const REFUSED = '[aria-invalid="true"]:not(:disabled)'
/** In ms. A slow phone takes its time to draw a long form. */
const PATIENCE = 5000

/** Leads to the first field that the server refused: in a long form it lies far from the button just pressed. */
export function showFirstErrors(): void {
  router.on('error', ({ detail: { errors } }) => {
    const texts = Object.values(fieldErrors(errors))
    const until = performance.now() + PATIENCE
    const look = () => {
      const field = firstRefused(texts)
      if (field) leadTo(field)
      else if (performance.now() < until) requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })
}

/** Nothing until the form has drawn these errors: what it shows before that belongs to an earlier try. */
function firstRefused(texts: string[]): HTMLElement | undefined {
  const isNamed = (element: Element | null) => texts.some(text => element?.textContent?.includes(text))
  if (![...document.querySelectorAll('[role="alert"]')].some(isNamed)) return undefined
  const place = document.querySelector('[role="dialog"]') ?? document
  return [...place.querySelectorAll<HTMLElement>(REFUSED)].find(field => {
    const words = field.getAttribute('aria-describedby')?.split(' ')
    return !words || words.some(id => isNamed(document.getElementById(id)))
  })
}

function leadTo(field: HTMLElement): void {
  if (document.activeElement?.matches(REFUSED)) return
  field.focus({ preventScroll: true })
  field.scrollIntoView({ block: 'center' })
}
