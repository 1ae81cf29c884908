/** Of a number field: some browsers take any letters there, and then hand over nothing at all. */
export const NO_NUMBER = 'Escribe solo un número'

export const isBadNumber = (element: EventTarget | null): element is HTMLInputElement =>
  element instanceof HTMLInputElement && element.type === 'number' && element.validity.badInput

/** Called once: no form goes out while one of its fields shows something that it doesn't hold. */
export function holdBackBadNumbers(): void {
  window.addEventListener(
    'submit',
    event => {
      const [first, ...others] = [...(event.target as HTMLFormElement).elements].filter(isBadNumber)
      if (!first) return
      event.preventDefault()
      event.stopImmediatePropagation()
      // Their fields say why; where there is none, the browser does.
      for (const one of [...others, first]) one.reportValidity()
      first.focus()
    },
    true,
  )
}
