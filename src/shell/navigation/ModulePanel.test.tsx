/*
 * Checks what `ModulePanel` lists for the module it is given, how its subgroups fold and how the
 * search cuts across them. The search text lives in a small parent, and the tests type into the
 * field as a user would. Links are compared by their whole text, in order, so a badge counts as
 * part of it: "Facturación99+".
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { ModulePanel } from './ModulePanel'
import { menu } from './testMenu'

/**
 * The panel gets its search text from outside, so something must hold it between keystrokes.
 * Rerendering with another module keeps this state.
 */
function Panel({ module }: { module: string }) {
  const [text, setText] = useState('')
  return <ModulePanel navigation={menu} currentModule={module} searchQuery={text} onSearchChange={setText} />
}

const links = () => screen.queryAllByRole('link').map(link => link.textContent)
const heading = (name: string) => screen.getByRole('button', { name })

test('a subgroup of one entry needs no heading, one of several folds until the module changes', async () => {
  const { rerender } = render(<Panel module="finanzas" />)
  expect(screen.queryByRole('button', { name: 'Reportes' })).toBeNull()
  expect(links()).toEqual(['Cuentas', 'Facturación99+', 'Gastos', 'Proformas'])

  await userEvent.click(heading('Operaciones'))
  expect(links()).toEqual(['Cuentas'])

  // Going to another module and back is what unfolds Operaciones; the same component stays mounted
  // all along.
  rerender(<Panel module="crm" />)
  rerender(<Panel module="finanzas" />)
  expect(heading('Operaciones')).toHaveAttribute('aria-expanded', 'true')
})

test('searches names and subtitles, also in folded subgroups and without accents', async () => {
  render(<Panel module="finanzas" />)
  await userEvent.click(heading('Operaciones'))
  // The leading space, the capitals and the missing accent must all be ignored to find
  // "Facturación", which lies in the subgroup just folded.
  await userEvent.type(screen.getByPlaceholderText('Buscar...'), ' FACTURACION')
  expect(links()).toEqual(['Facturación99+'])
  await userEvent.clear(screen.getByPlaceholderText('Buscar...'))
  await userEvent.type(screen.getByPlaceholderText('Buscar...'), 'fact')
  // Gastos doesn't have "fact" in its name; it is found by its subtitle.
  expect(links()).toEqual(['Facturación99+', 'Gastos'])
  await userEvent.type(screen.getByPlaceholderText('Buscar...'), 'x')
  expect(screen.getByText('Sin resultados para "factx"')).toBeVisible()
  await userEvent.click(screen.getByRole('button', { name: 'Limpiar búsqueda' }))
  // Clearing the search brings the fold back: Operaciones is still closed, so Cuentas stands
  // alone.
  expect(links()).toEqual(['Cuentas'])
})

test('opens what lies outside the client in a tab that knows nothing of this one', () => {
  render(<Panel module="mipanel" />)
  const portal = screen.getByRole('link', { name: 'Acceder al Portal' })
  expect(portal).toHaveAttribute('target', '_blank')
  expect(portal).toHaveAttribute('rel', 'noopener noreferrer')
})

test('shows nothing for a page without a module', () => {
  const { container } = render(<Panel module="dashboard" />)
  expect(container).toBeEmptyDOMElement()
})
