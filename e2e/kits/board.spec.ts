/*
 * Moves cards on the bench's board by mouse, keyboard and touch, and checks where they land. The
 * bench reports the last opening or move in its output element, while the columns show what the
 * board made of it. Both are needed, because a refused move is reported too and then taken back.
 * Pauses between steps let the drag follow the pointer or the keys.
 */
import type { Locator, Page } from '@playwright/test'
import { pullCard } from '../support/pullCard'
import { expect, test } from './workbench'

const column = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
const card = (page: Page, number: number) =>
  page.getByRole('button', { name: `Negocio ${number}`, exact: true })
/**
 * Gives the labels in their order on the page, so comparisons cover order as well as membership.
 * It reads once and doesn't wait, which is why a list that is still changing is read through
 * expect.poll. An empty column gives [].
 */
const names = (column: Locator) =>
  column
    .getByRole('listitem')
    .getByRole('button')
    .evaluateAll(buttons => buttons.map(button => button.ariaLabel))

/** Pulls with the mouse, in steps as a hand does. */
async function pull(page: Page, from: Locator, to: Locator, whileHeld?: () => Promise<unknown>) {
  // Both places are measured before the press, as cards may shift once the drag has begun.
  const start = (await from.boundingBox())!
  const end = (await to.boundingBox())!
  await page.mouse.move(start.x + 40, start.y + 20)
  await page.mouse.down()
  // A short first move, 20 to the right and 10 down, gets the drag going before the long way to
  // the target.
  await page.mouse.move(start.x + 60, start.y + 30, { steps: 4 })
  await page.mouse.move(end.x + 60, end.y + 30, { steps: 12 })
  await whileHeld?.()
  await page.waitForTimeout(200)
  await page.mouse.up()
}

test('a press opens a card, a pull moves it, and a refused move goes back', async ({ page, openBench }) => {
  await openBench('board')
  const news = page.locator('output')
  await card(page, 2).click()
  await expect(news).toHaveText('Abierto: Negocio 2')

  await pull(page, card(page, 1), card(page, 6))
  await expect(news).toHaveText(/^Negocio 1 → 2 /)
  await expect(column(page, 'Contactado')).toContainText('Negocio 1')
  // "Nuevo" began with 1, 5 and 9. The others keep their order when 1 leaves.
  expect(await names(column(page, 'Nuevo'))).toEqual(['Negocio 5', 'Negocio 9'])

  // "Perdido" is empty and has no card to aim at, so its list is the target. The output shows that
  // the move was asked for; the columns then have to return to what they were.
  await pull(page, card(page, 3), column(page, 'Perdido').getByRole('list'))
  await expect(news).toHaveText('Negocio 3 → 5 [3]')
  await expect.poll(() => names(column(page, 'Perdido'))).toEqual([])
  expect(await names(column(page, 'Propuesta'))).toEqual(['Negocio 3', 'Negocio 7', 'Negocio 11'])

  // This one may not be moved, only opened.
  await pull(page, card(page, 4), card(page, 5))
  expect(await names(column(page, 'Ganado'))).toEqual(['Negocio 4', 'Negocio 8', 'Negocio 12'])
})

test('a card that hangs beside the pointer goes to the column under the pointer', async ({
  page,
  openBench,
}) => {
  await openBench('board')
  await pullCard(page, 'Negocio 2', column(page, 'Nuevo'))
  await expect(page.locator('output')).toHaveText(/^Negocio 2 → 1 /)
})

test('a list that arrives during a drag is shown after the drop', async ({ page, openBench }) => {
  await openBench('board')
  await card(page, 1).waitFor()
  await pull(page, card(page, 1), card(page, 6), async () => {
    // A real click would need the mouse, which is holding the card, so the event is sent to the
    // button directly.
    await page.getByRole('button', { name: 'Llega otro' }).dispatchEvent('click')
    // Gives the new card time to appear, as the check for its absence would otherwise pass at
    // once.
    await page.waitForTimeout(300)
    await expect(page.getByText('Recién llegado')).toHaveCount(0)
  })
  await expect(page.getByText('Recién llegado')).toBeVisible()
  await expect(column(page, 'Contactado')).toContainText('Negocio 1')
})

