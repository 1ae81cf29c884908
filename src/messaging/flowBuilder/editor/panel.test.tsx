/*
 * Tests how the settings panel of a step keeps unsaved edits while the step changes around it, and
 * what it hands over on saving. `open` renders the panel and returns two helpers: `show` passes
 * newer props to the same mounted panel, and `saved` clicks the save button and reads the
 * configuration that `onSave` received. Unsaved edits are kept by step id outside the component,
 * so they have to be discarded after each test.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { NodeConfigPanel } from '@/messaging/flowBuilder/editor/NodeConfigPanel'
import { discardCopy, followed } from '@/messaging/flowBuilder/editor/workingCopy'
import type { FlowNode, VariableCatalogue } from '@/messaging/model/flows'

/**
 * The fixed id 7 is the one whose copy is discarded after each test; a step with another id would
 * leave its edits to the next test.
 */
const nodeOf = (tipo: string, configuracion = {}): FlowNode => ({
  id: 7,
  nombre: 'Paso',
  tipo,
  configuracion,
  posicion_x: 0,
  posicion_y: 0,
})
const others = [{ id: 8, nombre: 'Otro', tipo: 'fin' }]
const variablesPorCategoria: VariableCatalogue = {
  cliente: { titulo: 'Cliente', variables: [{ variable_facebook: '{{nombre}}', descripcion: 'Nombre' }] },
  crm_empresas: {
    titulo: 'Empresas',
    requiere_seleccion: true,
    variables: [{ variable_facebook: '{{empresa}}', descripcion: 'Empresa' }],
  },
}

function open(nodo: FlowNode) {
  const onSave = vi.fn()
  const panel = (nodo: FlowNode, nodosDisponibles = others) => (
    <NodeConfigPanel
      nodo={nodo}
      onSave={onSave}
      onCancel={() => undefined}
      procesando={false}
      {...{ nodosDisponibles, variablesPorCategoria }}
    />
  )
  const { rerender } = render(panel(nodo))
  return {
    show: (nodo: FlowNode, rest = others) => rerender(panel(nodo, rest)),
    saved: () => {
      fireEvent.click(screen.getByRole('button', { name: 'Guardar' }))
      // The last call counts, since a test may save several times.
      return onSave.mock.lastCall?.[0].configuracion
    },
  }
}

afterEach(() => {
  discardCopy(7)
  vi.unstubAllGlobals()
})

it('a link drawn meanwhile stands beside what is being typed, and goes with its step', () => {
  const { show, saved } = open(nodeOf('mensaje_simple', { mensaje: 'a' }))
  const type = (value: string) =>
    fireEvent.change(screen.getByLabelText(/Texto del mensaje/), { target: { value } })
  type('b')
  show(nodeOf('mensaje_simple', { mensaje: 'a', siguiente_nodo_id: 8 }))
  expect(saved()).toEqual({ mensaje: 'b', siguiente_nodo_id: 8 })
  type('c')
  // Step 8 is gone from the list as well as from the link. `onSave` is a mock that stores nothing,
  // so the props still say `a` while the typed `c` has to survive.
  show(nodeOf('mensaje_simple', { mensaje: 'a', siguiente_nodo_id: null }), [])
  expect(saved()).toEqual({ mensaje: 'c', siguiente_nodo_id: null })
})

it('branches keep their edits and take over where they lead', () => {
  const row = (etiqueta: string, nodo_destino_id: number | null) => ({ etiqueta, nodo_destino_id })
  const base = { ramas: [row('a', 8), row('b', 9)] }
  const mine = { ramas: [row('nueva', 8), row('b', 10)] }
  // Row one still led to 8 as in the base, so it takes the new null and keeps its label `nueva`.
  // Row two was led to 10 by the editor while the stored 9 didn't change, so 10 stays.
  expect(followed(mine, base, { ramas: [row('a', null), row('b', 9)] }).config).toEqual({
    ramas: [row('nueva', null), row('b', 10)],
  })
})

it('half-written JSON stays as it is, and only an object can be saved', () => {
  const { saved } = open(nodeOf('qpl_agregar_nota'))
  const area = screen.getByLabelText('Configuración (JSON)')
  // The first text doesn't parse; `null` and `5` do, but they aren't objects.
  for (const text of ['{"nota": "', 'null', '5']) {
    fireEvent.change(area, { target: { value: text } })
    expect(area).toHaveValue(text)
    expect(screen.getByText('Escribe un objeto JSON válido.')).toBeInTheDocument()
    expect(screen.getByRole('button', { name: 'Guardar' })).toBeDisabled()
  }
  fireEvent.change(area, { target: { value: '{"nota":"x"}' } })
  expect(saved()).toEqual({ nota: 'x' })
})

it('a picked record joins those of earlier visits; another type empties all', async () => {
  const registros = [{ id: 3, label: 'Polen', descripcion: '' }]
  // Both globals are replaced before the panel is opened, so the record list can be answered
  // without a server.
  vi.stubGlobal('route', () => '/registros')
  vi.stubGlobal('fetch', async () => Response.json({ registros }))
  const { saved } = open(
    nodeOf('mensaje_simple', { mensaje: 'Hola ', registros_seleccionados: { contacto: { id: 1 } } }),
  )
  fireEvent.click(screen.getByRole('button', { name: '+ Insertar Variable' }))
  fireEvent.click(await screen.findByText('{{empresa}}'))
  fireEvent.click(await screen.findByText('Polen'))
  fireEvent.click(screen.getByRole('button', { name: 'Confirmar Selección' }))
  // Each retry clicks the save button again, so the check sees the configuration as it is by then.
  // The new record goes under `empresa`, beside the `contacto` that was there.
  await waitFor(() =>
    expect(saved()).toEqual({
      mensaje: 'Hola {{empresa}}',
      registros_seleccionados: { contacto: { id: 1 }, empresa: registros[0] },
    }),
  )
  // Choosing another type drops the message and the records alike.
  fireEvent.change(screen.getByLabelText(/Tipo de Nodo/), { target: { value: 'fin' } })
  expect(saved()).toEqual({})
})
