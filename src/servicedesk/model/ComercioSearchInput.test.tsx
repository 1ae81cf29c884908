/*
 * Drives the merchant picker as a user would, by clicks and typing, while fetch and the global
 * route function are stubbed. Both tests share one fetch mock, which is set up again before each
 * of them and answers with two shops unless a test overrides it. They cover searching, choosing
 * and clearing, and the new request after a failed one.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { ComercioSearchInput } from '@/servicedesk/model/ComercioSearchInput'

const SHOPS = [
  {
    id: 1,
    codigo_comercio: 'C-1',
    nombre_fantasia: 'Panadería Sol',
    razon_social: 'Sol SpA',
    comuna: 'Ñuñoa',
  },
  { id: 2, codigo_comercio: 'C-2', nombre_fantasia: 'Farmacia Luna' },
]
const fetched = vi.fn()

beforeEach(() => {
  // A new Response is built per call, since a body can be read only once. The reset also drops a
  // one-time answer that an earlier test left unused.
  fetched.mockReset().mockImplementation(async () => Response.json(SHOPS))
  vi.stubGlobal('fetch', fetched)
  vi.stubGlobal('route', (name: string) => `/${name}`)
})

test('a merchant is found by its commune, chosen and taken away again', async () => {
  const user = userEvent.setup()
  const onChange = vi.fn()
  const onSelect = vi.fn()
  render(<ComercioSearchInput onChange={onChange} onComercioSelect={onSelect} />)

  await user.click(screen.getByRole('combobox'))
  // The text matches the first shop's commune regardless of case; the second shop has none.
  await user.type(await screen.findByPlaceholderText(/Buscar por código/), 'ñuñ')
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(1))
  await user.click(screen.getByRole('option'))
  expect(onChange).toHaveBeenLastCalledWith('C-1')
  expect(onSelect).toHaveBeenLastCalledWith(SHOPS[0])

  await user.click(screen.getByRole('button', { name: 'Quitar comercio' }))
  expect(onChange).toHaveBeenLastCalledWith('')
  expect(onSelect).toHaveBeenLastCalledWith(null)
  expect(screen.getByText('Selecciona un comercio...')).toBeVisible()
})

test('an opening after a failed answer asks again', async () => {
  const user = userEvent.setup()
  // Holds for one request only: the second opening gets the usual two shops.
  fetched.mockImplementationOnce(async () => new Response('', { status: 500 }))
  render(<ComercioSearchInput onChange={() => {}} />)
  await user.click(screen.getByRole('combobox'))
  expect(await screen.findByText('No se encontraron comercios')).toBeVisible()
  await user.keyboard('{Escape}')
  await user.click(screen.getAllByRole('combobox')[0]!)
  expect(await screen.findAllByRole('option')).toHaveLength(2)
})
