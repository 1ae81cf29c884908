/*
 * Measures in ms how the chat inboxes behave under load. `openLongChat` and `openLongList` rewrite
 * the server's answers, so that a page gets hundreds or thousands of messages or conversations
 * made from the few of the demo; other functions then measure an act on such a page. Reopening a
 * conversation uses the demo's own data instead. Scrolling, typing, reopening and forwarding are
 * done unmeasured beforehand, while older messages and events are measured the first time they
 * come.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask, tasksDuring, workBetween } from './tasks'

/** Tidying of memory falls into a round now and then; what the client does is there every time. */
const ROUNDS = 8
const PATH = '/whatsapp/chat-oficial'

/** The inboxes on a busy day at a big customer's. */
export default (): Promise<Figure[]> =>
  withClient(async context => {
    await signIn(context, 'agente@velora.test')
    const { scroll, keystroke } = await useLongChat(context)
    const figures: [name: string, value: number, goal: number][] = [
      ['inbox_cached_conversation', await openAgain(context, PATH), 50],
      ['gateway_cached_conversation', await openAgain(context, '/textmebot/chat'), 32],
      ['inbox_1000_messages_longest_task_scroll', scroll, 50],
      ['inbox_1000_messages_keystroke', keystroke, 16],
      ['inbox_10000_messages_longest_task_50_more', await loadOlder(context), 50],
      ['inbox_500_rows_longest_task_200_events', await hearEvents(context), 50],
      ['inbox_2000_targets_longest_task_forward', await forward(context), 50],
    ]
    return figures.map(([name, value, goal]) => ({ name, value, unit: 'ms', goal }))
  })

// Looked for by their marks: to find things by their roles is work that the page itself would have to do meanwhile.
const rows = (page: Page) => page.locator('aside[aria-label=Conversaciones] li')
const messages = (page: Page) => page.locator('[role=log] article')

/** From the press on a conversation that was open before until its last message is on screen. */
async function openAgain(context: BrowserContext, address: string): Promise<number> {
  const page = await context.newPage()
  await page.goto(address)
  const open = async (place: number) => {
    await rows(page).nth(place).locator('button').first().click()
    await messages(page).last().waitFor()
    await page.waitForTimeout(500)
  }
  // Both conversations are opened twice beforehand, so that the measured opening finds one that
  // the client has had before.
  for (const place of [1, 2, 1, 2]) await open(place)
  const times: number[] = []
  for (let round = 0; round < ROUNDS; round++) {
    const opening = async () => {
      // Not awaited here: it waits for the press that `open` makes only afterwards, so awaiting it
      // at this point would never end.
      const shown = page.evaluate(markOpening)
      await open(1)
      await shown
    }
    times.push(await workBetween(page, ['press', 'shown'], opening))
    // Goes to the other conversation, or the next `open(1)` would change nothing.
    await open(2)
  }
  await page.close()
  return Math.min(...times)
}

async function markOpening(): Promise<void> {
  const before = document.querySelector('[role=log]')
  // Caught at the window on the way down, so the mark is set before the handlers of the elements
  // below begin their work.
  await new Promise(press => window.addEventListener('click', press, { once: true, capture: true }))
  performance.mark('press')
  for (;;) {
    await new Promise(requestAnimationFrame)
    const log = document.querySelector('[role=log]')
    // As long as the log is the same element as before the press, the old conversation still
    // stands. The loop ends only because another conversation brings a new element.
    const last = log === before ? undefined : [...(log?.querySelectorAll('article') ?? [])].at(-1)
    // The last message counts as seen once its top is above the log's lower edge: with that edge
    // at 760, a top at 700 ends the wait and one at 5000 does not.
    if (last && last.getBoundingClientRect().top < log!.getBoundingClientRect().bottom) break
  }
  // After the frame that this one belongs to.
  await new Promise(resolve => setTimeout(resolve))
  performance.mark('shown')
}

/** By then the way there is over, in ms. */
const OLDER_AFTER = 3000

type Answer = { mensajes: { id: number }[] }

/** The demo's longest conversation, which has every kind of message, as long as the measurement needs it. */
async function openLongChat(context: BrowserContext, count: number): Promise<Page> {
  const page = await context.newPage()
  await page.route(`**${PATH}/mensajes?**`, async route => {
    const response = await route.fetch()
    const answer: Answer = await response.json()
    const isOlder = route.request().url().includes('before_id')
    // Holds the older messages back, so that the work of scrolling up to them is over before they
    // come.
    if (isOlder) await new Promise(resolve => setTimeout(resolve, OLDER_AFTER))
    // Ids of older messages run from 1,000,000 and those of the first answer from 2,000,000, so
    // they never meet.
    const mensajes = Array.from({ length: isOlder ? 50 : count }, (_, place) => ({
      ...answer.mensajes[place % answer.mensajes.length]!,
      id: (isOlder ? 1_000_000 : 2_000_000) + place,
    }))
    // Only the first answer says that there are more, which leaves a single load of older ones.
    await route.fulfill({ response, json: { ...answer, mensajes, hay_mas_antiguos: !isOlder } })
  })
  await page.goto(`${PATH}?chat=5`)
  await messages(page).last().waitFor()
  await page.waitForTimeout(1500)
  return page
}

