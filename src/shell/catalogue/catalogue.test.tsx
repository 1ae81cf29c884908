/*
 * Drives the gear button and its dialog as a user would, against a stubbed fetch. The first test
 * walks through creating, renaming and deleting, with refusals in between, inside a form that must
 * not be sent. The second checks that the time of the last known change goes out with the first
 * save and not with the one after a refusal. Tags plays the page that owns the list.
 */
import { render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { CatalogueButton } from '@/shell/catalogue/CatalogueButton'
import type { Catalogue, Row } from '@/shell/catalogue/catalogue'
import { Dialog } from '@/ui/Dialog'

beforeAll(Dialog.fetch)

/**
 * vi.mock is moved above the imports, so the spy it uses has to be hoisted as well. Success and
 * error share this one spy, so the last call is the last message of either sort.
 */
const said = vi.hoisted(() => vi.fn())
vi.mock('@/ui/toast', async load => ({
  ...(await load<object>()),
  appToast: { success: said, error: said },
}))
// Each test puts its own server behind fetch, which must not reach the next.
afterEach(() => vi.unstubAllGlobals())

const TAGS: Catalogue = {
  address: '/etiquetas',
  gear: 'Gestionar etiquetas',
  title: 'Etiquetas',
  description: 'Las de los clientes.',
  emptyText: 'No hay etiquetas',
  addText: 'Agregar etiqueta',
  createText: 'Crear etiqueta',
  done: { created: 'Creada', updated: 'Actualizada', deleted: 'Eliminada' },
  failed: { load: 'No cargó', save: 'No se guardó', remove: 'No se eliminó' },
  fields: [
    { name: 'nombre', label: 'Nombre', needed: 'Falta el nombre' },
    { name: 'color', label: 'Color', kind: 'color', start: '#00ff00', swatches: [] },
  ],
}

/** Keeps tags as the server would; those in use can't go, and names are unique. */
function tagServer() {
  // Replaced on each change and never altered in place, so the array returned at the end stays the
  // starting list of two.
  let tags = [
    { id: 1, nombre: 'Urgente', color: '#ff0000' },
    { id: 2, nombre: 'Banco', color: '#0000ff' },
  ]
  const refusal = (body: object) => Response.json(body, { status: 422 })
  vi.stubGlobal('fetch', async (url: string, { method, body }: RequestInit) => {
    // '/etiquetas/2' splits into '', 'etiquetas' and '2', giving 2. Without an id the result is
    // NaN, which is falsy and equals no tag's id.
    const id = Number(url.split('/')[2])
    const sent = body ? JSON.parse(String(body)) : undefined
    if (method === 'GET') return Response.json({ data: tags })
    if (method === 'DELETE') {
      // Urgente stands for an entry in use, so its deletion is refused with a message and no field
      // errors.
      if (id === 1) return refusal({ message: 'La usan 12 clientes.' })
      tags = tags.filter(tag => tag.id !== id)
      return Response.json({ success: true })
    }
    // The tag being changed may keep its own name; for a new one, NaN makes every tag count.
    if (tags.some(tag => tag.nombre === sent.nombre && tag.id !== id))
      return refusal({ message: 'Revisa.', errors: { nombre: ['Ya existe.'] } })
    // The fixed id 3 is free because the test creates a single tag.
    tags = id ? tags.map(tag => (tag.id === id ? { id, ...sent } : tag)) : [...tags, { id: 3, ...sent }]
    return Response.json({ success: true })
  })
  return tags
}

function Tags({ stored, onChange }: { stored: Row[]; onChange: (rows: Row[]) => void }) {
  const [tags, setTags] = useState(stored)
  // Feeds the fresh list back as rows, closing the loop that a real select would.
  const change = (rows: Row[]) => {
    onChange(rows)
    setTags(rows)
  }
  return <CatalogueButton of={TAGS} rows={tags} onChange={change} />
}

test('the list beside a select grows, changes and shrinks without sending the form around it', async () => {
  const user = userEvent.setup()
  const stored = tagServer()
  // Watches the outer form; the default is prevented because the test environment has no page to
  // load.
  const send = vi.fn(event => event.preventDefault())
  const lists: number[] = []
  render(
    <form onSubmit={send}>
      <Tags stored={stored} onChange={rows => lists.push(rows.length)} />
    </form>,
  )
  const press = (name: string) => user.click(screen.getByRole('button', { name }))
  await press('Gestionar etiquetas')
  // Waits for the name to appear, so it also serves as the check that the reload has come through.
  const row = async (name: string) => (await screen.findByText(name)).closest('li')!

  await press('Agregar etiqueta')
  // Nothing is typed yet, so the form's own check answers before any request.
  await press('Crear etiqueta')
  expect(screen.getByText('Falta el nombre')).toBeVisible()
  await user.type(screen.getByLabelText(/Nombre/), 'Banco{Enter}')
  expect(await screen.findByText('Ya existe.')).toBeVisible()
  // The refused text is still in the input, so this adds to it and makes Banco del Sur.
  await user.type(screen.getByLabelText(/Nombre/), ' del Sur{Enter}')
  await row('Banco del Sur')

  // A string name matches in full, so the button for Banco del Sur isn't hit.
  await press('Editar Banco')
  await user.clear(screen.getByLabelText(/Nombre/))
  await user.type(screen.getByLabelText(/Nombre/), 'Retail{Enter}')
  await row('Retail')

  await press('Eliminar Urgente')
  await press('Sí, eliminar Urgente')
  await waitFor(() => expect(said).toHaveBeenLastCalledWith('No se eliminó', 'La usan 12 clientes.'))
  // A refused deletion leaves its question open.
  expect(within(await row('Urgente')).getByText('¿Eliminar?')).toBeVisible()
  await press('Eliminar Retail')
  await press('Sí, eliminar Retail')
  await waitFor(() => expect(screen.queryByText('Retail')).toBeNull())
  // Creating gives 3, renaming 3 and deleting 2. The refused attempts add nothing, since only a
  // successful write is followed by a reload.
  expect(lists).toEqual([3, 3, 2])
  expect(send).not.toHaveBeenCalled()
})

test('whoever changes an entry that a colleague has changed reads of it once', async () => {
  const user = userEvent.setup()
  // Collects the header of each write; the first is refused and later ones are accepted.
  const known: (string | null)[] = []
  const tag = { id: 1, nombre: 'Urgente', color: '#ff0000', updated_at: '2027-01-02T12:00:00.000Z' }
  vi.stubGlobal('fetch', async (_: string, { method, headers }: RequestInit) => {
    if (method === 'GET') return Response.json({ data: [tag] })
    known.push(new Headers(headers).get('X-Page-Made-At'))
    return known.length > 1
      ? Response.json({ success: true })
      : Response.json({ errors: { nombre: ['Ana lo cambió.'] } }, { status: 422 })
  })
  render(<Tags stored={[tag]} onChange={() => {}} />)
  await user.click(screen.getByRole('button', { name: 'Gestionar etiquetas' }))
  await user.click(await screen.findByRole('button', { name: 'Editar Urgente' }))
  await user.type(screen.getByLabelText(/Nombre/), ' hoy{Enter}')
  expect(await screen.findByText('Ana lo cambió.')).toBeVisible()
  // Saves again with the typed text unchanged, which now counts as deliberate.
  await user.click(screen.getByRole('button', { name: 'Guardar Cambios' }))
  await waitFor(() => expect(said).toHaveBeenLastCalledWith('Actualizada'))
  // The null shows that the second save left the header out altogether.
  expect(known).toEqual([tag.updated_at, null])
})
