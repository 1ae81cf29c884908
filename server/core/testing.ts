import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll } from 'vitest'
import { leaveFilled, takeFilled } from './data/filledOnce'
import { forgetWishes } from './request/control'
import { createServer, type RunningServer, type ServerOptions } from './server'
import { webhookHeaders } from './webhooks'

type PageObject = {
  component: string
  // Tests know what they asked for; screens check the types of what they get.
  // biome-ignore lint/suspicious/noExplicitAny: each page has props of its own
  props: Record<string, any>
  url: string
  version: string
}
type Method = 'POST' | 'PUT' | 'PATCH' | 'DELETE'
type Headers = Record<string, string>

/** Starts a server with a fresh demo company for the tests of one file, and ends it after them. */
export async function startTestServer(options: ServerOptions = {}) {
  const dataDir = mkdtempSync(join(tmpdir(), 'velora-'))
  const settings = { port: 0, dataDir, buildDir: join(dataDir, 'build'), control: true, ...options }
  const isFilled = takeFilled(dataDir)
  let server: RunningServer = await createServer(settings)
  if (!isFilled) leaveFilled(dataDir)
  afterAll(async () => {
    await server.close()
    // The next file's server runs in the same process.
    forgetWishes()
    rmSync(dataDir, { recursive: true, force: true })
  })
  return {
    dataDir,
    get url() {
      return server.url
    },
    /** Closes the server and starts it again on the same data. */
    async restart(changes: ServerOptions = {}) {
      await server.close()
      server = await createServer({ ...settings, port: server.port, ...changes })
    },
    visitor: () => new TestClient(server.url),
    /** What another system tells this one. */
    webhook: (path: string, body: object) =>
      new TestClient(server.url).json('POST', path, body, webhookHeaders),
    async signIn(email: string) {
      const client = new TestClient(server.url)
      await client.json('POST', '/__control/sign-in', { email: `${email}@velora.test` })
      return client
    },
    async control(action: string, body?: object) {
      const method = body === undefined ? 'GET' : 'POST'
      const response = await fetch(`${server.url}/__control/${action}`, {
        method,
        body: body && JSON.stringify(body),
      })
      return response.json()
    },
  }
}

/** Speaks to the server as a browser tab does: cookies, the page router's headers, redirects. */
export class TestClient {
  readonly cookies = new Map<string, string>()
  private address = '/'

  constructor(private readonly origin: string) {}

  /** Opens an address through the page router and gives the page object. */
  async visit(path: string, headers: Headers = {}): Promise<PageObject> {
    return this.page(await this.request('GET', path, { headers: { 'X-Inertia': 'true', ...headers } }))
  }

  /** Sends a form through the page router and gives the page that follows it. */
  async send(method: Method, path: string, body: object = {}, headers: Headers = {}): Promise<PageObject> {
    return this.page(await this.request(method, path, { body, headers: { 'X-Inertia': 'true', ...headers } }))
  }

  /** A side call for data. */
  async json(method: Method | 'GET', path: string, body?: object, headers: Headers = {}) {
    const response = await this.request(method, path, {
      body,
      headers: { Accept: 'application/json', ...headers },
    })
    const text = await response.text()
    return { status: response.status, headers: response.headers, data: text ? JSON.parse(text) : undefined }
  }

  /** One request without following where it leads. */
  async request(
    method: string,
    path: string,
    { body, headers = {} }: { body?: object; headers?: Headers } = {},
  ) {
    const isForm = body instanceof FormData
    const response = await fetch(new URL(path, this.origin), {
      method,
      redirect: 'manual',
      headers: {
        Cookie: [...this.cookies].map(([name, value]) => `${name}=${value}`).join('; '),
        Referer: this.origin + this.address,
        'X-XSRF-TOKEN': decodeURIComponent(this.cookies.get('XSRF-TOKEN') ?? ''),
        ...(body && !isForm && { 'Content-Type': 'application/json' }),
        ...headers,
      },
      body: isForm ? body : body && JSON.stringify(body),
    })
    for (const cookie of response.headers.getSetCookie()) {
      const [, name, value] = cookie.match(/^([^=]+)=([^;]*)/)!
      this.cookies.set(name!, value!)
    }
    return response
  }

  private async page(response: Response): Promise<PageObject> {
    const next = response.headers.get('Location')
    if (next) return this.visit(next)
    const text = await response.text()
    if (!response.headers.has('X-Inertia')) throw new Error(`No page object but ${response.status}: ${text}`)
    const page = JSON.parse(text) as PageObject
    this.address = page.url
    return page
  }
}
