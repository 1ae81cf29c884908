/**
 * For what happens when a field is left and makes the page longer or shorter: at once, it would push away the button that
 * is being pressed, and the press would miss.
 */
export function afterPress(work: () => void): void {
  if (document.querySelector(':active'))
    addEventListener('mouseup', () => work(), { once: true, capture: true })
  else work()
}
