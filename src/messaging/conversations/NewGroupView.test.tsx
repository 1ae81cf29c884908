/*
 * Plays the making of a group from start to finish in one test: choosing people over two searches,
 * naming the group, a failed attempt and a second one that succeeds. The create spy returns
 * promises whose resolvers are collected, so the test itself decides when and how each attempt
 * ends. Each step builds on the state left by the one before.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { NewGroupView } from '@/messaging/conversations/NewGroupView'
import type { ChatContact, ChatConversation } from '@/messaging/model/chat'

// Stands in for the browser's media queries, which DOM emulations such as jsdom lack: no query
// ever matches.
vi.stubGlobal('matchMedia', () => ({ matches: false, addEventListener() {}, removeEventListener() {} }))

const camila: ChatContact = { id: 95, nombre: 'Camila Torres' }
const javiera: ChatContact = { id: 96, nombre: 'Javiera Soto' }
/**
 * Shares the id 95 with Camila on purpose, so only `es_portal` tells the two apart.
 */
const paula: ChatContact = { id: 95, nombre: 'Paula Reyes', es_portal: true }

it('keeps who was chosen over searches, and everything after a failure', async () => {
  const user = userEvent.setup()
  // One resolver per attempt, in order: index 0 ends the first, index 1 the second.
  const answers: ((group: ChatConversation | null) => void)[] = []
  const create = vi.fn(() => new Promise<ChatConversation | null>(resolve => answers.push(resolve)))
  const close = vi.fn()
  // As the chat answers, so that leaving the wizard has nothing to trip over.
  const search = vi.fn(async () => undefined)
  const view = (contactos: ChatContact[]) => (
    <NewGroupView
      contactos={contactos}
      cargando={false}
      onBuscar={search}
      onCrearGrupo={create}
      onCerrar={close}
    />
  )
  const { rerender } = render(view([camila, paula]))
  expect(search).toHaveBeenCalledExactlyOnceWith('')
  // A customer's number is a colleague's too.
  expect(screen.queryByText('Paula Reyes')).toBeNull()
  await user.click(screen.getByRole('button', { name: /Camila Torres/, pressed: false }))
  await user.type(screen.getByLabelText('Buscar contacto...'), 'javi')
  // Four letters typed, yet a single further search: the calls aren't made letter by letter.
  await waitFor(() => expect(search.mock.calls).toEqual([[''], ['javi']]))
  // The new list no longer holds Camila, yet the button counts 2.
  rerender(view([javiera]))
  await user.click(screen.getByRole('button', { name: /Javiera Soto/ }))
  await user.click(screen.getByRole('button', { name: 'Siguiente (2)' }))

  const submit = screen.getByRole('button', { name: 'Crear grupo' })
  await user.type(screen.getByLabelText(/Nombre del grupo/), '  ')
  expect(submit).toBeDisabled()
  // Typed after the two spaces already there, so the field holds '  Turno noche ' and the name
  // must arrive trimmed on both sides.
  await user.type(screen.getByLabelText(/Nombre del grupo/), 'Turno noche ')
  await user.click(submit)
  expect(create).toHaveBeenCalledExactlyOnceWith('Turno noche', [95, 96], null, expect.any(String))

  // While it is under way, neither a second press nor the way back and forth makes another group.
  await user.click(screen.getByRole('button', { name: 'Volver' }))
  await user.click(screen.getByRole('button', { name: 'Siguiente (2)' }))
  expect(screen.getByRole('button', { name: 'Creando...' })).toBeDisabled()
  // Null is how a failed attempt ends. The button can be pressed again with the name and people
  // still in place, and the wizard stays open.
  answers[0]!(null)
  await user.click(await screen.findByRole('button', { name: 'Crear grupo' }))
  expect(create).toHaveBeenCalledTimes(2)
  expect(close).not.toHaveBeenCalled()
  answers[1]!({ id: 9, tipo: 'grupal', titulo: 'Turno noche' })
  await waitFor(() => expect(close).toHaveBeenCalledOnce())
})
