/*
 * Tests the inputs for amounts, secrets and numbers by typing into them as a person would, and
 * checks both what they hand over and what they show. `Amount` and `Secret` are small owners that
 * keep the value in state and pass it back, so the round trip through a parent is tested along
 * with the field. The last test fakes the browser's validity, which a simulated page doesn't judge
 * as a real one does.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { type FormEvent, useState } from 'react'
import { expect, test, vi } from 'vitest'
import { AmountInput } from '@/ui/AmountInput'
import { holdBackBadNumbers } from '@/ui/badNumbers'
import { Field, Input } from '@/ui/Field'
import { SecretInput } from '@/ui/SecretInput'

/**
 * Shared by the tests and not cleared between them, so they look at the last call and never at the
 * number of calls.
 */
const sent = vi.fn()

// With `pointIsDecimal` a single point before three digits is a decimal one: `1.250` is 1.25,
// where the amounts further down read `25.000` as 25000. A comma or a second point makes the
// points part thousands.
test.each([
  ['1.250', '1.25'],
  ['1.250,75', '1250.75'],
  ['1.234.567', '1234567'],
])('a price in UF of %s is sent as %s', async (pasted, amount) => {
  render(<AmountInput aria-label="UF" pointIsDecimal value="" onValueChange={sent} />)
  await userEvent.click(screen.getByRole('textbox'))
  await userEvent.paste(pasted)
  expect(sent).toHaveBeenLastCalledWith(amount)
})

/**
 * Feeds every amount back as the new value, so a half-typed text must survive its own return. The
 * button empties it from outside.
 */
function Amount({ start }: { start: number | string }) {
  const [amount, setAmount] = useState<number | string>(start)
  return (
    <>
      <AmountInput
        aria-label="Monto"
        value={amount}
        onValueChange={typed => {
          sent(typed)
          setAmount(typed)
        }}
      />
      <button type="button" onClick={() => setAmount('')}>
        Vaciar
      </button>
    </>
  )
}

// Start, keys, amount sent, text shown after leaving. `25000.00` with a 0 typed after it must give
// 250000, so the stored decimals can't stand in the field while typing. What can't be read as a
// number, like `1.500.5`, is sent as it was written.
test.each([
  ['', '25.000', '25000', '25.000'],
  ['', '$ 1.540', '1540', '1.540'],
  ['', '007', '7', '7'],
  ['', '1500000,5', '1500000.5', '1.500.000,5'],
  ['25000.00', '0', '250000', '250.000'],
  [0, '25.000', '25000', '25.000'],
  [12.5, '{backspace}', '12', '12'],
  ['', '25.0000', '250000', '250.000'],
  ['', '150.000{backspace}', '15000', '15.000'],
  ['', '1.500.000,5', '1500000.5', '1.500.000,5'],
  ['', '1.500.5', '1.500.5', '1.500.5'],
  ['', '12 cajas', '12 cajas', '12 cajas'],
])(
  'an amount that was %j, with %j typed after it, is sent as %j and reads %j',
  async (start, typed, amount, shown) => {
    render(<Amount start={start} />)
    const field = screen.getByLabelText('Monto')
    await userEvent.type(field, typed)
    expect(sent).toHaveBeenLastCalledWith(amount)
    // The shown text is checked only once the field has been left; until then it may still read as
    // typed.
    await userEvent.tab()
    expect(field).toHaveValue(shown)
    // An alert is expected exactly when the amount sent is no number: for `12 cajas`, but not for
    // `1500000.5`.
    expect(screen.queryByRole('alert') !== null).toBe(Number.isNaN(Number(amount)))
    await userEvent.click(screen.getByText('Vaciar'))
    expect(field).toHaveValue('')
  },
)

test('whoever comes to an amount by the keyboard writes over it', async () => {
  render(<Amount start="4577000" />)
  await userEvent.tab()
  await userEvent.keyboard('12.500')
  // Had the old amount stayed, the new digits would have been added to 4577000.
  expect(sent).toHaveBeenLastCalledWith('12500')
})

/**
 * The `output` has the role `status`, so the tests can read the value held by the owner even while
 * the field itself shows nothing.
 */
function Secret({ stored }: { stored: boolean | string }) {
  const [secret, setSecret] = useState(stored === true ? '' : String(stored))
  return (
    <>
      <SecretInput aria-label="Clave" stored={stored} value={secret} onValueChange={setSecret} />
      <output>{secret}</output>
    </>
  )
}

test('a stored secret is never shown, stays while nothing is typed, and can be taken away', async () => {
  render(<Secret stored="****" />)
  const field = screen.getByLabelText('Clave')
  expect(field).toHaveValue('')
  expect(field).toHaveAttribute('placeholder', expect.stringContaining('Guardado'))
  await userEvent.type(field, 'ab')
  expect(screen.getByRole('status')).toHaveTextContent('ab')
  // Emptying the field gives back the stored `****`, not an empty value. An empty one means that
  // the secret is taken away, as the button does next.
  await userEvent.clear(field)
  expect(screen.getByRole('status')).toHaveTextContent('****')
  await userEvent.click(screen.getByRole('button', { name: 'Quitar' }))
  expect(screen.getByRole('status')).toBeEmptyDOMElement()
  await userEvent.click(screen.getByRole('button', { name: 'Conservar' }))
  expect(screen.getByRole('status')).toHaveTextContent('****')
})

test('a number field that shows letters says so, and its form waits until it holds a number', async () => {
  holdBackBadNumbers()
  const onSubmit = vi.fn((event: FormEvent) => event.preventDefault())
  // `noValidate` turns off the browser's own check at submitting, so that can't be what holds the
  // form back.
  render(
    <form noValidate onSubmit={onSubmit}>
      <Field label="Cupos">
        <Input type="number" />
      </Field>
      <button type="submit">Guardar</button>
    </form>,
  )
  const field = screen.getByLabelText<HTMLInputElement>('Cupos')
  // Read by the getter below at each access, so the test can change the field's validity later on.
  let badInput = true
  // As Firefox has it for "20 personas".
  Object.defineProperty(field, 'validity', { get: () => ({ badInput, valid: !badInput }) })
  field.reportValidity = () => badInput && fireEvent.invalid(field)
  await userEvent.click(screen.getByRole('button'))
  expect(onSubmit).not.toHaveBeenCalled()
  expect(field).toHaveAccessibleDescription('Escribe solo un número')

  // Changed before the typing, because the faked validity doesn't follow the text: whatever looks
  // at it during the keystrokes must already find a number.
  badInput = false
  await userEvent.type(field, '20')
  expect(field).toBeValid()
  await userEvent.click(screen.getByRole('button'))
  // Once in all: the first press, with letters in the field, never reached the handler.
  expect(onSubmit).toHaveBeenCalledOnce()
})