test('the keyboard opens with Enter and moves with Space and arrows', async ({ page, openBench }) => {
  await openBench('board')
  await card(page, 1).focus()
  await page.keyboard.press('Enter')
  await expect(page.locator('output')).toHaveText('Abierto: Negocio 1')
  await page.keyboard.press('Space')
  await page.waitForTimeout(100)
  await page.keyboard.press('ArrowRight')
  await expect(column(page, 'Contactado')).toContainText('Negocio 1')
  await page.waitForTimeout(300)
  await page.keyboard.press('ArrowDown')
  await page.waitForTimeout(300)
  await page.keyboard.press('Space')
  await expect(page.locator('output')).toHaveText(/^Negocio 1 → 2 /)
  // Attached is enough here, since an announcement for screen readers need not be visible.
  await expect(page.getByText('Negocio 1 queda en Contactado, lugar 2.')).toBeAttached()
  // Focus has to stay on the moved card, or the next Space wouldn't lift it again.
  await expect(card(page, 1)).toBeFocused()

  await page.keyboard.press('Space')
  await page.waitForTimeout(100)
  await page.keyboard.press('ArrowLeft')
  await expect(column(page, 'Nuevo')).toContainText('Negocio 1')
  // The card already shows in "Nuevo" while it is held. Escape has to bring it back to the column
  // it was lifted from.
  await page.keyboard.press('Escape')
  await expect(column(page, 'Contactado')).toContainText('Negocio 1')
})

test.describe('with a finger', () => {
  test.use({ hasTouch: true, isMobile: true, viewport: { width: 390, height: 844 } })

  test('a card moves by its handle, and a swipe over it scrolls', async ({ page, openBench }) => {
    await openBench('board&count=80')
    // Raw touch events go through the DevTools protocol, so the browser itself decides whether a
    // swipe scrolls. This needs Chromium.
    const finger = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', x = 0, y = 0) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchEnd' ? [] : [{ x, y }] })
    const swipe = async (x: number, from: number, to: number) => {
      await touch('touchStart', x, from)
      // Ten equal steps: from 600 to 250 they go 565, 530 and so on, ending at exactly 250.
      for (let step = 1; step <= 10; step++) await touch('touchMove', x, from + ((to - from) * step) / 10)
      await page.waitForTimeout(200)
      await touch('touchEnd')
    }
    const box = (await card(page, 1).boundingBox())!
    // Starts 15 px from the right edge, on the handle, and goes down 150 px. That carries card 1
    // past 5 and 9, hence the order 5, 9, 1.
    await swipe(box.x + box.width - 15, box.y + 20, box.y + 170)
    await expect(page.locator('output')).toHaveText(/^Negocio 1 → 1 \[5 9 1 /)

    // Starts away from the handle. The page has to scroll, and the output must still show the
    // earlier move.
    await swipe(box.x + 60, 600, 250)
    await expect(card(page, 5)).not.toBeInViewport()
    await expect(page.locator('output')).toHaveText(/^Negocio 1 → 1 /)
  })

  test('few columns stand below each other, and cards move between them', async ({ page, openBench }) => {
    await openBench('board&stacked')
    const column = (name: string) => page.getByRole('region', { name, exact: true })
    const [first, second] = [await column('Nuevo').boundingBox(), await column('Contactado').boundingBox()]
    // The same left edge, and a top below the first column's bottom, mean that the columns are
    // stacked.
    expect([second!.x, second!.y > first!.y + first!.height]).toEqual([first!.x, true])

    const handle = column('Nuevo').locator('[data-handle]').first()
    const from = (await handle.boundingBox())!
    await page.mouse.move(from.x + 10, from.y + 10)
    await page.mouse.down()
    await page.mouse.move(from.x + 10, from.y + 60, { steps: 4 })
    await page.mouse.move(from.x + 10, second!.y + 80, { steps: 12 })
    await page.mouse.up()
    await expect(page.locator('output')).toContainText('Negocio 1 → 2')
  })
})
