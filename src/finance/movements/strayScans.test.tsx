/*
 * Plays a scanner into a real input, with `strayScans` listening on the form in the capture phase.
 * One handler, one field and one clock serve all three entries, so the order of the steps matters:
 * each starts 10 ms after the last one ended.
 */
import { createEvent, fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { strayScans } from '@/finance/movements/strayScans'

const found = vi.fn()
const catchScan = strayScans(found)
const submit = vi.fn((event: React.FormEvent) => event.preventDefault())

let clock = 0
/** As quick as a scanner, however busy the machine is. */
function press(field: HTMLInputElement, key: string) {
  const event = createEvent.keyDown(field, { key })
  clock += 10
  // An event's `timeStamp` can't be assigned, so the instance gets a property of its own.
  Object.defineProperty(event, 'timeStamp', { value: clock })
  return fireEvent(field, event)
}

/** As a browser does it: the key first, then its letter. */
function type(field: HTMLInputElement, text: string, end = 'Enter') {
  for (const key of text) {
    press(field, key)
    fireEvent.input(field, { target: { value: field.value + key } })
  }
  return press(field, end)
}

test('a barcode that lands in a quantity goes where codes go, and its Enter sends nothing', async () => {
  render(
    <form onSubmit={submit} onKeyDownCapture={catchScan}>
      <input aria-label="Cantidad" defaultValue="12" />
      <button type="submit">Guardar</button>
    </form>,
  )
  const field = screen.getByLabelText<HTMLInputElement>('Cantidad')
  // `fireEvent` returns false when the handler called `preventDefault`.
  expect(type(field, '78077004')).toBe(false)
  expect(found).toHaveBeenCalledExactlyOnceWith('78077004')
  expect(field).toHaveValue('12')

  // No pause precedes this scan, so the handler still uses the '12' it held before the first.
  expect(type(field, '78077005', 'Tab')).toBe(false)
  expect(found).toHaveBeenLastCalledWith('78077005')
  expect(field).toHaveValue('12')

  // Too short for a code: somebody typed it.
  expect(type(field, '5')).toBe(false)
  expect(field).toHaveValue('125')
  expect(found).toHaveBeenCalledTimes(2)
})
