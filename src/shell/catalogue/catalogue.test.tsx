import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { afterEach, expect, test, vi } from 'vitest'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'
import type { Catalogue } from '@/shell/catalogue/catalogue'

afterEach(() => vi.unstubAllGlobals())

const TAGS: Catalogue = {
  title: 'Etiquetas',
  addText: 'Nueva etiqueta',
  emptyText: 'Todavía no hay etiquetas.',
  fields: [
    { name: 'nombre', label: 'Nombre' },
    { name: 'color', label: 'Color', kind: 'color' },
  ],
  list: '/etiquetas',
  store: '/etiquetas',
  update: id => `/etiquetas/${id}`,
  destroy: id => `/etiquetas/${id}`,
}

/** Keeps tags as the server would; those in use can't go, and names are unique. */
function tagServer() {
  let tags = [
    { id: 1, nombre: 'Urgente', color: '#ff0000' },
    { id: 2, nombre: 'Banco', color: '#0000ff' },
  ]
  const refusal = (body: object) => Response.json(body, { status: 422 })
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    const id = Number(url.split('/')[2])
    const sent = body ? JSON.parse(String(body)) : undefined
    if (method === 'GET') return Response.json({ data: tags })
    if (method === 'DELETE') {
      if (id === 1) return refusal({ message: 'La usan 12 clientes.' })
      tags = tags.filter(tag => tag.id !== id)
      return Response.json({ success: true })
    }
    if (tags.some(tag => tag.nombre === sent.nombre && tag.id !== id))
      return refusal({ message: 'Revisa.', errors: { nombre: ['Ya existe.'] } })
    tags = id ? tags.map(tag => (tag.id === id ? { id, ...sent } : tag)) : [...tags, { id: 3, ...sent }]
    return Response.json({ success: true })
  })
}

test('the list beside a select grows, changes and shrinks without sending the form around it', async () => {
  const user = userEvent.setup()
  tagServer()
  const send = vi.fn(event => event.preventDefault())
  const changed = vi.fn()
  render(
    <form onSubmit={send}>
      <CatalogueButton of={TAGS} onChange={changed} />
    </form>,
  )
  await user.click(screen.getByRole('button', { name: 'Administrar etiquetas' }))
  const row = async (name: string) => (await screen.findByText(name)).closest('li')!

  await user.click(await screen.findByRole('button', { name: 'Nueva etiqueta' }))
  await user.type(screen.getByLabelText('Nombre'), 'Banco{Enter}')
  expect(await screen.findByText('Ya existe.')).toBeVisible()
  await user.type(screen.getByLabelText('Nombre'), ' del Sur{Enter}')
  await row('Banco del Sur')
  expect(changed).toHaveBeenCalledTimes(1)

  await user.click(screen.getByRole('button', { name: 'Editar Banco' }))
  await user.clear(screen.getByLabelText('Nombre'))
  await user.type(screen.getByLabelText('Nombre'), 'Retail{Enter}')
  await row('Retail')

  await user.click(screen.getByRole('button', { name: 'Eliminar Urgente' }))
  await user.click(within(await row('Urgente')).getByRole('button', { name: 'Eliminar' }))
  expect(await within(await row('Urgente')).findByRole('alert')).toHaveTextContent('La usan 12 clientes.')
  await user.click(screen.getByRole('button', { name: 'Eliminar Retail' }))
  await user.click(within(await row('Retail')).getByRole('button', { name: 'Eliminar' }))
  await waitFor(() => expect(screen.queryByText('Retail')).toBeNull())
  expect(changed).toHaveBeenCalledTimes(3)
  expect(send).not.toHaveBeenCalled()
})
