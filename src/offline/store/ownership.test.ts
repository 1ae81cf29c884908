/*
 * Plays people taking turns on one device, closing the database before the next one opens it. What
 * each finds locally and what has reached the rig's server by then show that unsent rows follow
 * their owner.
 */
import { expect, test } from 'vitest'
import { setUpRig } from './test/rig'

const rig = setUpRig()
const ANA = { userId: 1, empresaId: 1 }
const LUIS = { userId: 2, empresaId: 1 }

test('what one person left unsent is neither shown to the next nor sent for them, and comes back', async () => {
  rig.server.put('fs_tickets', { titulo: 'De la oficina' })
  let db = await rig.device.open(ANA)
  await db.sync()
  await db.table('fs_tickets').create({ titulo: 'De Ana' })
  await db.table('crm_empresas').create({ nombre: 'Cliente de Ana' })
  await db.close()

  db = await rig.device.open(LUIS)
  expect(await db.exportData()).toEqual({})
  await db.sync()
  expect(rig.server.rows('fs_tickets')).toHaveLength(1)
  expect(await db.table('fs_tickets').count()).toBe(1)
  await db.close()

  db = await rig.device.open(ANA)
  // Read before any sync, so only what was put away is here: 'De la oficina' was already synced
  // and therefore emptied, not held.
  expect(await db.table('fs_tickets').find()).toMatchObject([{ titulo: 'De Ana', _sync_status: 'pending' }])
  await db.sync()
  expect(rig.server.rows('fs_tickets').map(row => row.titulo)).toEqual(['De la oficina', 'De Ana'])
  expect(rig.server.rows('crm_empresas')).toMatchObject([{ nombre: 'Cliente de Ana' }])
})

test('the same person in another company starts anew', async () => {
  const db = await rig.device.open(ANA)
  await db.table('fs_tickets').create({ titulo: 'De la primera' })
  await db.close()
  // Same user, other company: the owner names '1/1' and '1/5' differ, which is enough to change
  // hands.
  const other = await rig.device.open({ ...ANA, empresaId: 5 })
  expect(await other.table('fs_tickets').count()).toBe(0)
})
