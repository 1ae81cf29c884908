/*
 * Measures two long screens in a browser, a board asked for with 500 entries and a chat asked for
 * with 10000. One bundle and one context serve both rounds, and each run opens a page of its own
 * and closes it again, so no page state passes from one to the next. The runs give back raw
 * numbers, which are reduced to four figures at the end.
 */
import type { BrowserContext } from '@playwright/test'
import { serveWorkbench, withWorkbench } from '../e2e/support/workbench'
import { withClient } from './browser'
import type { Figure } from './run'
import { longestTask } from './tasks'

/** Tidying of memory falls into a round now and then; what the client does is there every time. */
const ROUNDS = 2

/** Boards and conversations at the size that big customers have. */
export default (): Promise<Figure[]> =>
  withWorkbench('kits', bundle =>
    withClient(async context => {
      const address = await serveWorkbench(context, 'kits', bundle)
      const board: number[] = []
      const chat: Awaited<ReturnType<typeof scrollChat>>[] = []
      for (let round = 0; round < ROUNDS; round++) {
        board.push(await moveCard(context, address('board&count=500')))
        chat.push(await scrollChat(context, address('chat&count=10000')))
      }
      // Times take the best round, since outside work can only lengthen them: 62 and 41 give 41.
      // The shift takes the worst, so a jump in a single round still shows: 0 and 3 give 3.
      const longest = (part: 'scroll' | 'grow') => Math.min(...chat.map(round => round[part]))
      const shift = Math.max(...chat.map(round => round.shift))
      return [
        { name: 'board_500_longest_task', value: Math.min(...board), unit: 'ms', goal: 50 },
        { name: 'chat_10000_longest_task_scroll', value: longest('scroll'), unit: 'ms', goal: 50 },
        { name: 'chat_10000_longest_task_50_more', value: longest('grow'), unit: 'ms', goal: 50 },
        { name: 'chat_10000_shift_50_more', value: shift, unit: 'px', goal: 1 },
      ]
    }),
  )

/** Lifts a card, takes it across two columns and drops it. */
async function moveCard(context: BrowserContext, address: string): Promise<number> {
  const page = await context.newPage()
  await page.goto(address)
  const card = page.getByRole('button', { name: 'Negocio 1', exact: true })
  const { x, y } = (await card.boundingBox())!
  await page.waitForTimeout(1000)
  const longest = await longestTask(page, async () => {
    await page.mouse.move(x + 40, y + 20)
    await page.mouse.down()
    // The steps split the way into 30 mouse events, so the page has to follow a drag and not one
    // leap.
    await page.mouse.move(x + 340, y + 160, { steps: 30 })
    await page.mouse.move(x + 640, y + 300, { steps: 30 })
    await page.mouse.up()
    await page.waitForTimeout(800)
  })
  const moved = await page
    .getByRole('region', { name: 'Propuesta' })
    .getByText('Negocio 1', { exact: true })
    .count()
  // A drag that came to nothing would give a fine short time, so the card must be found exactly
  // once in the target column.
  if (moved !== 1) throw new Error('The card has not moved')
  await page.close()
  return longest
}

/** Scrolls up through a few hundred messages; then 50 older ones arrive above. */
async function scrollChat(context: BrowserContext, address: string) {
  const page = await context.newPage()
  await page.goto(address)
  await page.getByRole('log').hover()
  await page.waitForTimeout(1000)
  const scroll = await longestTask(page, async () => {
    for (let turn = 0; turn < 60; turn++) {
      await page.mouse.wheel(0, -800)
      await page.waitForTimeout(16)
    }
  })
  await page.waitForTimeout(500)
  const message = page.getByRole('log').locator('p').nth(8)
  // Found again by its text, because position 8 belongs to another message once older ones stand
  // above. The text has to be unique on the page, or boundingBox would throw.
  const text = page.getByText((await message.textContent())!, { exact: true })
  const before = (await text.boundingBox())!.y
  const grow = await longestTask(page, async () => {
    await page.getByRole('button', { name: 'Anteriores' }).click()
    await page.waitForTimeout(500)
  })
  const shift = Math.abs((await text.boundingBox())!.y - before)
  await page.close()
  return { scroll, grow, shift }
}
