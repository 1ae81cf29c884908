/*
 * Makes real calls between softphones in separate browser contexts and judges them by the sound
 * that arrives, not only by what the panel shows. `heard` reads the received audio energy from the
 * page's newest media connection, and `hears` and `hearsNothing` compare two such readings. The
 * tests use this around muting, holding, transfers, lost connections and logouts. They depend on
 * `withAgents`, which records the connections before the softphone loads and offers a `tap` on its
 * signalling. The last tests need no call and check only that the panel can be reached beside the
 * chats.
 */
import type { Page } from '@playwright/test'
import { withInventedMedia } from '../support/inventedMedia'
import { expect, test } from '../support/test'
import { button, dial, isIdle, panel, press, withAgents } from './agents'

test.use({ launchOptions: withInventedMedia })
withAgents.use({ launchOptions: withInventedMedia })
// Its browser is another one, so the file comes last: no worker should be alone with all of it.
test.describe.configure({ mode: 'parallel' })

/** How much sound has come from the far end so far. */
const heard = (page: Page) =>
  page.evaluate(async () => {
    const { connections } = window as unknown as { connections: RTCPeerConnection[] }
    // A page may have opened several connections; the last one belongs to the current call.
    // Without any connection this throws, so a call has to be set up first.
    const stats = await connections.at(-1)!.getStats()
    // The figure is a running total, so it says nothing by itself and only its growth counts. It
    // is 0 as long as nothing has been received.
    return [...stats.values()].find(({ type }) => type === 'inbound-rtp')?.totalAudioEnergy ?? 0
  })

/** The browser's false microphone beeps every second, far louder than this; silence leaves a trace far below. */
const A_SOUND = 0.001

/**
 * Repeats the whole measurement until one window of time fits or the timeout runs out, as sound
 * needs a moment to start or stop. A rise from 0.010 to 0.015 is 0.005, more than `A_SOUND`, and
 * counts as sound; a rise of 0.0002 counts as silence.
 */
const expectSound = (page: Page, isSound: boolean, timeout = 20_000) =>
  expect(async () => {
    const before = await heard(page)
    // Slightly longer than the second between two beeps, so that a window can't fall between them.
    await page.waitForTimeout(1_100)
    expect((await heard(page)) - before > A_SOUND).toBe(isSound)
  }).toPass({ timeout })

const hears = (page: Page) => expectSound(page, true)
const hearsNothing = (page: Page) => expectSound(page, false)

/** Answers the browser's question for the microphone once `allow` is called, and tells whether it's on then. */
const askedForMicrophone = (page: Page) =>
  page.evaluateHandle(() => {
    const { mediaDevices } = navigator
    // Bound to its owner, because the browser's method fails when called without it.
    const open = mediaDevices.getUserMedia.bind(mediaDevices)
    // The empty function is only a start value: the promise below runs its callback at once and
    // puts the real `resolve` in its place.
    let allow = () => {}
    const allowed = new Promise<void>(resolve => (allow = resolve))
    let given: MediaStream | undefined
    mediaDevices.getUserMedia = async wanted => {
      await allowed
      // Only the held request is delayed; later ones go straight to the browser.
      mediaDevices.getUserMedia = open
      given = await open(wanted)
      return given
    }
    // Functions can't be passed out of the page, so the test holds a handle to this object and
    // calls them inside it. `isOn` gives undefined until a stream has been granted.
    return { allow, isOn: () => given?.getTracks().some(({ readyState }) => readyState === 'live') }
  })

withAgents('a microphone that is granted after its call has ended is off', async ({ agent }) => {
  const felipe = await agent('agente')
  const microphone = await askedForMicrophone(felipe)
  await dial(felipe, '202')
  await press(felipe, 'Colgar')
  await microphone.evaluate(({ allow }) => allow())
  // Undefined is not false, so the poll goes on until the stream has been granted and all its
  // tracks have ended. A microphone that was never opened doesn't pass.
  await expect.poll(() => microphone.evaluate(({ isOn }) => isOn())).toBe(false)
})

withAgents(
  'a call is answered, muted and held, and goes on while its agent visits other screens',
  async ({ agent }) => {
    const [felipe, camila] = await Promise.all([agent('agente'), agent('coordinador')])
    const rings = () => expect(panel(camila).getByText('Felipe Contreras')).toBeVisible()
    await dial(felipe, '202')
    // The first call is given up while it rings, the second is declined by the other side; only
    // the third is answered. Waiting for the ring makes sure the first one had arrived.
    await rings()
    await press(felipe, 'Colgar')
    await isIdle(camila)
    await dial(felipe, '202')
    await press(camila, 'Rechazar')
    await isIdle(felipe)

    // The spaces are deliberate: a number pasted with them must reach the same extension.
    await dial(felipe, ' 202 ')
    await rings()
    await press(camila, 'Contestar')
    await expect(panel(felipe).getByRole('timer')).toBeVisible()
    await Promise.all([hears(felipe), hears(camila)])

    await press(felipe, 'Mutear')
    await hearsNothing(camila)
    // Holding and resuming must not undo the mute: the other side hears nothing until 'Desmutear'.
    await press(felipe, 'Pausar')
    await press(felipe, 'Retomar')
    await hearsNothing(camila)
    await press(felipe, 'Desmutear')
    await hears(camila)

    await felipe.getByRole('link', { name: 'Velora' }).first().click()
    await expect(panel(felipe)).toHaveCount(0)
    // This also proves that the page was not loaded anew: the list of connections lives in the
    // document, and a fresh one would be empty.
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
  // The first press opens the field for the number, the second one sends the call there.
  await press(felipe, 'Transferir')
  await panel(felipe).getByPlaceholder('Transferir a...').fill('201')
  await press(felipe, 'Transferir')
  await press(rodrigo, 'Contestar')
  await isIdle(felipe)
  await expect(panel(camila).getByText('Rodrigo Soto')).toBeVisible()
  // At once: browsers would listen to the former agent for seven seconds.
  await Promise.all([expectSound(rodrigo, true, 6_000), expectSound(camila, true, 6_000)])

  // A closed window ends the call for the other side too.
  await rodrigo.close()
  await isIdle(camila)
})

