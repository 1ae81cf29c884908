/*
 * Drives the two pickers as a user would, with mouse and keys, and reads the result from roles and
 * names. `SearchableSelect` is fetched once before the tests, and both its list and its search box
 * are awaited after each opening. `EmojiPicker` runs within a small component that keeps its
 * value.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { beforeAll, describe, expect, it, vi } from 'vitest'
import { EmojiPicker } from '@/ui/pickers/EmojiPicker'
import { SearchableSelect } from '@/ui/pickers/SearchableSelect'

const user = userEvent.setup()
// Vitest waits for a promise that a hook returns, so the first click does not have to wait for the
// import.
beforeAll(SearchableSelect.fetch)
/**
 * The name comes from the placeholder and not from the choice, so the button is found with a value
 * set, too.
 */
const trigger = () => screen.getByRole('combobox', { name: /^Seleccionar/ })
const offered = () => screen.getAllByRole('option').map(option => option.textContent)

describe('SearchableSelect', () => {
  const options = [
    { value: 'cl-13', label: 'Metropolitana' },
    { value: 'cl-05', label: 'Valparaíso' },
  ]

  it('searches labels only, passes the value and starts afresh at the next opening', async () => {
    const choose = vi.fn()
    render(<SearchableSelect options={options} value="other" onValueChange={choose} />)
    expect(trigger()).toHaveTextContent('Seleccionar...')

    await user.click(trigger())
    const search = await screen.findByPlaceholderText('Buscar...')
    await waitFor(() => expect(search).toHaveFocus())
    // Both values hold 'cl-' and neither label does: a match here would mean that values are
    // searched.
    await user.type(search, 'cl-')
    expect(screen.getByText('Sin resultados')).toBeVisible()
    await user.clear(search)
    // Capitals, outer spaces and the missing accent must not matter: this still finds
    // 'Valparaíso'.
    await user.type(search, ' VALPARAI ')
    expect(offered()).toEqual(['Valparaíso'])
    await user.keyboard('{Enter}')
    expect(choose).toHaveBeenCalledExactlyOnceWith('cl-05')
    // A click on an open trigger would close it, so the next one has to wait for this.
    await waitFor(() => expect(trigger()).toHaveAttribute('aria-expanded', 'false'))

    await user.click(trigger())
    expect(await screen.findByPlaceholderText('Buscar...')).toHaveValue('')
    expect(offered()).toHaveLength(2)
  })

  it('takes letters on the closed button for a search, not for a choice', async () => {
    const choose = vi.fn()
    render(<SearchableSelect options={options} value="cl-13" onValueChange={choose} />)
    trigger().focus()
    // The first letter opens the list, and the others may come before the search box has the
    // focus. None may get lost.
    await user.keyboard('val')
    const search = await screen.findByPlaceholderText('Buscar...')
    await waitFor(() => expect(search).toHaveFocus())
    expect(search).toHaveValue('val')
    expect(offered()).toEqual(['Valparaíso'])
    expect(choose).not.toHaveBeenCalled()
  })
})

it('draws as much of a long list as can be seen, with the present choice in it, and finds the rest', async () => {
  const many = Array.from({ length: 1200 }, (_, number) => ({
    value: `${number}`,
    label: `Comercio ${number}`,
  }))
  render(<SearchableSelect options={many} value="1100" />)
  await user.click(trigger())
  await screen.findByPlaceholderText('Buscar...')
  expect(offered().length).toBeLessThan(100)
  expect(offered()).toContain('Comercio 1100')
  // Of the numbers 0 to 1199 only the last holds these four digits, and it was not among the
  // entries drawn at first.
  await user.type(screen.getByPlaceholderText('Buscar...'), '1199')
  expect(offered()).toEqual(['Comercio 1199'])
})

/**
 * Keeps the value as a form does, so that a choice comes back and can be seen as marked.
 */
function Icon() {
  const [value, setValue] = useState('')
  return <EmojiPicker value={value} onChange={setValue} />
}

describe('EmojiPicker', () => {
  const open = async () => {
    await user.click(screen.getByRole('button', { name: /Cambiar/ }))
    await screen.findByRole('region', { name: 'Frecuentes' })
  }

  it('gives the exact sequence, and marks it in every section that has it', async () => {
    render(<Icon />)
    expect(screen.getByRole('button', { name: /^📝 ?Cambiar$/ })).toBeVisible()
    await open()
    // An empty value shows 📝 on the button, yet nothing counts as chosen.
    expect(screen.queryAllByRole('button', { pressed: true })).toHaveLength(0)
    expect(screen.getByRole('button', { name: '👩\u200d⚕\ufe0f' })).toBeInTheDocument()
    await user.click(screen.getAllByRole('button', { name: '\u2699\ufe0f' })[0]!)
    expect(screen.getByRole('button', { name: /^\u2699\ufe0f ?Cambiar$/ })).toBeVisible()
    await open()
    // The same emoji stands in two sections, which is also why the first of several was pressed
    // above.
    expect(screen.getAllByRole('button', { pressed: true })).toHaveLength(2)
  })

  it('finds by word, offers everything for an unknown one, and takes what is written by hand', async () => {
    render(<Icon />)
    await open()
    const search = screen.getByPlaceholderText('Buscar emoji...')
    await user.type(search, 'Flété')
    const results = () => screen.getByRole('region', { name: 'Resultados' }).querySelectorAll('button')
    expect([...results()].map(button => button.textContent)).toEqual(['🚛'])
    // This is added to the word already there, and 'Flétézz' finds nothing: all 114 are offered
    // instead of an empty region.
    await user.type(search, 'zz')
    expect(results()).toHaveLength(114)
    await user.type(screen.getByPlaceholderText('📝 o fas fa-home'), 'fas fa-home')
    expect(screen.getByRole('button', { name: /^fas fa-home ?Cambiar$/ })).toBeInTheDocument()
  })
})
