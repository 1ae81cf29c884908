import type { Locator, Page } from '@playwright/test'
import { expect } from './test'

export const column = (page: Page, name: string) => page.getByRole('region', { name, exact: true })
export const card = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

/** Pulls a card with the mouse, in steps as a hand does, and lets go once it stands in the other column. */
export async function pullCard(page: Page, name: string, to: Locator) {
  // The board may still be filling up: hovering waits until the card stands still.
  await card(page, name).hover({ position: { x: 8, y: 8 } })
  const start = (await card(page, name).boundingBox())!
  await page.mouse.down()
  await page.mouse.move(start.x + 40, start.y + 30, { steps: 4 })
  const end = (await to.getByRole('list').boundingBox())!
  await page.mouse.move(end.x + 60, end.y + 40, { steps: 12 })
  await expect(async () => {
    await page.mouse.move(end.x + 60, end.y + 60, { steps: 2 })
    await page.mouse.move(end.x + 60, end.y + 40, { steps: 2 })
    await expect(to.getByRole('button', { name, exact: true })).toBeVisible({ timeout: 500 })
  }).toPass()
  await page.mouse.up()
}
