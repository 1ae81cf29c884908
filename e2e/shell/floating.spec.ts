/*
 * Makes sure that what floats over the screens, such as the telephone and the chat bubble, gets in
 * nobody's way. One test per pair of screen and width lets covered scroll to the controls in main
 * and report those that lie under a docked element. The last test stays on a narrow screen and
 * follows the data-aside mark, which has to come and go with scrolling and focus.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

const telephone = (page: Page) => page.getByRole('button', { name: 'Softphone xCALLY' })
const bubble = (page: Page) => page.getByRole('button', { name: /chats? sin leer$/ })

/** What of the screen's controls lies under something that floats, wherever somebody scrolls it to. */
const covered = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    // Four points, 3 pixels inside the edges. A box from 10 to 110 across and 20 to 60 down gives
    // 13,23 and 13,57 and 107,23 and 107,57.
    const corners = ({ left, right, top, bottom }: DOMRect) =>
      [left + 3, right - 3].flatMap(x => [top + 3, bottom - 3].map(y => [x, y] as const))
    const isCovered = (control: Element) => {
      // The jump has to be instant because the box is measured right after it. Close to the end of
      // the page the centre can't be reached, and such a control stays near the foot.
      control.scrollIntoView({ block: 'center', behavior: 'instant' })
      // One covered corner is enough. A point outside the window finds no element and counts as
      // free.
      return corners(control.getBoundingClientRect()).some(([x, y]) =>
        document.elementFromPoint(x, y)?.closest('.docked'),
      )
    }
    const controls = [...document.querySelectorAll('main :is(a, button, input, select)')]
    return controls.filter(isCovered).map(({ outerHTML }) => outerHTML.slice(0, 200))
  })

for (const { width, screen } of [
  { width: 390, screen: '/ciudades' },
  { width: 390, screen: '/roles/create' },
  { width: 820, screen: '/ciudades' },
  { width: 1280, screen: '/ciudades' },
  { width: 1440, screen: '/roles/create' },
]) {
  test(`what floats covers no control of ${screen} at ${width} px`, async ({ page, signIn }) => {
    await page.setViewportSize({ width, height: 760 })
    await signIn('admin')
    await page.goto(screen)
    // Both have to be there before anything is measured; with nothing floating, nothing would be
    // covered and the test would prove nothing.
    await expect(telephone(page)).toBeVisible({ timeout: 20_000 })
    await expect(bubble(page)).toBeVisible()
    // A phone that has to show more than its width moves everything at the foot out of sight.
    expect(await page.evaluate(() => document.scrollingElement!.scrollWidth)).toBe(width)
    expect(await covered(page)).toEqual([])
  })
}

test('on a phone what floats steps aside for whoever reads on or types', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 760 })
  await signIn('admin')
  await page.goto('/ciudades')
  await expect(telephone(page)).toBeVisible({ timeout: 20_000 })
  // Asks for the mark on the button or around it, not for visibility, since the button remains in
  // the document when it steps aside.
  const isThere = () => telephone(page).evaluate(button => !button.closest('[data-aside]'))
  const scroll = (way: number) => page.evaluate(way => window.scrollBy(0, way), way)

  await scroll(300)
  await expect.poll(isThere).toBe(false)
  // 300 down and 100 up still leaves the page 200 below its top, so the direction decides and not
  // the place.
  await scroll(-100)
  await expect.poll(isThere).toBe(true)
  await page.locator('main input').first().focus()
  await expect.poll(isThere).toBe(false)
  // A link takes the focus but no text, so typing counts as over.
  await page.locator('main a').first().focus()
  await expect.poll(isThere).toBe(true)
})
