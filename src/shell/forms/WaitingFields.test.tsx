/*
 * Sends a small form while offline, once as something new and once as an edit, and checks what
 * `WaitingFields`, by way of `FormCard`, shows and locks. The form is then mounted a second time
 * at the same address, where the earlier request must be mentioned but hold nothing back. The lost
 * connection is set up once, before both cases.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { beforeAll, expect, test, vi } from 'vitest'
import { openPage, setOnline, technician } from '@/offline/queue/fakeServer'
import { installOfflineRouter } from '@/offline/queue/offlineStorage'
import type { WriteMethod } from '@/offline/queue/queuedRequest'
import { FormCard } from '@/shell/forms/FormCard'
import { useWriteForm } from '@/shell/forms/useWriteForm'

const shown = { url: '/bodegas', props: { auth: { user: technician } } }
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), usePage: () => shown }))

beforeAll(() => {
  installOfflineRouter()
  openPage()
  setOnline(false)
})

function Warehouse({ method, url }: { method: WriteMethod; url: string }) {
  const { fields, change, send, waiting } = useWriteForm({ nombre: '', codigo: '' })
  return (
    <FormCard
      waiting={waiting}
      onSubmit={() => void send(method, url)}
      footer={<button type="submit">Guardar</button>}
    >
      <input
        aria-label="Nombre"
        value={fields.nombre}
        onChange={event => change({ nombre: event.target.value })}
      />
    </FormCard>
  )
}

test.each([
  ['something new stands as it was sent, and the next one can be made', 'POST', '/bodegas', true],
  ['an edit can be put right', 'PUT', '/bodegas/7', false],
] as const)('while it waits for the connection, %s', async (_, method, url, isHeld) => {
  history.replaceState(null, '', url)
  const first = render(<Warehouse method={method} url={url} />)
  fireEvent.change(screen.getByLabelText('Nombre'), { target: { value: 'Norte' } })
  act(() => screen.getByText('Guardar').click())
  expect(await screen.findByText(/^Guardado en este dispositivo/)).toBeVisible()
  // Until the queue lists the request, `isEdit` has nothing to judge and even an edit is held, so
  // the PUT case may need a moment. `:disabled` also matches a field inside a disabled `fieldset`,
  // whose own `disabled` property stays false.
  await waitFor(() =>
    expect(screen.getByLabelText<HTMLInputElement>('Nombre').matches(':disabled')).toBe(isHeld),
  )
  expect(screen.getByText('Guardar').matches(':disabled')).toBe(isHeld)
  if (isHeld) {
    act(() => screen.getByText('Ingresar otro').click())
    expect(screen.getByLabelText('Nombre')).toBeEnabled()
    expect(screen.getByLabelText('Nombre')).toHaveValue('')
  }
  // On the second mount `isShown` is false, which changes the wording and lifts the hold even for
  // the POST.
  first.unmount()

  render(<Warehouse method={method} url={url} />)
  expect(await screen.findByText(/^Lo que enviaste antes/)).toBeVisible()
  expect(screen.getByLabelText('Nombre')).toBeEnabled()
})
