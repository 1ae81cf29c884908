import { type APIRequestContext, test as base, expect, type Page } from '@playwright/test'

import { followChannels } from './listening'
import { webhookHeaders } from './server'
import { askForServer } from './sharedServers'

export { expect }

const PASSWORD = process.env.DEMO_PASSWORD ?? 'velora-demo'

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
  /** By the channel's own name: the private form of `empresa.2` is `private-empresa.2`. */
  emit = (channel: string, event: string, data: unknown) => this.post('emit', { channel, event, data })
  /** Whether the server behaves as those of other makers do. */
  manners = (foreign: boolean) => this.post('manners', { foreign })
  clock = (offset: number) => this.post('clock', { offset })
  reset = () => this.post('reset', {})
  /** What another system tells the server, such as a merchant's message. */
  webhook = (path: string, data: object) => this.request.post(path, { data, headers: webhookHeaders })

  /** The writes that took effect since the sign-in, in order. */
  effects = async (): Promise<Effect[]> => {
    const effects: Effect[] = await (await this.request.get('/__control/effects')).json()
    return effects.filter(({ path }) => path !== '/login')
  }

  private async post(action: string, data: unknown): Promise<void> {
    const response = await this.request.post(`/__control/${action}`, { data })
    if (!response.ok()) throw new Error(`Control ${action} answered ${response.status()}`)
  }
}

export type Options = {
  /** The server behaves as those of other makers do. */
  foreign: boolean
}

type Fixtures = Options & {
  control: Control
  /** Signs a demo user in: `await signIn('agente')`; customers name their portal: `signIn('cliente', page, '/portal-soporte')`. */
  signIn: (name: string, page?: Page, portal?: string) => Promise<void>
  /** A second person's window would go on asking the server during the next test. */
  othersLeave: undefined
}

/** On a busy machine the network rests for a while before the page has asked for its menus and dialogs. */
async function hasEverything(page: Page): Promise<void> {
  await page.waitForLoadState('networkidle')
  const rest = async () => {
    const files = () => performance.getEntriesByType('resource').length
    for (let before = -1; before !== files(); ) {
      before = files()
      await new Promise(resolve => requestIdleCallback(() => setTimeout(resolve, 300), { timeout: 2000 }))
    }
  }
  // A page that is just being left needs nothing more.
  await page.evaluate(rest).catch(() => undefined)
}

/** Every test starts with the fresh demo company, on a server that no other test uses meanwhile. */
export const test = base.extend<Fixtures, { server: string }>({
  foreign: [false, { option: true }],
  server: [
    // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the pattern
    async ({}, use, { parallelIndex }) => use(await askForServer(parallelIndex)),
    { scope: 'worker', timeout: 120_000 },
  ],
  baseURL: ({ server }, use) => use(server),
  // A device that was here before keeps the client's files. Here some of them come a moment after the page.
  context: async ({ context }, use) => {
    const setOffline = context.setOffline.bind(context)
    context.setOffline = async offline => {
      if (offline) await Promise.all(context.pages().map(hasEverything))
      await setOffline(offline)
    }
    await use(context)
  },
  othersLeave: [
    async ({ browser, context }, use) => {
      await use(undefined)
      const others = browser.contexts().filter(other => other !== context)
      await Promise.all(others.map(other => other.close()))
    },
    { auto: true },
  ],
  control: async ({ request, foreign }, use) => {
    const control = new Control(request)
    await control.reset()
    if (foreign) await control.manners(true)
    await use(control)
  },
  // Before the page, so that no test starts with what another left behind.
  page: async ({ page, control: _fresh }, use) => {
    const forbidden: string[] = []
    page.on('console', message => {
      if (/Content Security Policy/.test(message.text())) forbidden.push(message.text())
    })
    await use(page)
    expect(forbidden, 'what the policy of the pages forbids').toEqual([])
  },
  signIn: ({ page }, use) =>
    use(async (name, target = page, portal = '') => {
      followChannels(target.context())
      const attempt = async () => {
        // The page itself isn't needed, only its token: that spares every test a whole client.
        const signInPage = await (await target.request.get(`${portal}/login`)).text()
        const token = signInPage.match(/name="csrf-token" content="([^"]*)"/)?.[1]
        const response = await target.request.post(`${portal}/login`, {
          headers: { 'X-CSRF-TOKEN': token ?? '' },
          data: { email: `${name}@velora.test`, password: PASSWORD },
        })
        return !response.url().endsWith('/login')
      }
      // A page that is still open goes on asking, and may get a session of its own between the two halves.
      if (!(await attempt()) && !(await attempt())) throw new Error(`${name} could not sign in`)
    }),
})
