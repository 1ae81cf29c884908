import { fieldErrors } from '@/lib/fieldErrors'

const REFUSED = '[aria-invalid="true"]:not(:disabled)'
const MESSAGE = ':is([role="alert"], [role="status"]):not([data-sonner-toaster] *)'
/** In ms. A slow phone takes its time to draw a long form. */
const PATIENCE = 5000

/**
 * Leads to the first field that the server refused, or to the place that says why: in a long form both lie far from the
 * button just pressed. Forms and the page router do it by themselves.
 */
export function showErrors(errors: object): void {
  const texts = Object.values(fieldErrors(errors))
  const until = performance.now() + PATIENCE
  const look = () => {
    // What is shown before the form has drawn these errors belongs to an earlier try.
    const message = [...document.querySelectorAll<HTMLElement>(MESSAGE)].find(element =>
      isOneOf(texts, element),
    )
    if (message) leadTo(firstRefused(texts), message)
    else if (performance.now() < until) requestAnimationFrame(look)
  }
  if (texts.length > 0) requestAnimationFrame(look)
}

const isOneOf = (texts: string[], element: Element | null) =>
  texts.some(text => element?.textContent?.includes(text))

function firstRefused(texts: string[]): HTMLElement | undefined {
  const place = document.querySelector('[role="dialog"]') ?? document
  return [...place.querySelectorAll<HTMLElement>(REFUSED)].find(field => {
    const words = field.getAttribute('aria-describedby')?.split(' ')
    return !words || words.some(id => isOneOf(texts, document.getElementById(id)))
  })
}

function leadTo(field: HTMLElement | undefined, message: HTMLElement): void {
  if (!field) message.scrollIntoView({ block: 'nearest' })
  else if (!document.activeElement?.matches(REFUSED)) {
    field.focus({ preventScroll: true })
    field.scrollIntoView({ block: 'center' })
  }
}
