import { router } from '@inertiajs/react'

const REFUSED = '[aria-invalid="true"]:not(:disabled)'

/** Leads to the first field that the server refused: in a long form it lies far from the button just pressed. */
export function showFirstErrors(): void {
  router.on('error', () => {
    // By the second frame the fields carry their errors and can be typed in again.
    requestAnimationFrame(() => requestAnimationFrame(focusFirstError))
  })
}

function focusFirstError(): void {
  if (document.activeElement?.matches(REFUSED)) return
  const dialog = document.querySelector('[role="dialog"]')
  const field = (dialog ?? document).querySelector<HTMLElement>(REFUSED)
  field?.focus({ preventScroll: true })
  field?.scrollIntoView({ block: 'center' })
}
