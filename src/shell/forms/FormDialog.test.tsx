/*
 * Types into a `FormDialog` and presses Escape, once for each kind of form, to see whether it
 * closes at once or asks first. Where something would be lost, `onClose` must wait for the answer.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { FormDialog } from '@/shell/forms/FormDialog'
import { AskDialog } from '@/ui/ask'

it.each([
  ['something new, which stands there again', { isEdit: false, isLost: false }],
  [
    'something new with a password, which is kept nowhere',
    { isEdit: false, holdsUnkept: true, isLost: true },
  ],
  ['a change, which would be lost', { isEdit: true, isLost: true }],
])('Escape leaves %s', async (_, { isLost, ...form }) => {
  const user = userEvent.setup()
  const onClose = vi.fn()
  const reset = vi.fn()
  render(
    <>
      <FormDialog
        open
        form={{ ...form, reset }}
        title="Equipo"
        submitText="Guardar"
        busy={false}
        onClose={onClose}
        onSubmit={() => undefined}
      >
        <input aria-label="Nombre" />
      </FormDialog>
      <AskDialog />
    </>,
  )
  // The change event bubbles to the `<form>` and sets `isTyped`; without it Escape would close
  // without asking.
  await user.type(await screen.findByLabelText('Nombre'), 'Ventas')
  await user.keyboard('{Escape}')
  if (isLost) {
    const leave = await screen.findByRole('button', { name: 'Salir sin guardar' })
    expect(onClose).not.toHaveBeenCalled()
    await user.click(leave)
  }
  await vi.waitFor(() => expect(onClose).toHaveBeenCalledOnce())
  // The password case is asked about too, yet expects 0: `leave` resets edits only.
  expect(reset).toHaveBeenCalledTimes(form.isEdit ? 1 : 0)
})
