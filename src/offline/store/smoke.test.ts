/*
 * Takes one ticket through a local creation, a synchronisation and a restart, printing what each
 * stage holds, so it fails when a call throws.
 */
import { expect, test, vi } from 'vitest'
import { Device } from './test/device'

test('smoke', async () => {
  // Any field service address, written to or read, gets the same ticket 5.
  vi.stubGlobal('fetch', async (url: string) => new Response(JSON.stringify(url.includes('fieldservice') ? {fs_tickets: [{id: 5, titulo: 'x', updated_at: '2024-01-01T00:00:00.000Z'}]} : {}), {headers: {'Content-Type': 'application/json'}}))
  const device = new Device()
  const db = await device.open()
  const t = db.table('fs_tickets')
  const r = await t.create({ titulo: 'Hola' })
  console.log(r, await db.getSyncStatus())
  console.log(await db.sync())
  const again = await device.kill()
  console.log(await again.table('fs_tickets').find())
  console.log(await again.execute('select * from _settings where key != ?', ['schema']))
})
