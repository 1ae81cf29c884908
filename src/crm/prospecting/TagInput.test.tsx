/*
 * Drives TagInput through a small form that owns the tags, and reads them back from an output
 * element after typing, pasting, leaving the field and deleting.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { TagInput } from '@/crm/prospecting/TagInput'

function Form() {
  const [tags, setTags] = useState<string[]>([])
  return (
    <>
      <TagInput aria-label="Cargos" value={tags} onChange={setTags} />
      <output>{tags.join('|')}</output>
    </>
  )
}

it('makes tags of what is typed, pasted, or left in the field', async () => {
  const user = userEvent.setup()
  render(<Form />)
  const field = screen.getByRole('textbox', { name: 'Cargos' })
  // An output element has the role status, which is how the joined tags are found.
  const tags = () => screen.getByRole('status').textContent
  // The first Enter trims and adds, the second finds blanks alone, and the comma brings a
  // duplicate: one tag remains.
  await user.type(field, ' Gerente {Enter}  {Enter}Gerente,')
  expect(tags()).toBe('Gerente')
  expect(field).toHaveValue('')
  // A phone's keyboard tells of no keys: its comma is only seen in the text, as in one that is pasted.
  fireEvent.change(field, { target: { value: 'Jefe de Compras, , Socio' } })
  await user.type(field, 'Dueño')
  await user.tab()
  expect(tags()).toBe('Gerente|Jefe de Compras|Socio|Dueño')
  await user.type(field, '{Backspace}')
  expect(tags()).toBe('Gerente|Jefe de Compras|Socio')
})
