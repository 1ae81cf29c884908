/*
 * Puts two people into a chat with each other, every one in a separate browser context, and plays
 * calls between them on invented media. The `person` fixture hands over a page only when its
 * conversation is open, the call button shows and `listens` has resolved, so a test can ring at
 * once. Tests then press on one page and read the outcome on the other. The opened contexts are
 * collected and closed when the test body is over.
 */
import type { BrowserContext, Page, Route } from '@playwright/test'
import { withInventedMedia } from '../support/inventedMedia'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

test.use({
  launchOptions: withInventedMedia,
})

type Fixtures = {
  /** Somebody in a browser of his own, with a conversation open: `person('agente', 'Camila')` */
  person: (name: string, other: string, portal?: string) => Promise<Page>
}
const withPeople = test.extend<Fixtures>({
  // Naming `control` makes Playwright set that fixture up before anybody signs in, although its
  // value isn't used here.
  person: async ({ browser, baseURL, control: _fresh, signIn }, use) => {
    const contexts: BrowserContext[] = []
    await use(async (name, other, portal = '') => {
      const context = await browser.newContext({ baseURL, locale: 'es-CL', serviceWorkers: 'block' })
      contexts.push(context)
      const page = await context.newPage()
      await signIn(name, page, portal)
      await page.goto(`${portal}/chat`)
      // The name is anchored at the start alone, so whatever follows it in the row's label doesn't
      // matter. It goes into the pattern unescaped.
      await page.getByRole('button', { name: new RegExp(`^${other}`) }).click()
      await expect(button(page, 'Llamada de audio')).toBeVisible()
      await listens(page)
      return page
    })
    await Promise.all(contexts.map(context => context.close()))
  },
})
withPeople.slow()

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const press = (page: Page, name: string) => button(page, name).click()
const isInCall = (page: Page) => expect(page.getByRole('timer')).toBeVisible()
const isIdle = (page: Page) => expect(page.getByRole('alertdialog')).toHaveCount(0)
/** A picture that moves, and so comes from a camera or a screen. */
const seesPicture = (page: Page) =>
  expect(async () => {
    const video = page.getByLabel('Imagen de la otra persona')
    // `videoWidth` is 0 until a stream has delivered its dimensions. A plain number doesn't wait,
    // so `toPass` repeats the whole block.
    expect(await video.evaluate((element: HTMLVideoElement) => element.videoWidth)).toBeGreaterThan(0)
  }).toPass()

withPeople(
  'colleagues call each other, share a screen, and hear why a call came to nothing',
  async ({ person }) => {
    const [felipe, camila] = await Promise.all([person('agente', 'Camila'), person('coordinador', 'Felipe')])
    await press(felipe, 'Llamada de audio')
    await press(camila, 'Rechazar')
    await expect(felipe.getByText('Llamada rechazada')).toBeVisible()

    // Neither finds the other busy. Both have called before the first call rings.
    const calls: Route[] = []
    const together = async (call: Route) => {
      // `push` returns the new length: the first call gets 1 and is held, the second gets 2 and
      // lets both go. Neither request can reach the server before both people have pressed.
      if (calls.push(call) === 2) await Promise.all(calls.map(one => one.continue()))
    }
    await Promise.all([felipe, camila].map(page => page.route('**/llamar', together, { times: 1 })))
    await Promise.all([felipe, camila].map(page => press(page, 'Llamada de audio')))
    await Promise.all([isInCall(felipe), isInCall(camila)])
    await press(felipe, 'Compartir pantalla')
    await seesPicture(camila)
    await press(felipe, 'Dejar de compartir')
    await expect(camila.getByText('Llamada en curso')).toBeVisible()

    // Felipe presses nothing here: leaving the chat on Camila's side has to end the call on his.
    await camila.goto('/notificaciones')
    await isIdle(felipe)
  },
)

withPeople(
  'a customer and an agent see each other, though the answer to the call was lost',
  async ({ person, control }) => {
    const [paula, felipe] = await Promise.all([
      person('paula', 'Felipe', '/portal-soporte'),
      person('agente', 'Paula'),
    ])
    // The fault has to stand before Paula calls. Felipe can still answer, so the call must live on
    // without her page having had the reply.
    await control.fault({ method: 'POST', path: '/portal-soporte/chat/api/*/llamar', drop: true })
    await press(paula, 'Videollamada')
    await press(felipe, 'Contestar')
    await Promise.all([seesPicture(paula), seesPicture(felipe)])
    await press(paula, 'Colgar')
    await Promise.all([isIdle(felipe), isIdle(paula)])
  },
)
