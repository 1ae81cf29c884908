import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { strayScans } from '@/finance/movements/strayScans'

const found = vi.fn()
const catchScan = strayScans(found)
const submit = vi.fn((event: React.FormEvent) => event.preventDefault())

/** As a browser does it: the key first, then its letter. */
function type(field: HTMLInputElement, text: string) {
  for (const key of text) {
    fireEvent.keyDown(field, { key })
    fireEvent.input(field, { target: { value: field.value + key } })
  }
  return fireEvent.keyDown(field, { key: 'Enter' })
}

test('a barcode that lands in a quantity goes where codes go, and its Enter sends nothing', async () => {
  render(
    <form onSubmit={submit} onKeyDownCapture={catchScan}>
      <input aria-label="Cantidad" defaultValue="12" />
      <button type="submit">Guardar</button>
    </form>,
  )
  const field = screen.getByLabelText<HTMLInputElement>('Cantidad')
  expect(type(field, '78077004')).toBe(false)
  expect(found).toHaveBeenCalledExactlyOnceWith('78077004')
  expect(field).toHaveValue('12')

  // Too short for a code: somebody typed it.
  expect(type(field, '5')).toBe(false)
  expect(field).toHaveValue('125')
  expect(found).toHaveBeenCalledOnce()
})
