import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

test.use({
  launchOptions: async ({ launchOptions }, use) =>
    use({
      ...launchOptions,
      args: [
        ...(launchOptions.args ?? []),
        '--use-fake-device-for-media-stream',
        '--use-fake-ui-for-media-stream',
      ],
    }),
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
  await expect(panel(page).getByText('Conectado')).toBeVisible()
}

/** How loud the far end has been so far: silence adds nothing. */
const heard = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = window as unknown as { connections: RTCPeerConnection[] }
    const stats = await connections.at(-1)!.getStats()
    return [...stats.values()].find(({ type }) => type === 'inbound-rtp')?.totalAudioEnergy ?? 0
  })

const hears = (page: Page) =>
  expect(async () => {
    const before = await heard(page)
    await page.waitForTimeout(1_100)
    expect(await heard(page)).toBeGreaterThan(before)
  }).toPass()

const hearsNothing = (page: Page) =>
  expect(async () => {
    const before = await heard(page)
    await page.waitForTimeout(1_100)
    expect(await heard(page)).toBe(before)
  }).toPass()

test('two agents talk, hold, visit other screens, and pass the call on', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  const others = await Promise.all([1, 2].map(() => browser.newContext({ baseURL, locale: 'es-CL' })))
  const [coordinator, admin] = await Promise.all(others.map(context => context.newPage()))
  await signIn('agente')
  await signIn('coordinador', coordinator)
  await signIn('admin', admin)
  await Promise.all([page, coordinator!, admin!].map(openSoftphone))

  await panel(page).getByPlaceholder('Número o extensión').fill(' 202 ')
  await press(page, 'Llamar')
  await expect(panel(coordinator!).getByText('Felipe Contreras')).toBeVisible()
  await press(coordinator!, 'Contestar')
  await expect(panel(page).getByText('active')).toBeVisible()
  await Promise.all([hears(page), hears(coordinator!)])

  await press(page, 'Mutear')
  await hearsNothing(coordinator!)
  await press(page, 'Desmutear')
  await hears(coordinator!)

  await page.evaluate(() => route('dashboard'))
  await page.getByRole('link', { name: 'Velora' }).first().click()
  await expect(panel(page)).toHaveCount(0)
  await hears(page)
  await button(page).click()

  await press(page, 'Pausar')
  await expect(panel(page).getByText('held')).toBeVisible()
  await hearsNothing(coordinator!)
  await press(page, 'Retomar')
  await hears(coordinator!)

  await press(page, 'Transferir')
  await panel(page).getByPlaceholder('Transferir a...').fill('201')
  await press(page, 'Transferir')
  await expect(panel(page).getByPlaceholder('Número o extensión')).toBeVisible()
  await press(admin!, 'Contestar')
  await Promise.all([hears(admin!), hears(coordinator!)])

  await press(admin!, 'Colgar')
  await expect(panel(coordinator!).getByPlaceholder('Número o extensión')).toBeVisible()
  await Promise.all(others.map(context => context.close()))
})