withAgents('a telephone goes with the session of its agent', async ({ agent }) => {
  const [felipe, camila] = await Promise.all([agent('agente'), agent('coordinador')])
  await dial(felipe, '202')
  await press(camila, 'Contestar')
  await expect(panel(felipe).getByRole('timer')).toBeVisible()
  // In another window, too.
  const second = await felipe.context().newPage()
  await second.goto('/notificaciones')
  await button(second).waitFor({ timeout: 20_000 })
  await second
    .getByRole('button', { name: /Felipe Contreras/ })
    .first()
    .click()
  await second.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  // Logging out in the second window has to end the call in the first. The call to 203 afterwards
  // shows that the extension is no longer reachable.
  await isIdle(camila)
  await dial(camila, '203')
  await expect(panel(camila).getByText('Nadie contestó.')).toBeVisible()
})

withAgents('every window of an agent rings, and the others rest once one has answered', async ({ agent }) => {
  // The same agent twice, in two contexts that share nothing, so the exchange has to tell each of
  // the outcome.
  const [here, there, camila] = await Promise.all([agent('agente'), agent('agente'), agent('coordinador')])
  await dial(camila, '203')
  await expect(panel(there).getByText('Camila Muñoz')).toBeVisible()
  await press(here, 'Contestar')
  await isIdle(there)
  await Promise.all([hears(here), hears(camila)])
  await press(here, 'Colgar')
  await isIdle(camila)
  await dial(camila, '203')
  // A refusal in one window counts for the agent as a whole: the caller is told and the other
  // window stops ringing.
  await press(there, 'Rechazar')
  await expect(panel(camila).getByText('Rechazaron la llamada.')).toBeVisible()
  await isIdle(here)
})

withAgents('a call outlives its connection, and a hold that the far end refuses', async ({ agent }) => {
  const [felipe, camila] = await Promise.all([agent('agente'), agent('coordinador')])
  await dial(felipe, '202')
  await press(camila, 'Contestar')
  await Promise.all([hears(felipe), hears(camila)])

  // Whoever was called keeps the sound in another way than the caller.
  for (const agent of [felipe, camila]) {
    // From here the tap answers 491 to any INVITE within a call, which is how the hold is asked
    // for. It is lifted again below, or the hold at the end would fail too.
    agent.tap.refusesHold = true
    await press(agent, 'Pausar')
    await expect(panel(agent).getByText('La central no aceptó el cambio de la llamada.')).toBeVisible()
    await Promise.all([hears(felipe), hears(camila)])
    agent.tap.refusesHold = false
  }

  // First the exchange learns of the cut at once, then its side of the line stays open.
  for (const isKnown of [true, false]) {
    // Set before the cut, so that the first registration afterwards gets a 503 and the softphone
    // has to try once more.
    felipe.tap.busy = 1
    felipe.tap.cut(isKnown)
    await expect(panel(felipe).getByText('Desconectado')).toBeVisible()
    // The sound takes another way than the signalling and must go on while that is down.
    await hears(camila)
    await expect(panel(felipe).getByText('Conectado', { exact: true })).toBeVisible({ timeout: 25_000 })
  }
  // Shows that the restored line still controls the old call: the hold and the hang-up both reach
  // the other side.
  await press(felipe, 'Pausar')
  await hearsNothing(camila)
  await press(camila, 'Colgar')
  await isIdle(felipe)
})

withAgents('a transfer that nobody takes leaves the customer with the agent', async ({ agent }) => {
  const [felipe, camila, rodrigo] = await Promise.all([agent('agente'), agent('coordinador'), agent('admin')])
  await dial(felipe, '202')
  await press(camila, 'Contestar')
  await press(felipe, 'Transferir')
  await panel(felipe).getByPlaceholder('Transferir a...').fill('201')
  await press(felipe, 'Transferir')
  await press(rodrigo, 'Rechazar')
  await expect(panel(felipe).getByText(/la llamada sigue contigo/)).toBeVisible()
  await Promise.all([hears(felipe), hears(camila)])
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
    // The clicks are the test: Playwright clicks only where the button itself would receive it, so
    // a panel covered by the chats makes this fail, and so does the reverse.
    await panel(page).getByRole('button', { name: 'Cerrar' }).click()
    await page
      .getByRole('region', { name: 'Mensajes sin leer' })
      .getByRole('button', { name: 'Cerrar' })
      .click()
    await button(page).click()
  })
}
