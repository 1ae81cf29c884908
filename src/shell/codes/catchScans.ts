import { SCANNER_PACE } from '@/shell/codes/scannerPace'

/** Here every letter is meant for what has the focus, also a scanner's. */
const FREE_TEXT =
  'textarea, [contenteditable], input:is(:not([type]), [type=text], [type=search], [type=email], [type=tel], [type=url], [type=password]):not([inputmode=decimal], [inputmode=numeric])'
/** Here a letter typed by hand counts, so that only the pace of the next ones tells a scanner. */
const TAKES_KEYS = 'input:not([type=checkbox], [type=radio], [type=button], [type=submit]), select'
/** A practised hand is as fast with the two keys of "10". */
const SURELY_SCANNED = 3
const OVER_THE_PAGE = '[role=dialog], [role=alertdialog], [role=menu], [role=listbox]'

/**
 * What a scanner reads goes into the code field, wherever the focus is: otherwise it would change a quantity or a choice
 * that was just put right by hand, and its Enter would press a button again. Returns the way to end that.
 *
 * Free texts take what is scanned there, such as the number of a dispatch guide. The Enter at its end doesn't send the form:
 * with codes still to come it is half written.
 */
export function catchScans(code: { current: HTMLInputElement | null }): () => void {
  let last: { element: Element; value: string; letters: string; at: number } | undefined
  const hear = (event: KeyboardEvent) => {
    const field = code.current
    const { activeElement: focused } = document
    const { key, ctrlKey, metaKey, altKey, timeStamp } = event
    if (!field || field.disabled || focused === field || key.length !== 1 || ctrlKey || metaKey || altKey)
      return
    if (focused?.closest(FREE_TEXT) || isOverPage(focused, field)) return
    if (!focused?.matches(TAKES_KEYS)) {
      if (key === ' ') return
    } else {
      const input = focused as HTMLInputElement
      const isFast = last?.element === input && timeStamp - last.at < SCANNER_PACE
      last = isFast
        ? { ...last!, letters: last!.letters + key, at: timeStamp }
        : { element: input, value: input.value, letters: key, at: timeStamp }
      if (last.letters.length < SURELY_SCANNED) return
      put(input, last.value)
      field.value = last.letters.slice(0, -1)
    }
    // The letter itself follows the focus.
    event.stopPropagation()
    field.focus()
  }
  const leaveToButton = (event: KeyboardEvent) => {
    const { key, target } = event
    if (
      key === 'Enter' &&
      target instanceof HTMLInputElement &&
      target.form &&
      target.form === code.current?.form
    )
      event.preventDefault()
  }
  document.addEventListener('keydown', hear, true)
  document.addEventListener('keydown', leaveToButton)
  return () => {
    document.removeEventListener('keydown', hear, true)
    document.removeEventListener('keydown', leaveToButton)
  }
}

/** In a dialog, or in front of the one that holds the field. */
const isOverPage = (focused: Element | null, field: Element) =>
  focused?.closest(OVER_THE_PAGE)?.contains(field) === false

/** As if its person had put it back: React hears of it. */
function put(input: HTMLInputElement, value: string): void {
  const { set } = Object.getOwnPropertyDescriptor(Object.getPrototypeOf(input), 'value')!
  set!.call(input, value)
  input.dispatchEvent(new Event(input.matches('select') ? 'change' : 'input', { bubbles: true }))
}
