/*
 * Types into a form built on `useWriteForm`, leaves its page and opens it again, to see what comes
 * back from the device and over which record. `openForm` stands for one page load and returns
 * functions that read the current hook result, change fields, swap the record or leave. `leave`
 * has to be awaited before the next form opens, because it waits for the pending writes. The path
 * is new for each test, and the form's key is made from it.
 */
import { act, renderHook, waitFor } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/offline/queue/fakeServer'

/** A page of its own: nothing in memory, the same device. */
async function openForm<Fields extends object>(start: Fields, options?: { of?: string | number }) {
  // Places in use and forms in memory live in module variables, so without this the second form
  // would be served from memory. Both imports have to come after it, so that `keepAtOnce` belongs
  // to the same load as the hook.
  vi.resetModules()
  const { useWriteForm } = await import('@/shell/forms/useWriteForm')
  const { keepAtOnce } = await import('@/offline/typed/keptInput')
  const { result, rerender, unmount } = renderHook(
    ({ start, options }) => useWriteForm(start as never, options),
    {
      initialProps: { start, options },
    },
  )
  const form = () => result.current as { fields: Fields; errors: object; draft?: { discard: () => void } }
  return {
    form,
    type: (changes: Partial<Fields>) => act(() => result.current.change(changes as never)),
    show: (start: Fields, options?: { of?: string | number }) => rerender({ start, options }),
    leave: async () => {
      // Unmounting gives up the place and starts the writing without waiting for it, hence the
      // awaited call after it.
      unmount()
      await keepAtOnce()
    },
  }
}

beforeEach(() => {
  openPage()
  history.replaceState(null, '', `/clientes/${Math.random()}`)
})

test('what was typed stands again over the record as it is now, but no secret and nothing that a newer client lacks', async () => {
  const record = {
    nombre: 'Fletes',
    telefono: '1',
    giro: '',
    rut: '',
    zona: '' as number | '',
    clave_api_key: '',
    fax: '',
  }
  const before = await openForm(record)
  before.type({ giro: 'Carga', telefono: '2', zona: 13, clave_api_key: 'secreto', fax: '3' })
  await before.leave()

  const { fax: _, ...present } = { ...record, nombre: 'Fletes Sur', telefono: '9' }
  const later = await openForm(present)
  await waitFor(() => expect(later.form().fields.giro).toBe('Carga'))
  // `telefono` went from 1 to 2 here and to 9 on the record: the typed 2 stays and the error names
  // the 9. `nombre` was left alone and follows.
  expect(later.form().fields).toEqual({ ...present, telefono: '2', giro: 'Carga', zona: 13 })
  expect(later.form().errors).toEqual({ telefono: expect.stringContaining('a «9»') })

  act(() => later.form().draft?.discard())
  expect(later.form().fields).toEqual(present)
  await later.leave()
  const last = await openForm(present)
  // Nothing should arrive, and `waitFor` would pass at once on the untouched fields, so the
  // look-up gets a fixed time to go wrong.
  await act(() => new Promise(resolve => setTimeout(resolve, 300)))
  expect(last.form().fields).toEqual(present)
})

test('what was typed for one record never stands in the form of another, and comes back with its own', async () => {
  const dialog = await openForm({ motivo: '' }, { of: 1 })
  dialog.type({ motivo: 'No contesta' })
  dialog.show({ motivo: '' }, { of: 2 })
  expect(dialog.form().fields).toEqual({ motivo: '' })
  dialog.type({ motivo: 'Duplicado' })
  dialog.show({ motivo: '' }, { of: 1 })
  // No `waitFor` here: the page is the same, so the words are still in memory and are handed over
  // during the rerender.
  expect(dialog.form().fields).toEqual({ motivo: 'No contesta' })
  await dialog.leave()

  const later = await openForm({ motivo: '' }, { of: 2 })
  await waitFor(() => expect(later.form().fields).toEqual({ motivo: 'Duplicado' }))
})

test('a newer client with a further field knows whose words it finds, whatever names the record', async () => {
  const budget = Object.fromEntries(
    ['a', 'b', 'c', 'd', 'e', 'f', 'g', 'h', 'i', 'j'].map(name => [name, '']),
  )
  const first = await openForm(budget, { of: 'negocio 1' })
  first.type({ a: 'Rack' })
  await first.leave()

  const other = await openForm(budget, { of: 'negocio 2' })
  await act(() => new Promise(resolve => setTimeout(resolve, 300)))
  expect(other.form().fields).toEqual(budget)
  await other.leave()
  // The added `k` changes the names that go into the key, so the words have to be found as those
  // of an older form, still only for `negocio 1`.
  const same = await openForm({ ...budget, k: '' }, { of: 'negocio 1' })
  await waitFor(() => expect(same.form().fields).toMatchObject({ a: 'Rack' }))
})
