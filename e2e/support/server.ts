import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const WEBHOOK_SECRET = 'known-to-tests'
export const webhookHeaders = { 'X-Webhook-Secret': WEBHOOK_SECRET }

const PATIENCE = 110_000

export type OwnServer = { url: string; stop(): void }

/** A server process with a fresh demo company, which nobody else uses. */
export async function startServer(port: number, onEnd = () => {}): Promise<OwnServer> {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-test-'))
  const server = spawn(process.execPath, ['--import', 'tsx', 'e2e/support/ownServer.ts'], {
    env: {
      ...process.env,
      PORT: String(port),
      DATA_DIR: dataDir,
      VELORA_CONTROL: '1',
      WEBHOOK_SECRET,
    },
    stdio: ['pipe', 'ignore', 'inherit'],
  }).once('exit', onEnd)
  const url = `http://localhost:${port}`
  const stop = () => {
    server.kill()
    rmSync(dataDir, { recursive: true, force: true })
  }
  try {
    await untilReady(url, server)
  } catch (error) {
    stop()
    throw error
  }
  return { url, stop }
}

async function untilReady(url: string, server: ChildProcess): Promise<void> {
  // A loaded machine takes its time to read the whole server.
  for (const end = Date.now() + PATIENCE; Date.now() < end; ) {
    if (server.exitCode !== null) throw new Error(`The server stopped with code ${server.exitCode}`)
    try {
      if ((await fetch(`${url}/login`)).ok) return
    } catch {
      // Not listening yet.
    }
    await new Promise(resolve => setTimeout(resolve, 100))
  }
  throw new Error('The server did not start')
}
