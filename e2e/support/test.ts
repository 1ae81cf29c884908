import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type APIRequestContext, test as base, type Page } from '@playwright/test'

export { expect } from '@playwright/test'

const PASSWORD = process.env.DEMO_PASSWORD ?? 'velora-demo'
const FIRST_PORT = Number(process.env.TEST_PORT ?? 8900)

type Fault = {
  method?: string
  path: string
  status?: number
  delay?: number
  drop?: boolean
  times?: number
}
type Effect = { method: string; path: string; body: unknown; user: number | null; at: string }

/** What a test can do to the server behind the client's back. */
class Control {
  constructor(private readonly request: APIRequestContext) {}

  fault = (fault: Fault) => this.post('fault', fault)
  emit = (channel: string, event: string, data: unknown) => this.post('emit', { channel, event, data })
  clock = (offset: number) => this.post('clock', { offset })
  reset = () => this.post('reset', {})

  /** The writes that took effect, in order. */
  effects = async (): Promise<Effect[]> => (await this.request.get('/__control/effects')).json()

  private async post(action: string, data: unknown): Promise<void> {
    const response = await this.request.post(`/__control/${action}`, { data })
    if (!response.ok()) throw new Error(`Control ${action} answered ${response.status()}`)
  }
}

type Fixtures = {
  control: Control
  /** Signs a demo user in: `await signIn('agente')`. */
  signIn: (name: string, page?: Page) => Promise<void>
}

/** Every test starts with the fresh demo company, on a server that only its worker uses. */
export const test = base.extend<Fixtures, { server: string }>({
  server: [
    // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the pattern
    async ({}, use, { workerIndex }) => {
      const port = FIRST_PORT + workerIndex
      const dataDir = mkdtempSync(join(tmpdir(), 'velora-test-'))
      const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
        env: { ...process.env, PORT: String(port), DATA_DIR: dataDir, VELORA_CONTROL: '1' },
        stdio: ['ignore', 'ignore', 'inherit'],
      })
      const address = `http://localhost:${port}`
      await untilReady(address, server)
      await use(address)
      server.kill()
      rmSync(dataDir, { recursive: true, force: true })
    },
    { scope: 'worker', timeout: 60_000 },
  ],
  baseURL: ({ server }, use) => use(server),
  control: async ({ request }, use) => {
    const control = new Control(request)
    await control.reset()
    await use(control)
  },
  // Before the page, so that no test starts with what another left behind.
  page: async ({ page, control: _fresh }, use) => use(page),
  signIn: ({ page }, use) =>
    use(async (name, target = page) => {
      await target.goto('/login')
      const token = await target.locator('meta[name="csrf-token"]').getAttribute('content')
      const response = await target.request.post('/login', {
        headers: { 'X-CSRF-TOKEN': token ?? '' },
        data: { email: `${name}@velora.test`, password: PASSWORD },
      })
      if (!response.url().endsWith('/dashboard')) throw new Error(`${name} could not sign in`)
    }),
})

async function untilReady(address: string, server: ChildProcess): Promise<void> {
  for (let attempt = 0; attempt < 200; attempt++) {
    if (server.exitCode !== null) throw new Error(`The server stopped with code ${server.exitCode}`)
    try {
      if ((await fetch(`${address}/login`)).ok) return
    } catch {
      // Not listening yet.
    }
    await new Promise(resolve => setTimeout(resolve, 100))
  }
  throw new Error('The server did not start')
}
