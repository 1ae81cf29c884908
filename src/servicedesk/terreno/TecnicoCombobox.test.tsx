/*
 * Checks which text the closed picker shows for a value, and what the open one offers, finds and
 * reports.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { TecnicoCombobox } from '@/servicedesk/terreno/TecnicoCombobox'

const user = userEvent.setup()
const trigger = () => screen.getByRole('combobox', { name: /^Seleccionar/ })

/**
 * One id is a number and the other is text, and the cases below cross them: the text '7' has to
 * find the number 7, and the number 8 the text '8'.
 */
const tecnicos = [
  { id: 7, name: 'Ángela Soto' },
  { id: '8', name: 'Diego Riquelme' },
]

it.each([
  ['7', 'Ángela Soto'],
  [8, 'Diego Riquelme'],
  ['all', 'Todos'],
  ['sin_asignar', 'Sin asignar'],
  ['99', 'Seleccionar técnico...'],
  ['', 'Seleccionar técnico...'],
])('shows %j as %s', (value, text) => {
  render(<TecnicoCombobox tecnicos={tecnicos} value={value} onChange={() => {}} />)
  expect(trigger()).toHaveTextContent(text)
})

it('offers what it is told to, and gives ids as text', async () => {
  const choose = vi.fn()
  render(<TecnicoCombobox tecnicos={tecnicos} onChange={choose} includeAll includeSinAsignar={false} />)
  await user.click(trigger())
  await screen.findAllByRole('option')
  const offered = screen.getAllByRole('option').map(option => option.textContent)
  expect(offered).toEqual(['Todos', 'Ángela Soto', 'Diego Riquelme'])
  // Typed without its accent, the name must still be found. `getByRole` on the next line throws
  // unless exactly one option is left.
  await user.type(screen.getByPlaceholderText('Buscar técnico...'), 'angela')
  await user.click(screen.getByRole('option'))
  expect(choose).toHaveBeenCalledExactlyOnceWith('7')
})
