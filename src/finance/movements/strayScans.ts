import type { KeyboardEvent } from 'react'
import { SCANNER_PACE } from '@/shell/codes/scannerPace'

const SHORTEST = 4

/**
 * A hand scanner types wherever the cursor stands. In the quantity of a line a barcode would be millions, and the Enter
 * at its end would send the form. Here the field gets back what it held, and the code goes where codes go. Any other
 * Enter does nothing.
 */
export function strayScans(onCode: (code: string) => void) {
  let field: HTMLInputElement | undefined
  let held = ''
  let typed = ''
  let last = 0
  return (event: KeyboardEvent) => {
    const { currentTarget, target, key, timeStamp } = event
    // Lists that float above the lines have a search of their own.
    if (!(target instanceof HTMLInputElement) || !currentTarget.contains(target)) return
    const isQuick = target === field && timeStamp - last < SCANNER_PACE && !event.repeat
    last = timeStamp
    const isScan = isQuick && typed.length >= SHORTEST
    // Some scanners end with a tab.
    if (key === 'Enter' || (key === 'Tab' && isScan)) {
      event.preventDefault()
      if (isScan) {
        put(target, held)
        onCode(typed)
      }
      typed = ''
      return
    }
    // Shift, for capitals.
    if (key.length !== 1) return
    if (!isQuick) {
      field = target
      held = target.value
      typed = ''
    }
    typed += key
  }
}

/** As if somebody had typed it: the form hears of it. */
function put(field: HTMLInputElement, text: string): void {
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(field, text)
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
