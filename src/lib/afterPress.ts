let isPressed = false

// Also for fingers: the field loses the focus only with the mouse events that follow the touch. Not by `:active`, which
// some browsers set only after that.
addEventListener('mousedown', () => (isPressed = true), true)
addEventListener('mouseup', () => (isPressed = false), true)

/**
 * For what happens when a field is left and makes the page longer or shorter: at once, it would push away the button that
 * is being pressed, and the press would miss.
 */
export function afterPress(work: () => void): void {
  if (isPressed) addEventListener('mouseup', () => work(), { once: true, capture: true })
  else work()
}
