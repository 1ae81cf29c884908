import type { BrowserContext, Page } from '@playwright/test'
import { withInventedMedia } from '../support/inventedMedia'
import { expect, test } from '../support/test'

test.use({
  launchOptions: withInventedMedia,
})

const button = (page: Page) => page.getByRole('button', { name: 'Softphone xCALLY' })
const panel = (page: Page) => page.getByRole('region', { name: 'Softphone' })
const press = (page: Page, name: string) => panel(page).getByRole('button', { name, exact: true }).click()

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

/** How much sound has come from the far end so far. */
const heard = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = window as unknown as { connections: RTCPeerConnection[] }
    const stats = await connections.at(-1)!.getStats()
    return [...stats.values()].find(({ type }) => type === 'inbound-rtp')?.totalAudioEnergy ?? 0
  })

/** The browser's false microphone beeps every second, far louder than this; silence leaves a trace far below. */
const A_SOUND = 0.001

const expectSound = (page: Page, isSound: boolean) =>
  expect(async () => {
    const before = await heard(page)
    await page.waitForTimeout(1_100)
    expect((await heard(page)) - before > A_SOUND).toBe(isSound)
  }).toPass({ timeout: 20_000 })

const hears = (page: Page) => expectSound(page, true)
const hearsNothing = (page: Page) => expectSound(page, false)

/** Signs an agent in, in a browser of their own, and connects their softphone. */
type Agent = (name: string) => Promise<Page>
const withAgents = test.extend<{ agent: Agent }>({
  agent: async ({ browser, baseURL, control: _fresh, signIn }, use) => {
    const contexts: BrowserContext[] = []
    await use(async name => {
      const context = await browser.newContext({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
      contexts.push(context)
      const page = await context.newPage()
      await signIn(name, page)
      await openSoftphone(page)
      return page
    })
    await Promise.all(contexts.map(context => context.close()))
  },
})
withAgents.slow()

async function dial(page: Page, number: string) {
  await panel(page).getByPlaceholder('Número o extensión').fill(number)
  await press(page, 'Llamar')
}
const isIdle = (page: Page) => expect(panel(page).getByPlaceholder('Número o extensión')).toBeVisible()

withAgents(
  'a call is answered, muted and held, and goes on while its agent visits other screens',
  async ({ agent }) => {
    const [felipe, camila] = await Promise.all([agent('agente'), agent('coordinador')])
    const rings = () => expect(panel(camila).getByText('Felipe Contreras')).toBeVisible()
    await dial(felipe, '202')
    await rings()
    await press(felipe, 'Colgar')
    await isIdle(camila)
    await dial(felipe, '202')
    await press(camila, 'Rechazar')
    await isIdle(felipe)

    await dial(felipe, ' 202 ')
    await rings()
    await press(camila, 'Contestar')
    await expect(panel(felipe).getByRole('timer')).toBeVisible()
    await Promise.all([hears(felipe), hears(camila)])

    await press(felipe, 'Mutear')
    await hearsNothing(camila)
    await press(felipe, 'Pausar')
    await press(felipe, 'Retomar')
    await hearsNothing(camila)
    await press(felipe, 'Desmutear')
    await hears(camila)

    await felipe.getByRole('link', { name: 'Velora' }).first().click()
    await expect(panel(felipe)).toHaveCount(0)
    await hears(felipe)
    await button(felipe).click()
    await press(felipe, 'Pausar')
    await expect(panel(felipe).getByText('held')).toBeVisible()
    await hearsNothing(camila)
    await press(felipe, 'Colgar')
    await Promise.all([isIdle(felipe), isIdle(camila)])
  },
)

withAgents('a call is passed on, and both who stay hear each other', async ({ agent }) => {
  const [felipe, camila, rodrigo] = await Promise.all([agent('agente'), agent('coordinador'), agent('admin')])
  await dial(felipe, '202')
  await press(camila, 'Contestar')
  await press(felipe, 'Transferir')
  await panel(felipe).getByPlaceholder('Transferir a...').fill('201')
  await press(felipe, 'Transferir')
  await isIdle(felipe)
  await press(rodrigo, 'Contestar')
  await Promise.all([hears(rodrigo), hears(camila)])

  // A closed window ends the call for the other side too.
  await rodrigo.close()
  await isIdle(camila)
})

for (const viewport of [
  { width: 1440, height: 900 },
  { width: 390, height: 844 },
]) {
  test(`the telephone stays within reach of who reads chats, ${viewport.width} px wide`, async ({
    page,
    signIn,
  }) => {
    await page.setViewportSize(viewport)
    await signIn('agente')
    await page.goto('/notificaciones')
    await page.getByRole('button', { name: /chats sin leer$/ }).click({ timeout: 20_000 })
    await button(page).click()
    await panel(page).getByRole('button', { name: 'Cerrar' }).click()
    await page
      .getByRole('region', { name: 'Mensajes sin leer' })
      .getByRole('button', { name: 'Cerrar' })
      .click()
    await button(page).click()
  })
}
