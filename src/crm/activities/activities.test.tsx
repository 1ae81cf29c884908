/*
 * Tests the activity card through the DOM, and `merged` and `originsOf` as plain functions.
 * `activity` builds the rows for all of them, while `fetch` and the global `route` are stubbed, so
 * no test needs a server. The card tests set their own `fetch` before they render, because the
 * card may ask for its list as soon as it mounts.
 */
import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { beforeEach, expect, it, vi } from 'vitest'
import { ActividadesCard } from '@/crm/activities/ActividadesCard'
import { originsOf } from '@/crm/activities/origins'
import { merged } from '@/crm/activities/useRecordList'
import { ACTIVITY_OWNERS, type TimelineActivity } from '@/crm/model/activities'

/**
 * An open task on deal 12 with a description of exactly 150 characters. `more` is spread last, so
 * a test overrides just the fields it cares about.
 */
const activity = (id: number, more: Partial<TimelineActivity> = {}): TimelineActivity => ({
  id,
  actividad_type: ACTIVITY_OWNERS.deal,
  actividad_id: 12,
  tipo: 'tarea',
  descripcion: 'x'.repeat(150),
  completada: false,
  archivos: [],
  created_at: '2027-01-05T12:00:00Z',
  ...more,
})
const answer = (data: unknown) => Response.json(data)

beforeEach(() => {
  vi.stubGlobal('route', (name: string, id?: number) => `/${name}/${id ?? ''}`)
})

it('shows what the page brought without asking, and sends one completion for two quick presses', async () => {
  // This promise never settles, so the first completion is still under way when the second press
  // of the double click arrives.
  const answers = vi.fn<typeof fetch>(() => new Promise(() => undefined))
  vi.stubGlobal('fetch', answers)
  // One character more than the default 150, so the two rows together pin the length from which
  // `Ver más` appears. Being a `nota`, this row must also offer no button to complete it.
  const long = activity(2, { descripcion: 'y'.repeat(151), tipo: 'nota' })
  render(<ActividadesCard entityType="deal" entityId="12" initialActividades={[activity(1), long]} />)
  expect(answers).not.toHaveBeenCalled()
  const [first, second] = screen.getAllByRole('listitem')
  expect(within(first!).queryByText('Ver más')).toBeNull()
  expect(within(second!).getByText('Ver más')).toBeVisible()
  expect(within(second!).queryByRole('button', { name: /Marcar/ })).toBeNull()

  await userEvent.dblClick(within(first!).getByRole('button', { name: 'Marcar como completada' }))
  expect(answers).toHaveBeenCalledTimes(1)
})

it('says that a timeline could not be loaded instead of calling it empty', async () => {
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('', { status: 500 })))
  render(<ActividadesCard entityType="deal" entityId={12} />)
  // `findByRole` waits for the failed answer to be drawn; the check for the empty text makes sense
  // just after that.
  const again = await screen.findByRole('button', { name: 'Reintentar' })
  expect(screen.queryByText('No hay actividades')).toBeNull()
  // Replaced before the press, so that the retry gets a good answer with no rows and the empty
  // text becomes right.
  vi.stubGlobal('fetch', () => Promise.resolve(answer({ data: [] })))
  await userEvent.click(again)
  expect(await screen.findByText('No hay actividades')).toBeVisible()
})

it('keeps what was written when an older answer comes late', () => {
  // Row 9 is new, row 1 was deleted and row 2 was completed here. The older answer still has 1 and
  // an open 2, so the result must put 9 on top, leave out 1, keep the completed 2 in its place and
  // take 3 as it came.
  const written = new Map([
    [9, activity(9)],
    [1, null],
    [2, activity(2, { completada: true })],
  ])
  const list = merged([activity(1), activity(2), activity(3)], written)
  expect(list.map(({ id, completada }) => [id, completada])).toEqual([
    [9, false],
    [2, true],
    [3, false],
  ])
})

it.each([
  ['its own activity, whatever it names', 'empresa', { actividad_id: 5, actividad_type: 'empresa' }, []],
  ['a deal of the company', 'empresa', { actividad_type: 'deal' }, ['Antenas', 'Ana Soto']],
  ['a deal of the contact', 'contacto', { actividad_type: 'deal' }, ['Antenas']],
  ['the contact of the deal', 'deal', { actividad_type: 'contacto' }, ['Ana Soto']],
  ['something else on a deal', 'deal', { actividad_type: 'empresa' }, []],
] as const)('names where an entry comes from: %s', (_, kind, { actividad_type, ...more }, names) => {
  // Deal and contact are present in every case, so a name missing from the result is due to the
  // rules of `originsOf` and not to missing data.
  const entry = activity(1, {
    ...more,
    actividad_type: ACTIVITY_OWNERS[actividad_type],
    crm_deal: { titulo: 'Antenas' },
    crm_contacto: { nombre: 'Ana', apellido: 'Soto' },
  })
  // The owner has id 5 and the default activity id 12, so just the first case, which sets 5
  // itself, is the owner's own.
  const owner = { kind, type: ACTIVITY_OWNERS[kind], id: 5 }
  expect(originsOf(entry, owner).map(({ name }) => name)).toEqual(names)
})
