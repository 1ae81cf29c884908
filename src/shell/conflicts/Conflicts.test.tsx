/*
 * Runs the conflicts screen against a test device's database and checks both what is shown and
 * what is stored afterwards. Records are first brought into conflict or refusal through the
 * table's own methods, then settled by clicks as a user would. The comparison of fields is tested
 * alone, without rendering.
 */
import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'
import { comparedFields } from '@/offline/conflicts/recordFields'
import { OfflineDatabaseContext } from '@/offline/hooks/offlineDatabaseContext'
import { Device } from '@/offline/store/test/device'
import Conflicts from '@/shell/conflicts/Conflicts.screen'
import { AskDialog } from '@/ui/ask'

// Everything else of the library stays real; only the page head and the page's props are replaced,
// as no Inertia app surrounds the screen here.
vi.mock('@inertiajs/react', async original => ({
  ...(await original<object>()),
  Head: () => null,
  usePage: () => ({ props: {} }),
}))
// Every media query matches, and its changes are never announced.
vi.stubGlobal('matchMedia', () => ({ matches: true, addEventListener() {}, removeEventListener() {} }))

const LONG = { timeout: 5000 }

test('each conflict shows both versions, and is settled in favour of one', async () => {
  const db = await new Device().open()
  const deals = db.table('crm_deals')
  const tickets = db.table('fs_tickets')
  const ticket = await tickets.create({ id: 901, titulo: 'Sin señal', descripcion: null })
  // The list and the underscored field are there for the display: the first must appear as JSON,
  // the second not at all.
  await tickets.markConflict(ticket._offline_id!, { id: 901, titulo: 'Resuelto', lista: ['a'], _oculto: 1 })
  const deal = await deals.create({ nombre: 'Renovación' })
  // Without a server version, for the card that has only one side.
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
  expect(ofTicket).toHaveTextContent('Lista: [ "a" ]')
  expect(ofTicket).not.toHaveTextContent('_oculto')
  // This table shows under its raw name, unlike the tickets above.
  expect(within(ofDeal!).getByText('crm_deals')).toBeVisible()
  expect(within(ofDeal!).getByText('Sin datos del servidor')).toBeVisible()

  await userEvent.click(within(ofTicket!).getByRole('button', { name: 'Usar versión servidor' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Confirmar' }))
  expect(await screen.findByText('1 conflicto encontrado', undefined, LONG)).toBeVisible()
  // The server's title has replaced the local one, and nothing is left to send.
  expect(await tickets.findById(ticket._offline_id!)).toMatchObject({
    titulo: 'Resuelto',
    _sync_status: 'synced',
  })

  // One card is left, so the button can be sought on the whole screen.
  await userEvent.click(screen.getByRole('button', { name: 'Conservar mis cambios' }))
  await userEvent.click(await screen.findByRole('button', { name: 'Confirmar' }))
  expect(await screen.findByText('¡Sin conflictos!', undefined, LONG)).toBeVisible()
  // Keeping the local version puts the record back in line to be sent.
  expect(await deals.findById(deal._offline_id!)).toMatchObject({
    nombre: 'Renovación',
    _sync_status: 'pending',
  })
})

test('what only one side knows is shown before it is given up, and a difference of form alone is none', () => {
  const local = { a: 1, b: 1, c: 1, d: 1, e: 1, f: 1, activo: 1, vacio: null, nota: 'Llave en portería' }
  // Differs in a, lacks nota and alone knows correo. The pairs 1 and true, null and '' differ in
  // form only.
  const server = { ...local, nota: undefined, a: 2, activo: true, vacio: '', correo: 'x', updated_at: 'x' }
  const fields = comparedFields(local, server)
  // Capitals stand for isDifferent. The three differences come first, followed by just two of the
  // equal fields, b and c; updated_at is left out although only the server has it.
  expect(fields.map(({ name, isDifferent }) => (isDifferent ? name.toUpperCase() : name))).toEqual([
    'A',
    'NOTA',
    'CORREO',
    'b',
    'c',
  ])
})

test('a change that the server refused says why, and is put right or given up', async () => {
  const db = await new Device().open()
  const tickets = db.table('fs_tickets')
  const first = await tickets.create({ titulo: 'Sin señal' })
  const second = await tickets.create({ titulo: 'Duplicado' })
  for (const { _offline_id } of [first, second])
    await tickets.noteRefusal(_offline_id!, 'El título debe nombrar el equipo.')
  // Keeps the corrected record from being sent, so that its pending state can be checked.
  vi.spyOn(db, 'sync').mockResolvedValue({ skipped: true })
  render(
    <OfflineDatabaseContext value={db}>
      <Conflicts />
      <AskDialog />
    </OfflineDatabaseContext>,
  )
  const [one, other] = await screen.findAllByRole('article', undefined, LONG)
  expect(one).toHaveTextContent('El título debe nombrar el equipo.')
  const title = within(one!).getByLabelText('Título')
  await userEvent.clear(title)
  await userEvent.type(title, 'Router sin señal')
  await userEvent.click(within(one!).getByRole('button', { name: 'Enviar de nuevo' }))
  // The click doesn't wait for the write, so the stored record is asked until it fits.
  await vi.waitFor(async () =>
    expect(await tickets.findById(first._offline_id!)).toMatchObject({
      titulo: 'Router sin señal',
      _refusal: null,
      _sync_status: 'pending',
    }),
  )
  await userEvent.click(within(other!).getByRole('button', { name: 'Descartar' }))
  // The card has a button of the same name, so the search stays within the question.
  await userEvent.click(
    within(await screen.findByRole('alertdialog', undefined, LONG)).getByText('Descartar'),
  )
  await vi.waitFor(async () => expect(await tickets.findById(second._offline_id!)).toBeNull())
  expect(await screen.findByText('¡Sin conflictos!', undefined, LONG)).toBeVisible()
}, 15_000)
