/*
 * Tests `ErrorBoundary` together with the screen it shows, around a component that throws whatever
 * the shared `failure` holds. The variable outlives a test, so each one sets it before rendering;
 * clearing it lets the next render succeed.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { ErrorBoundary, fetchBrokenScreen } from '@/shell/errors/ErrorBoundary'

let failure: unknown

function Screen() {
  if (failure) throw failure
  return <p>Todo bien</p>
}

function open() {
  // The setup also puts a clipboard stub on the navigator, which the copying test reads back.
  const user = userEvent.setup()
  render(
    <ErrorBoundary>
      <Screen />
    </ErrorBoundary>,
  )
  return user
}

// Loaded beforehand, because the tests look for the alert right after rendering, without waiting.
beforeAll(fetchBrokenScreen)
beforeEach(() => {
  // React logs caught render errors here, which would clutter the output.
  vi.spyOn(console, 'error').mockImplementation(() => {})
})

it('lets the user repeat what failed, as often as it takes', async () => {
  failure = new TypeError('x is undefined')
  const user = open()
  expect(screen.getByRole('alert')).toHaveTextContent(/TypeError:\s*x is undefined/)
  // The failure is still set, so this retry throws again and the alert has to return.
  await user.click(screen.getByRole('button', { name: 'Intentar de nuevo' }))
  expect(screen.getByRole('alert')).toBeVisible()

  failure = undefined
  await user.click(screen.getByRole('button', { name: 'Intentar de nuevo' }))
  expect(screen.getByText('Todo bien')).toBeVisible()
})

it('copies a report that holds everything support needs', async () => {
  // The empty message brings out the report's fallback text, and the fixed stack can be matched to
  // its last line.
  failure = Object.assign(new Error(''), { stack: 'Error\n    at Screen' })
  const user = open()
  await user.click(screen.getByRole('button', { name: 'Copiar error' }))
  await waitFor(() => expect(screen.getByRole('button', { name: '¡Copiado!' })).toBeVisible())
  const [header, component] = (await navigator.clipboard.readText()).split('--- COMPONENTES ---')
  expect(header).toMatch(
    /^=== REPORTE DE ERROR ===\nFecha: .+Z\nURL: http.+\nNavegador: .+\n\n--- ERROR ---\n/,
  )
  expect(header).toMatch(
    /Mensaje: Sin mensaje\nNombre: Error\n\n--- STACK TRACE ---\nError\n {4}at Screen\n\n$/,
  )
  expect(component).toContain('Screen')
})

it('offers no details of an error that brings none', () => {
  failure = Object.assign(new Error('roto'), { stack: '' })
  open()
  expect(screen.queryByRole('button', { name: 'Ver detalles técnicos' })).toBeNull()
})

it('gives way to the next page', () => {
  failure = new Error('roto')
  // Each call makes new elements, as another page would. Nobody presses retry, so the rerender
  // alone must bring the content back.
  const frame = (screen: object) => (
    <ErrorBoundary isInFrame>
      <Screen {...screen} />
    </ErrorBoundary>
  )
  const { rerender } = render(frame({}))
  expect(screen.getByRole('alert')).toBeVisible()
  failure = undefined
  rerender(frame({}))
  expect(screen.getByText('Todo bien')).toBeVisible()
})
