/*
 * Drives real DOM events through one screen and checks after each whether unsaved input is
 * reported, first for a form and then for a dialog.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test } from 'vitest'
import { hasUnsavedInput, inputSettled } from '@/offline/queue/unsavedInput'
import { holdOpenForms } from '@/shell/forms/holdOpenForms'

test('open forms hold back whatever would replace the page', async () => {
  holdOpenForms()
  const { rerender } = render(
    <main>
      <search>
        <input aria-label="Buscar" />
      </search>
      <form onSubmit={event => event.preventDefault()}>
        <input aria-label="Nombre" />
        <button type="submit">Crear</button>
      </form>
    </main>,
  )
  // A field inside `search` has no holder, so typing there holds nothing back.
  await userEvent.type(screen.getByLabelText('Buscar'), 'flota')
  expect(hasUnsavedInput()).toBe(false)
  await userEvent.type(screen.getByLabelText('Nombre'), 'Flota')
  expect(hasUnsavedInput()).toBe(true)
  await userEvent.click(screen.getByText('Crear'))
  expect(hasUnsavedInput()).toBe(false)

  rerender(
    <div role="dialog">
      <input aria-label="Motivo" />
    </div>,
  )
  // Focus alone is enough for a dialog with fields: nothing has been typed yet.
  screen.getByLabelText('Motivo').focus()
  expect(hasUnsavedInput()).toBe(true)
  // Asked for while the dialog is still held; its removal is noticed only later, by a mutation
  // observer.
  const settled = inputSettled()
  rerender(<p>Cerrado</p>)
  await settled
  expect(hasUnsavedInput()).toBe(false)
})
