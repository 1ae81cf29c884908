// @vitest-environment node
import { type ChildProcess, spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { type AddressInfo, createServer } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { setTimeout as wait } from 'node:timers/promises'
import sqlite from 'node-sqlite3-wasm'
import { expect, it } from 'vitest'
import { TestClient } from '../testing'
import { exclusively } from './database'

/** `KILLS=100 npm run test:unit -- server/core/data/killed` looks longer. */
const KILLS = Number(process.env.KILLS ?? 3)
/**
 * Each has one request under way at a time, so a kill cuts off four writes at most.
 */
const WRITERS = 4
/**
 * Every restarted server takes the same port, so the client's address stays good.
 */
const PORT = await freePort()

it('a killed server has every write that it answered, each once, whole, and as often as it was repeated', {
  // A loaded machine takes its time to read the whole server.
  timeout: 120_000 * (KILLS + 1),
}, async () => {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-killed-'))
  let server = await started(dataDir)
  const client = new TestClient(`http://localhost:${PORT}`)
  await client.json('POST', '/__control/sign-in', { email: 'agente@velora.test' })

  // Only answered writes get in here, with the id that the answer gave: this is what the file must
  // hold in the end.
  const ids = new Map<string, number>()
  let repeated = 0
  let isOver = false
  const write = async () => {
    while (!isOver) {
      const titulo = randomUUID()
      // One title is tried until it's answered, and is its own idempotency key. A lost connection
      // gives `undefined` after 50 ms, and the next try counts as repeated: the first may have
      // been stored without its answer getting through.
      for (let isRepeated = false; !ids.has(titulo); isRepeated = true) {
        const reply = await client
          .json('POST', '/crm/deals', { titulo }, { 'Idempotency-Key': titulo })
          .catch(() => wait(50))
        if (reply) {
          expect(reply.status).toBe(200)
          ids.set(titulo, reply.data.deal.id)
        }
        if (reply && isRepeated) repeated++
      }
    }
  }
  const writers = Array.from({ length: WRITERS }, write)
  for (let kill = 0; kill < KILLS; kill++) {
    // 100 to 500 ms, so that the kills hit the writes at different points.
    await wait(100 + Math.random() * 400)
    await killed(server)
    server = await started(dataDir)
  }
  // Each writer still finishes its last title, so the server has to run until all of them are
  // done.
  isOver = true
  await Promise.all(writers)
  await killed(server)

  const stored = (collection: string) => rowsOf(dataDir, collection)
  const deals = stored('crm_deals').filter(({ titulo }) => ids.has(String(titulo)))
  // A lost deal lacks its pair here, a doubled one has a pair too many, and a repeated write that
  // was answered with another id doesn't match.
  expect(deals.map(({ titulo, id }) => [titulo, id]).sort()).toEqual([...ids].sort())
  const moved = stored('crm_deal_movimientos').map(({ deal_id }) => deal_id)
  // A deal and its movement are separate records: one without the other would be half a write.
  for (const { id } of deals) expect(moved.filter(one => one === id)).toHaveLength(1)
  if (process.env.KILLS) console.log(`${KILLS} kills, ${ids.size} writes, ${repeated} of them repeated`)
  rmSync(dataDir, { recursive: true, force: true })
})

function freePort(): Promise<number> {
  return new Promise(resolve => {
    // Port 0 lets the system choose. The port is let go before it's given out, so that the server
    // can take it.
    const server = createServer().listen(0, () => {
      const { port } = server.address() as AddressInfo
      server.close(() => resolve(port))
    })
  })
}

/** It ends with this process, also when a test is broken off. */
async function started(dataDir: string): Promise<ChildProcess> {
  const env = { ...process.env, PORT: String(PORT), DATA_DIR: dataDir, VELORA_CONTROL: '1' }
  const server = spawn(process.execPath, ['--import', 'tsx', 'e2e/support/ownServer.ts'], {
    env,
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
  while (server.exitCode === null) {
    const reply = await fetch(`http://localhost:${PORT}/api/app-version`).catch(() => wait(50))
    if (reply) return server
  }
  throw new Error(`The server stopped with code ${server.exitCode}`)
}

async function killed(server: ChildProcess): Promise<void> {
  // Listening comes before the signal, or the exit could be missed.
  const gone = new Promise(resolve => server.once('exit', resolve))
  server.kill('SIGKILL')
  await gone
}

function rowsOf(dataDir: string, collection: string): Record<string, unknown>[] {
  // A killed server can't remove its lock, and the database would count as locked.
  rmSync(join(dataDir, 'velora.sqlite.lock'), { recursive: true, force: true })
  const db = new sqlite.Database(join(dataDir, 'velora.sqlite'))
  exclusively(db)
  try {
    expect(db.get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' })
    const rows = db.all('SELECT data FROM records WHERE collection = ?', [collection])
    return rows.map(({ data }) => JSON.parse(String(data)))
  } finally {
    db.close()
  }
}
