/*
 * Scrolls a long conversation and checks which messages are in sight when new ones arrive below or
 * older ones are added above. Messages are found by number, and places are compared through their
 * distance from the top of the window.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './workbench'

/**
 * The start anchor and the dot keep 20 from matching 120 or 200.
 */
const message = (page: Page, number: number) => page.getByText(new RegExp(`^${number}\\. `))
const topOf = async (page: Page, number: number) => (await message(page, number).boundingBox())!.y
const press = (page: Page, name: string) => page.getByRole('button', { name }).click()

test('a conversation opens at its end, follows it, and keeps its place when older messages come', async ({
  page,
  openBench,
}) => {
  await openBench('chat')
  await expect(message(page, 200)).toBeInViewport()
  await press(page, 'Llega uno')
  await expect(message(page, 201)).toBeInViewport({ ratio: 1 })

  await page.getByRole('log').hover()
  await page.mouse.wheel(0, -2500)
  // Rows far out of sight leave the document, so a count of 0 shows that the list has moved away
  // from its end.
  await expect(message(page, 201)).toHaveCount(0)
  await press(page, 'Llega uno')
  await expect(page.getByRole('button', { name: 'Ir al final' })).toHaveText('Mensajes nuevos')
  await expect(message(page, 202)).toHaveCount(0)

  // Rows of unknown height above, and the one in sight stays where it was.
  await press(page, 'Ir al 20')
  await expect(message(page, 20)).toBeInViewport()
  await page.waitForTimeout(500)
  const before = await topOf(page, 20)
  await press(page, 'Anteriores')
  await page.waitForTimeout(500)
  // Less than 2 px leaves room for rounding, but not for a shifted row.
  expect(Math.abs((await topOf(page, 20)) - before)).toBeLessThan(2)

  await press(page, 'Ir al final')
  await expect(message(page, 202)).toBeInViewport()
  await expect(page.getByRole('button', { name: 'Ir al final' })).toHaveCount(0)
})

test('older messages are asked for as their place comes near, until there are none', async ({
  page,
  openBench,
}) => {
  await openBench('chat')
  await page.getByRole('log').hover()
  // Each round scrolls further up and waits just 300 ms, until message -249 is in sight. From 200
  // down to there are 450 messages.
  await expect(async () => {
    await page.mouse.wheel(0, -6000)
    await expect(message(page, -249)).toBeInViewport({ timeout: 300 })
  }).toPass()
})
