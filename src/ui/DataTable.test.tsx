/*
 * Checks that `DataTable` ties a row's inner state to its record, not its position, and that rows
 * open by keyboard. Both tests build their table through one helper, and `Note` supplies the state
 * that could get lost.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { type Column, DataTable } from '@/ui/DataTable'

type Person = { id: number; name: string }

function Note({ person }: { person: Person }) {
  const [isOpen, setOpen] = useState(false)
  // The input is uncontrolled, so typed text lives in its DOM element alone and survives only
  // while that element stays mounted.
  return isOpen ? (
    <input aria-label={`Nota para ${person.name}`} />
  ) : (
    <button type="button" onClick={() => setOpen(true)}>
      Anotar
    </button>
  )
}

const COLUMNS: Column<Person>[] = [
  { key: 'name', header: 'Nombre', cell: ({ name }) => name },
  { key: 'note', header: '', hasButtons: true, cell: person => <Note person={person} /> },
]

/**
 * The id is the first letter's code, "Berta" giving 66, so names within one table need different
 * initials.
 */
const table = (names: string[], onOpen?: (person: Person) => void) => (
  <DataTable
    label="Personas"
    rows={names.map(name => ({ id: name.charCodeAt(0), name }))}
    rowKey={({ id }) => id}
    columns={COLUMNS}
    onOpen={onOpen}
    empty="Nadie"
  />
)

it('keeps what is open in a row with its record, whatever comes before it or takes its place', async () => {
  const { rerender } = render(table(['Berta', 'Carla']))
  await userEvent.click(screen.getAllByRole('button', { name: 'Anotar' })[0]!)
  await userEvent.type(screen.getByLabelText('Nota para Berta'), 'Llamar')

  rerender(table(['Ana', 'Berta', 'Carla']))
  expect(screen.getByLabelText('Nota para Berta')).toHaveValue('Llamar')

  // Berta's record is gone and Diego, id 68, is new: he must not inherit her open note.
  rerender(table(['Ana', 'Diego']))
  expect(screen.queryByRole('textbox')).toBeNull()
})

it('opens a row by keyboard, from its name', async () => {
  const open = vi.fn()
  render(table(['Berta'], open))
  // Nothing in the header takes focus here, so the first Tab reaches the name's button, ahead of
  // "Anotar".
  await userEvent.tab()
  await userEvent.keyboard('{Enter}')
  expect(open).toHaveBeenCalledExactlyOnceWith({ id: 66, name: 'Berta' })
})
