/*
 * Renders the panel with the shared test menu and checks folding, searching, links out of the
 * client and pages without a module. The panel takes its search text from outside, so a small
 * wrapper holds that text in state, and the helpers read the links back in page order.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { menu } from '../testMenu'
import { ModulePanel } from './ModulePanel'

function Panel({ module }: { module: string }) {
  const [text, setText] = useState('')
  return <ModulePanel navigation={menu} currentModule={module} searchQuery={text} onSearchChange={setText} />
}

/**
 * The text of a link includes its badge, hence `Facturación99+`.
 */
const links = () => [...document.querySelectorAll('a')].map(link => link.textContent)
const heading = (name: string) => screen.getByText(name).closest('button')!
const search = (text: string) =>
  fireEvent.change(screen.getByPlaceholderText('Buscar...'), { target: { value: text } })

test('a subgroup of one entry needs no heading, one of several folds until the module changes', () => {
  const { rerender } = render(<Panel module="finanzas" />)
  expect(screen.queryByText('Reportes')).toBeNull()
  expect(links()).toEqual(['Cuentas', 'Facturación99+', 'Gastos', 'Proformas'])

  fireEvent.click(heading('Operaciones'))
  expect(links()).toEqual(['Cuentas'])

  // Going to another module and back mounts the entries anew, which forgets the folded subgroup.
  rerender(<Panel module="crm" />)
  rerender(<Panel module="finanzas" />)
  expect(heading('Operaciones')).toHaveAttribute('aria-expanded', 'true')
})

test('searches names and subtitles, also in folded subgroups and without accents', () => {
  render(<Panel module="finanzas" />)
  fireEvent.click(heading('Operaciones'))
  search(' FACTURACION')
  expect(links()).toEqual(['Facturación99+'])
  search('fact')
  // "Gastos" doesn't contain "fact", so it is its subtitle that matches.
  expect(links()).toEqual(['Facturación99+', 'Gastos'])
  search('factx')
  expect(screen.getByText('Sin resultados para "factx"')).toBeVisible()
  fireEvent.click(screen.getByLabelText('Limpiar búsqueda'))
  // Operaciones is still folded: the search showed its entries without changing what was closed.
  expect(links()).toEqual(['Cuentas'])
})

test('opens what lies outside the client in a tab that knows nothing of this one', () => {
  render(<Panel module="mipanel" />)
  const portal = screen.getByText('Acceder al Portal').closest('a')
  expect(portal).toHaveAttribute('target', '_blank')
  expect(portal).toHaveAttribute('rel', 'noopener noreferrer')
})

test('shows nothing for a page without a module', () => {
  const { container } = render(<Panel module="dashboard" />)
  expect(container).toBeEmptyDOMElement()
})
