import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

const telephone = (page: Page) => page.getByRole('button', { name: 'Softphone xCALLY' })
const bubble = (page: Page) => page.getByRole('button', { name: /chats? sin leer$/ })

/** What of the screen's controls would be in sight, were it not for something that floats above one of its corners. */
const covered = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const corners = ({ left, right, top, bottom }: DOMRect) =>
      [left + 3, right - 3].flatMap(x => [top + 3, bottom - 3].map(y => [x, y] as const))
    const floats = (element: Element) => element.closest('.docked, [aria-label="Editar favoritos"]')
    const isCovered = (control: Element) =>
      corners(control.getBoundingClientRect()).some(([x, y]) => {
        const stack = document.elementsFromPoint(x, y)
        return floats(stack[0] ?? control) && control.contains(stack.find(element => !floats(element))!)
      })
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
    await expect(telephone(page)).toBeVisible({ timeout: 20_000 })
    await expect(bubble(page)).toBeVisible()
    // A phone that has to show more than its width moves everything at the foot out of sight.
    expect(await page.evaluate(() => document.scrollingElement!.scrollWidth)).toBe(width)
    for (const place of [0, 0.31, 0.5, 1]) {
      await page.evaluate(part => scrollTo(0, part * document.body.scrollHeight), place)
      expect(await covered(page)).toEqual([])
    }
    // The end of the page comes clear of everything that stands at the foot of the window.
    const last = page.locator('main :is(a, button):visible').last()
    await last.click({ trial: true })
  })
}
