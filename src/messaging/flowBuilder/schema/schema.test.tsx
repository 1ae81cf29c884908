/*
 * Checks the form made from a schema and the hook behind it: what an edit stores, what is shown
 * without being stored, and what remains when the server cannot be reached. The form is tested
 * with a schema passed in, so only the last test has to replace fetch.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { getNodeColorClasses } from '@/messaging/flowBuilder/schema/colors'
import {
  ConfigSchemaField,
  DynamicNodeConfigurator,
} from '@/messaging/flowBuilder/schema/DynamicNodeConfigurator'
import { useNodeRegistry } from '@/messaging/flowBuilder/schema/useNodeRegistry'

const type = (value: string) => fireEvent.change(screen.getByLabelText(/Dato/), { target: { value } })

// The field starts at '1' and no row types that, since React reports no change when the text stays
// the same.
it.each([
  ['number', '', null],
  ['number', '7', 7],
  ['text', 'a', 'a'],
  ['textarea', 'b', 'b'],
])('a field of the kind %s stores what was typed as its kind', (kind, typed, stored) => {
  const change = vi.fn()
  render(
    <ConfigSchemaField
      field={{ key: 'x', type: kind, label: 'Dato', default: 5 }}
      value="1"
      onChange={change}
    />,
  )
  type(typed)
  expect(change).toHaveBeenLastCalledWith('x', stored)
})

// The empty config is what brings up the default of 5.
it('shows a default without storing it, and says what it does not know', () => {
  const change = vi.fn()
  const number = { key: 'n', type: 'number', label: 'Dato', default: 5 }
  const odd = { key: 'o', type: 'mapa', label: 'Otro' }
  render(<DynamicNodeConfigurator nodeType="x" config={{}} onConfigChange={change} schema={[number, odd]} />)
  expect(screen.getByLabelText('Dato')).toHaveValue(5)
  expect(screen.getByText('Campo de tipo "mapa" no soportado')).toBeInTheDocument()
  expect(change).not.toHaveBeenCalled()
  expect(getNodeColorClasses('unknown')).toBe(getNodeColorClasses('gray'))
})

/**
 * Puts the hook's answers into text, as a hook needs a component to run in.
 */
function Registry() {
  const { error, isLoading, getNodeMeta } = useNodeRegistry()
  return <p>{isLoading ? 'cargando' : `${error} ${getNodeMeta('x').label}`}</p>
}

it('answers for types that it could not load', async () => {
  vi.stubGlobal('route', () => '/tipos')
  // The failed request gives the error, and the label 'x' is the type's own name.
  vi.stubGlobal('fetch', () => Promise.reject(new Error('offline')))
  render(<Registry />)
  await waitFor(() => expect(screen.getByText('Error al cargar los tipos de nodo x')).toBeInTheDocument())
  vi.unstubAllGlobals()
})
