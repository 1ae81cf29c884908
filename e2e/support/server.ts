import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const WEBHOOK_SECRET = 'known-to-tests'
export const webhookHeaders = { 'X-Webhook-Secret': WEBHOOK_SECRET }

/** A loaded machine takes its time to read the whole server. */
const PATIENCE = 110_000

export type OwnServer = { url: string; stop(): void }

/** A server process with a fresh demo company, which nobody else uses, at any free port. */
export async function startServer(onEnd = () => {}): Promise<OwnServer> {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-test-'))
  const server = spawn(process.execPath, ['--import', 'tsx', 'e2e/support/ownServer.ts'], {
    env: {
      ...process.env,
      PORT: '0',
      APP_URL: '',
      DATA_DIR: dataDir,
      VELORA_CONTROL: '1',
      WEBHOOK_SECRET,
    },
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  }).once('exit', onEnd)
  const stop = () => {
    server.kill()
    rmSync(dataDir, { recursive: true, force: true })
  }
  try {
    return { url: await addressOf(server), stop }
  } catch (error) {
    stop()
    throw error
  }
}

/** The server tells it once it listens. */
function addressOf(server: ChildProcess): Promise<string> {
  return new Promise((resolve, reject) => {
    const fail = (reason: string) => reject(new Error(`The server ${reason}`))
    setTimeout(fail, PATIENCE, 'did not start').unref()
    // What loads the sources has messages of its own.
    server.on('message', told => typeof told === 'string' && resolve(told))
    server.once('exit', code => fail(`stopped with code ${code}`))
    server.once('error', reject)
  })
}
