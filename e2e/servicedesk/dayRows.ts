import type { Page } from '@playwright/test'
import { expect } from '../support/test'

export const rowsOf = (page: Page) => page.getByRole('list', { name: 'Mi Jornada' }).getByRole('listitem')
export const namesIn = (page: Page) => rowsOf(page).getByRole('heading').allTextContents()

/** Takes the row's handle and lets it go one place higher, by keyboard: the same for every size of screen. */
export async function moveUp(page: Page, name: string) {
  await page.getByRole('button', { name: `Mover ${name}` }).focus()
  const before = await namesIn(page)
  await page.keyboard.press('Space')
  await page.keyboard.press('ArrowUp')
  await expect.poll(() => namesIn(page)).not.toEqual(before)
  await page.keyboard.press('Space')
}
