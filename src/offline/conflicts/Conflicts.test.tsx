/*
 * Runs the conflicts screen against a database opened by the Device helper, from two marked
 * conflicts down to none, and checks hiddenDifferences by itself. The first test is one sequence:
 * each settlement changes the count that the next step waits for.
 */
import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import Conflicts from '@/offline/conflicts/Conflicts.screen'
import { hiddenDifferences } from '@/offline/conflicts/recordFields'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import { Device } from '@/offline/store/test/device'

// Only Head is replaced; the rest of the module stays real.
vi.mock('@inertiajs/react', async original => ({ ...(await original<object>()), Head: () => null }))
vi.stubGlobal('matchMedia', () => ({ matches: true, addEventListener() {}, removeEventListener() {} }))

const LONG = { timeout: 5000 }

test('each conflict shows both versions, and is settled in favour of one', async () => {
  const db = await new Device().open()
  const deals = db.table('crm_deals')
  const tickets = db.table('fs_tickets')
  const ticket = await tickets.create({ id: 901, titulo: 'Sin señal', descripcion: null })
  // `lista` is only on the server and has to appear; `_oculto` starts with an underscore and must
  // not.
  await tickets.markConflict(ticket._offline_id!, { id: 901, titulo: 'Resuelto', lista: ['a'], _oculto: 1 })
  const deal = await deals.create({ nombre: 'Renovación' })
  // No server version is passed here, which gives the card without server data.
  await deals.markConflict(deal._offline_id!)

  render(
    <OfflineDatabaseContext value={db}>
      <Conflicts />
    </OfflineDatabaseContext>,
  )
  expect(await screen.findByText('2 conflictos encontrados', undefined, LONG)).toBeVisible()
  const [ofTicket, ofDeal] = await screen.findAllByRole('article', undefined, LONG)
  expect(within(ofTicket!).getByText('Tickets Field Service')).toBeVisible()
  expect(ofTicket).toHaveTextContent('ID Servidor: 901')
  // The matcher folds white space, so JSON spread over several lines matches on one.
  expect(ofTicket).toHaveTextContent('lista: [ "a" ]')
  expect(ofTicket).not.toHaveTextContent('_oculto')
  expect(within(ofDeal!).getByText('crm_deals')).toBeVisible()
  expect(within(ofDeal!).getByText('Sin datos del servidor')).toBeVisible()

  await userEvent.click(within(ofTicket!).getByRole('button', { name: 'Usar versión servidor' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Confirmar' }))
  expect(await screen.findByText('1 conflicto encontrado', undefined, LONG)).toBeVisible()
  expect(await tickets.findById(ticket._offline_id!)).toMatchObject({
    titulo: 'Resuelto',
    _sync_status: 'synced',
  })

  // One card is left, so the button can be sought in the whole screen.
  await userEvent.click(screen.getByRole('button', { name: 'Conservar mis cambios' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Confirmar' }))
  expect(await screen.findByText('¡Sin conflictos!', undefined, LONG)).toBeVisible()
  // Keeping the local side leaves the deal `pending`: it still has to reach the server.
  expect(await deals.findById(deal._offline_id!)).toMatchObject({
    nombre: 'Renovación',
    _sync_status: 'pending',
  })
})

test('a difference beyond the first fields is shown, and one of form alone is not', () => {
  // `a` differs but is among the first five fields. 1 and true, or null and '', are the same thing
  // in two forms, and `updated_at` is no person's entry. That leaves `estado`.
  const local = { a: 1, b: 1, c: 1, d: 1, e: 1, estado: 'cerrado', activo: 1, nota: null }
  const server = { ...local, a: 2, estado: 'abierto', activo: true, nota: '', updated_at: 'x' }
  expect(hiddenDifferences(local, server)).toEqual([{ name: 'estado', local: 'cerrado', server: 'abierto' }])
})
