import type { Page } from '@inertiajs/core'

/** The page object with which the document came: in a script of its own, or in an attribute of the client's place. */
export function firstPage(): Page | undefined {
  const script = document.querySelector('script[data-page][type="application/json"]')
  const text = script?.textContent || document.getElementById('app')?.dataset.page
  return text ? (JSON.parse(text) as Page) : undefined
}
