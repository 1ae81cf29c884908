// @vitest-environment node
import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import { expect, it, vi } from 'vitest'
import type { Change } from './data/changes'
import { database } from './data/database'
import { sendMail } from './outbox'
import { collection, type Saved } from './records'
import { refused } from './refusals'
import { post } from './routes'
import { storeFile } from './storage'
import { startTestServer } from './testing'

type Order = { id: number; title: string; state?: string; tags?: string[] }
/**
 * The tests share these collections and the last one compares whole lists, so the two in the
 * middle remove what they made.
 */
const orders = collection<Order>('prueba_pedidos')
const notes = collection<{ id: number; text: string }>('prueba_notas')

const server = await startTestServer({
  routes: [
    post('prueba.mitad', async () => {
      const { id } = orders.create({ title: 'Half' })
      await storeFile(new File(['text'], 'a.txt'), 'prueba')
      sendMail('a@velora.test', 'Half', '')
      // A request sees its own writes before they are stored. If this failed, its error would be
      // no refusal and the 422 below wouldn't come.
      expect([orders.find(id)?.title, orders.count({ title: 'Half' })]).toEqual(['Half', 1])
      throw refused('No.')
    }),
    post('prueba.lenta', async ({ input }) => {
      const { id } = orders.first({ title: 'Shared' })!
      orders.update(id, input as Partial<Order>)
      // Keeps the transaction open after its update, so that the other request changes the same
      // record before this one is stored.
      await wait(100)
    }),
    post('prueba.varias', () => {
      const { id } = orders.create({ title: 'New' })
      orders.update(id, { state: 'open' })
      orders.remove(orders.create({ title: 'Gone' }).id)
    }),
    post('prueba.grande', () => {
      notes.create({ text: 'Big' })
      // Half a million characters need more pages than a file held at its present size can give.
      // The note is written first, so its count would show if only a part were stored.
      orders.create({ title: 'Big', tags: ['x'.repeat(500_000)] })
      return { success: true }
    }),
  ],
})
const admin = await server.signIn('admin')
const titles = () =>
  orders
    .of(2)
    .all()
    .map(({ title }) => title)

it('leaves nothing of a request that ends in a refusal: no record, no file, no mail', async () => {
  expect((await admin.json('POST', '/prueba/mitad')).status).toBe(422)
  expect(titles()).toEqual([])
  const folder = join(server.dataDir, 'storage/prueba')
  // A missing folder gives `false`, which doesn't equal `[]`: the folder has to be there and
  // empty.
  expect(existsSync(folder) && readdirSync(folder)).toEqual([])
  expect(await server.control('outbox')).not.toContainEqual(expect.objectContaining({ subject: 'Half' }))
})

it('keeps what two requests changed in one record at the same time', async () => {
  const { id } = orders.of(2).create({ title: 'Shared', state: 'new', tags: [] })
  const send = (changes: object) => admin.json('POST', '/prueba/lenta', changes)
  await Promise.all([send({ state: 'open' }), send({ tags: ['a'] })])
  // Each request sent one field. If whole records were stored, the later one would bring back
  // `state: 'new'` or `tags: []`.
  expect(orders.of(2).find(id)).toMatchObject({ state: 'open', tags: ['a'] })
  orders.of(2).remove(id)
})

it('shows nothing of what a full disk refused, and takes it once there is room', async () => {
  const complaints = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const { page_count } = database().get('PRAGMA page_count') as { page_count: number }
  // All three sends use one key: the failed one must not use it up, and the third gets its 200
  // without making a second record, as the counts of 1 show.
  const send = () => admin.json('POST', '/prueba/grande', {}, { 'Idempotency-Key': 'big' })
  const count = () => [orders.of(2).count({ title: 'Big' }), notes.of(2).count({ text: 'Big' })]

  // SQLite may now not grow the file past its present number of pages, which has the effect of a
  // full disk.
  database().exec(`PRAGMA max_page_count = ${page_count}`)
  expect((await send()).status).toBe(507)
  expect(count()).toEqual([0, 0])
  expect((await admin.visit('/areas')).props.areas.data).not.toHaveLength(0)
  database().exec(`PRAGMA max_page_count = ${page_count * 10}`)
  complaints.mockRestore()
  expect([(await send()).status, (await send()).status]).toEqual([200, 200])
  await server.restart()
  expect(count()).toEqual([1, 1])
  for (const all of [orders.of(2), notes.of(2)]) for (const { id } of all.all()) all.remove(id)
})

it('tells rules once of each record, after all that a request wrote', async () => {
  const heard: Change<Saved<Order>>[] = []
  // Nothing here takes the rules off again, so a test added below would set them off too.
  orders.afterWrite(change => {
    heard.push(change)
    notes.create({ text: `${change.action} ${change.record.title} ${change.record.state}` })
    // Would go on for ever, if it heard of it.
    if (change.action === 'created') orders.create({ title: `After ${change.record.title}` })
  })
  orders.afterWrite(({ record }) => {
    notes.create({ text: 'taken back' })
    throw new Error(`Broken by ${record.title}`)
  })
  const complaints = vi.spyOn(console, 'error').mockImplementation(() => undefined)
  await admin.json('POST', '/prueba/varias')
  expect(complaints).toHaveBeenCalledTimes(2)
  complaints.mockRestore()
  // `New` was created without a state and opened by a later update: the rule hears one change with
  // the final record, and nothing of `Gone`.
  expect(heard).toMatchObject([{ action: 'created', record: { title: 'New', state: 'open' } }])
  // The second rule's note went with its error, while the first rule's note and order stayed.
  expect(notes.of(2).all()).toMatchObject([{ text: 'created New open' }])
  expect(titles()).toEqual(['New', 'After New'])
})
