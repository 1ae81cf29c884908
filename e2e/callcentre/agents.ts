import type { BrowserContext, Page } from '@playwright/test'
import { expect, test } from '../support/test'

export const button = (page: Page) => page.getByRole('button', { name: 'Softphone xCALLY' })
export const panel = (page: Page) => page.getByRole('region', { name: 'Softphone' })
export const press = (page: Page, name: string) =>
  panel(page).getByRole('button', { name, exact: true }).click()

/** Keeps hold of the page's media connections, which the softphone shows to nobody. */
async function openSoftphone(page: Page) {
  await page.addInitScript(() => {
    const connections: RTCPeerConnection[] = []
    Object.assign(window, { connections })
    window.RTCPeerConnection = class extends RTCPeerConnection {
      constructor(config?: RTCConfiguration) {
        super(config)
        connections.push(this)
      }
    }
  })
  await page.goto('/notificaciones')
  await button(page).click({ timeout: 20_000 })
  await panel(page).getByText('Conectar', { exact: true }).click()
  await expect(panel(page).getByText('Conectado', { exact: true })).toBeVisible()
}

/** Stands between a softphone and the exchange. */
export type Tap = {
  /** Breaks the connection as a lost network does: the exchange may learn of it much later. */
  cut: (isKnown?: boolean) => void
  /** So many registrations find the exchange busy. */
  busy: number
  /** Answers that the far end changes the call at this moment too. */
  refusesHold: boolean
}

async function tapped(page: Page): Promise<Tap> {
  const tap: Tap = { cut: () => undefined, busy: 0, refusesHold: false }
  await page.routeWebSocket(/\/sip$/, line => {
    const exchange = line.connectToServer()
    tap.cut = (isKnown = true) => {
      void line.close({ code: 4000 })
      if (isKnown) void exchange.close({ code: 4000 })
    }
    line.onMessage(message => {
      const text = String(message)
      const isWithinCall = /^INVITE /.test(text) && /^To: .*;tag=/m.test(text)
      if (tap.refusesHold && isWithinCall) line.send(refusalOf(text, '491 Request Pending'))
      else if (tap.busy && text.startsWith('REGISTER ')) {
        tap.busy--
        line.send(refusalOf(text, '503 Service Unavailable'))
      } else exchange.send(message)
    })
  })
  return tap
}

function refusalOf(request: string, answer: string): string {
  const repeated = request.split('\r\n').filter(line => /^(Via|From|To|Call-ID|CSeq):/i.test(line))
  return [`SIP/2.0 ${answer}`, ...repeated, 'Content-Length: 0', '', ''].join('\r\n')
}

/** Signs an agent in, in a browser of their own, and connects their softphone. */
type Agent = (name: string) => Promise<Page & { tap: Tap }>
export const withAgents = test.extend<{ agent: Agent }>({
  agent: async ({ browser, baseURL, control: _fresh, signIn }, use) => {
    const contexts: BrowserContext[] = []
    await use(async name => {
      const context = await browser.newContext({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
      contexts.push(context)
      const page = await context.newPage()
      const tap = await tapped(page)
      await signIn(name, page)
      await openSoftphone(page)
      return Object.assign(page, { tap })
    })
    await Promise.all(contexts.map(context => context.close()))
  },
})
withAgents.slow()

export async function dial(page: Page, number: string) {
  await panel(page).getByPlaceholder('Número o extensión').fill(number)
  await press(page, 'Llamar')
}
export const isIdle = (page: Page) => expect(panel(page).getByPlaceholder('Número o extensión')).toBeVisible()