async function useLongChat(context: BrowserContext) {
  const page = await openLongChat(context, 1000)
  const wheel = async (by: number) => {
    await page.locator('[role=log]').hover()
    for (let turn = 0; turn < 50; turn++) {
      await page.mouse.wheel(0, by)
      await page.waitForTimeout(16)
    }
  }
  // Once there and back: what runs for the first time has to be compiled.
  for (const by of [-800, 800]) await wheel(by)
  const scrolls = [await longestTask(page, () => wheel(-800)), await longestTask(page, () => wheel(800))]

  const field = page.getByRole('textbox', { name: 'Mensaje' })
  const text = 'Buenos días, le escribo por la visita'
  await field.pressSequentially(text)
  await field.fill('')
  const tasks = await tasksDuring(page, () => field.pressSequentially(text, { delay: 30 }))
  await page.close()
  // All the work divided by the 37 characters, so a mean: 370 ms in all are 10 ms for each.
  const keystroke = tasks.reduce((sum, { work }) => sum + work, 0) / text.length
  return { scroll: Math.min(...scrolls), keystroke }
}

async function loadOlder(context: BrowserContext): Promise<number> {
  const page = await openLongChat(context, 10_000)
  const answer = page.waitForResponse(response => response.url().includes('before_id'))
  await page.locator('[role=log]').evaluate(log => log.scrollTo(0, 300))
  // After 1.5 of the 3 s the scroll is done and the answer still held back, so only its arrival
  // falls into the measurement.
  await page.waitForTimeout(OLDER_AFTER / 2)
  const longest = await longestTask(page, async () => {
    await answer
    await page.waitForTimeout(800)
  })
  await page.close()
  return longest
}

type List = { conversaciones: { data: object[] } }

async function openLongList(context: BrowserContext, count: number): Promise<Page> {
  const page = await context.newPage()
  await page.route(`**${PATH}/conversaciones?**`, async route => {
    const response = await route.fetch()
    const { data: known } = ((await response.json()) as List).conversaciones
    // The demo's own conversations stay; the copies after them get an id and a name by their
    // place, such as 50,200 and 'Comercio 200'. All start with nothing unread, on which the count
    // in `hearEvents` rests.
    const data = Array.from({ length: count }, (_, place) => ({
      ...known[place % known.length]!,
      ...(place >= known.length && { id: 50_000 + place, nombre_contacto: `Comercio ${place}` }),
      no_leidos: 0,
    }))
    const conversaciones = { data, total: count, current_page: 1, last_page: 1 }
    await route.fulfill({ response, json: { conversaciones, total_no_leidos: 0 } })
  })
  await page.goto(`${PATH}?chat=5`)
  await messages(page).last().waitFor()
  // The connection stands, and what loads after the screen is there.
  await page.waitForTimeout(4000)
  return page
}

const EVENTS = 200

/** As many customers write at once. None of them may be missed. */
async function hearEvents(context: BrowserContext): Promise<number> {
  const page = await openLongList(context, 500)
  const write = (id: number) => {
    const mensaje = { id: 900_000 + id, conversacion_id: id, tipo: 'text', direccion: 'entrante' }
    const conversacion = { id, canal: 'whatsapp', asignado_a: null, ultimo_mensaje: 'Hola' }
    const event = { channel: 'private-whatsapp-oficial.2', event: '.mensaje.recibido' }
    return context.request.post('/__control/emit', { data: { ...event, data: { mensaje, conversacion } } })
  }
  const longest = await longestTask(page, async () => {
    // Ids 50,200 to 50,399 are places 200 to 399 of the list, as long as the demo has no more than
    // 200 conversations of its own. They are sent without waiting for each other.
    await Promise.all(Array.from({ length: EVENTS }, (_, place) => write(50_200 + place)))
    await page.waitForTimeout(2000)
  })
  // The wait succeeds only when the unread ones come to 200, so a quick page that loses events
  // yields no figure.
  await page
    .getByRole('button', { name: /^No leídos/ })
    .getByText(String(EVENTS))
    .waitFor()
  await page.close()
  return longest
}

async function forward(context: BrowserContext): Promise<number> {
  const page = await openLongList(context, 2000)
  const open = async () => {
    await messages(page).last().locator('[aria-haspopup=menu]').press('Enter')
    await page.locator('[role=menuitem]', { hasText: 'Reenviar' }).click()
    // Meant to fit only the last of the 2000, 'Comercio 1999'; the unmeasured run waits for
    // exactly one result.
    await page.locator('input[type=search]').pressSequentially('comercio 1999', { delay: 60 })
  }
  await open()
  await page.getByText('(1 disponibles)').waitFor()
  await page.getByRole('button', { name: 'Cancelar' }).click()
  await page.waitForTimeout(500)
  const longest = await longestTask(page, open)
  await page.close()
  return longest
}
