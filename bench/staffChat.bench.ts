import type { BrowserContext, Page } from '@playwright/test'
import { signIn, withClient } from './browser'
import type { Figure } from './run'
import { longestTask, workBetween } from './tasks'

const CONVERSATIONS = 500
const MESSAGES = 1000
const OPEN = 3
const EVENTS = 10
/** By then what an event brings with it, such as its read mark, is over. */
const APART = 400

type Row = { id: number; ultimo_mensaje_at: string; titulo_mostrar: string }
type Message = { id: number; conversacion_id: number; created_at: string; contenido: string }

/** The staff chat of a busy company, as it is after a long day. */
export default (): Promise<Figure[]> =>
  withClient(async (context, address) => {
    await signIn(context, 'agente@velora.test')
    const { page, row, message } = await openChat(context)
    // By number: hundreds of look-ups of a name at once are too many for some machines.
    const control = `${address.replace('localhost', '127.0.0.1')}/__control/emit`
    const emit = (channel: string, data: unknown) =>
      context.request.post(control, {
        data: { channel: `private-${channel}`, event: '.mensaje.enviado', data },
      })
    let next = 1_000_000
    const say = (conversacion_id: number) => {
      const mensaje = { ...message, id: next++, conversacion_id, created_at: new Date().toISOString() }
      return { mensaje, conversacion: { ...row, id: conversacion_id } }
    }

    // The thread is at its end, as it opens.
    const here = await workToPaint(page, '[role=log]', () => emit(`chat.${OPEN}`, say(OPEN)))
    let place = 0
    const elsewhere = await workToPaint(page, 'aside', () => emit('chat-empresa.2', say(2000 + 7 * place++)))
    const scroll = await longestTask(page, async () => {
      await page.getByRole('log').hover()
      for (let turn = 0; turn < 60; turn++) {
        await page.mouse.wheel(0, -800)
        await page.waitForTimeout(16)
      }
    })
    const keys = await page.evaluate(typeMessage)
    const storm = await longestTask(page, async () => {
      const events = Array.from({ length: 200 }, (_, event) =>
        event % 2 ? emit(`chat.${OPEN}`, say(OPEN)) : emit('chat-empresa.2', say(2000 + event)),
      )
      await Promise.all(events)
      await page.waitForTimeout(1500)
    })
    return [
      { name: 'staff_chat_1000_longest_task_scroll', value: scroll, unit: 'ms', goal: 50 },
      { name: 'staff_chat_1000_keystroke', value: keys, unit: 'ms', goal: 16 },
      { name: 'staff_chat_event_in_thread', value: here, unit: 'ms', goal: 16 },
      { name: 'staff_chat_event_in_list', value: elsewhere, unit: 'ms', goal: 16 },
      { name: 'staff_chat_200_events_longest_task', value: storm, unit: 'ms', goal: 50 },
    ]
  })

/** What an event costs until it is painted: of several the middle one, as tidying of memory falls into some. */
async function workToPaint(page: Page, part: string, happen: () => Promise<unknown>): Promise<number> {
  const times: number[] = []
  for (let event = 0; event < EVENTS; event++) {
    const work = await workBetween(page, ['waiting', 'painted'], async () => {
      const painted = page.evaluate(markNextRow, part)
      await happen()
      await painted
    })
    times.push(work)
    await page.waitForTimeout(APART)
  }
  return times.sort((a, b) => a - b)[times.length >> 1]!
}

/** Waits until the newest row of a part of the page is another one, and in sight. */
async function markNextRow(part: string): Promise<void> {
  const list = document.querySelector(part)!
  performance.mark('waiting')
  await new Promise<void>(resolve => {
    const observer = new MutationObserver(() => {
      observer.disconnect()
      resolve()
    })
    observer.observe(list, { childList: true, characterData: true, subtree: true })
  })
  for (;;) {
    await new Promise(requestAnimationFrame)
    const last = [...list.querySelectorAll('article')].at(-1)
    if (!last || last.getBoundingClientRect().top < list.getBoundingClientRect().bottom) break
  }
  // After the frame that this one belongs to.
  await new Promise(resolve => setTimeout(resolve))
  performance.mark('painted')
}

/** The real screen with many copies of its first conversation and message. */
async function openChat(context: BrowserContext) {
  const page = await context.newPage()
  let row = {} as Row
  let message = {} as Message
  await page.route(/\/chat\/api\/conversaciones(\?.*)?$/, async route => {
    const response = await route.fetch()
    const answer: { data: Row[] } = await response.json()
    row = answer.data.find(({ id }) => id === OPEN)!
    const copies = Array.from({ length: CONVERSATIONS - 1 }, (_, index) => ({
      ...row,
      id: 2000 + index,
      titulo_mostrar: `Grupo ${index + 1}`,
      ultimo_mensaje_at: new Date(Date.parse(row.ultimo_mensaje_at) - index * 60_000).toISOString(),
    }))
    await route.fulfill({ response, json: { data: [row, ...copies] } })
  })
  await page.route(`**/chat/api/conversaciones/${OPEN}/mensajes?*`, async route => {
    const response = await route.fetch()
    const answer: { data: Message[] } = await response.json()
    message = answer.data[0]!
    const data = Array.from({ length: MESSAGES }, (_, index) => {
      const one = answer.data[index % answer.data.length]!
      return { ...one, id: 900_000 - index, created_at: new Date(Date.now() - index * 600_000).toISOString() }
    })
    await route.fulfill({ response, json: { data, current_page: 1, last_page: 1 } })
  })
  await page.goto(`/chat?conversacion=${OPEN}`)
  await page.getByRole('log').getByRole('article').last().waitFor()
  // The connection stands, and what loads after the screen is there.
  await page.waitForTimeout(5000)
  return { page, row, message }
}

/** From a key to the letter in its place, in ms: of the quicker ones, which nothing else on the machine delayed. */
async function typeMessage(): Promise<number> {
  const field = document.querySelector<HTMLTextAreaElement>('textarea[aria-label="Mensaje"]')!
  const setValue = Object.getOwnPropertyDescriptor(HTMLTextAreaElement.prototype, 'value')!.set!
  const times: number[] = []
  for (let key = 1; key <= 60; key++) {
    await new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve, 20)))
    const start = performance.now()
    setValue.call(field, 'Buenos días a todos '.repeat(4).slice(0, key))
    field.dispatchEvent(new Event('input', { bubbles: true }))
    await Promise.resolve()
    document.body.getBoundingClientRect()
    times.push(performance.now() - start)
  }
  return times.sort((a, b) => a - b)[times.length >> 2]!
}
