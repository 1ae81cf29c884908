import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { MultiSelectSearch } from '@/ui/pickers/MultiSelectSearch'

/**
 * Mixes plain strings with an option whose value differs from its label, so the tests show which
 * of the two is used where.
 */
const COMMUNES = ['Santiago', 'San Miguel', { value: 'nunoa', label: 'Ñuñoa' }, 'Macul']

function Filter({ start, inline }: { start: string[]; inline: boolean }) {
  const [value, setValue] = useState(start)
  return (
    <>
      <MultiSelectSearch options={COMMUNES} value={value} onValueChange={setValue} inline={inline} />
      <output>{value.join(' | ')}</output>
    </>
  )
}

// The hook waits for the promise that `fetch` returns; after that each render finds the part
// loaded and draws it at once.
beforeAll(MultiSelectSearch.fetch)

// The open list is modal: what lies around it is hidden from screen readers.
const trigger = () => screen.getByRole('combobox', { name: 'Seleccionar...', hidden: true })
const searchBox = () => screen.getByPlaceholderText('Buscar...')

describe.each([
  { form: 'popover', inline: false },
  { form: 'inline', inline: true },
])('MultiSelectSearch, $form', ({ inline }) => {
  const user = userEvent.setup()
  const show = async (...start: string[]) => {
    const { container } = render(<Filter start={start} inline={inline} />)
    await user.click(trigger())
    await waitFor(() => expect(trigger()).toHaveAttribute('aria-expanded', 'true'))
    // Gives back a function and not the text, because the value has to be read anew after each
    // click.
    return () => container.querySelector('output')?.textContent
  }

  it('appends what is chosen and removes what is chosen again', async () => {
    const value = await show('Macul')
    await user.click(await screen.findByRole('option', { name: 'Santiago' }))
    await user.click(screen.getByRole('option', { name: 'Ñuñoa' }))
    // New values go to the end in the order of the clicks, not in that of the options.
    expect(value()).toBe('Macul | Santiago | nunoa')
    await user.click(screen.getByRole('option', { name: 'Santiago' }))
    expect(value()).toBe('Macul | nunoa')
  })

  it('applies bulk choices to what the search shows, and keeps the search', async () => {
    const value = await show('Macul', 'Santiago')
    // Capitals and the space at the end don't matter: both Santiago and San Miguel are found.
    await user.type(searchBox(), 'SAN ')
    expect(screen.getByText('2 resultados')).toBeVisible()
    await user.click(screen.getByText('Todos'))
    // Santiago was chosen already and isn't doubled; Macul is outside the search and stays.
    expect(value()).toBe('Macul | Santiago | San Miguel')
    expect(searchBox()).toHaveValue('SAN ')
    await user.click(screen.getByText('Ninguno'))
    expect(value()).toBe('Macul')
    await user.clear(searchBox())
    expect(screen.getByText('4 resultados')).toBeVisible()
    // Finds Ñuñoa although neither the tilde nor the capital is typed.
    await user.type(searchBox(), 'nuno')
    expect(screen.getByText('1 resultado')).toBeVisible()
    await user.type(searchBox(), 'x')
    expect(screen.getByText('No se encontraron resultados')).toBeVisible()
  })
})

it('a list within a form is searched at once, and Escape closes it alone', async () => {
  const user = userEvent.setup()
  const onEscape = vi.fn()
  document.addEventListener('keydown', onEscape)
  render(<Filter start={[]} inline />)
  await user.click(trigger())
  // Typed without a click on the search box, so this passes only if opening the list has moved the
  // focus there.
  await user.keyboard('mac')
  expect(screen.getByText('1 resultado')).toBeVisible()
  // The letters typed above reached the document too; from here on only Escape counts.
  onEscape.mockClear()
  await user.keyboard('{Escape}')
  expect(trigger()).toHaveAttribute('aria-expanded', 'false')
  expect(trigger()).toHaveFocus()
  // The key must not get as far as the document, where something around the list could close on it
  // as well.
  expect(onEscape).not.toHaveBeenCalled()
  document.removeEventListener('keydown', onEscape)
})

describe('the trigger of MultiSelectSearch', () => {
  const user = userEvent.setup()

  it('names two values, counts three, and shows a value without an option as it is', () => {
    const { rerender } = render(<MultiSelectSearch options={COMMUNES} value={['nunoa', 'Rancagua']} />)
    // Rancagua isn't among the options, so its value serves as its label. The names touch because
    // the crosses between them have no text.
    expect(trigger()).toHaveTextContent('ÑuñoaRancagua')
    rerender(<MultiSelectSearch options={COMMUNES} value={['nunoa', 'Rancagua', 'Macul']} />)
    expect(trigger()).toHaveTextContent('3 seleccionados')
  })

  it('has crosses that leave the list closed', async () => {
    const { container } = render(<Filter start={['Santiago', 'Macul']} inline={false} />)
    await user.click(screen.getByRole('button', { name: 'Quitar Santiago' }))
    expect(container.querySelector('output')).toHaveTextContent('Macul')
    await user.click(screen.getByRole('button', { name: 'Limpiar selección' }))
    expect(container.querySelector('output')).toBeEmptyDOMElement()
    expect(trigger()).toHaveAttribute('aria-expanded', 'false')
  })
})
