import type { Page } from '@playwright/test'
import { expect, test } from './workbench'

/** Drags an event of the month to a day. */
async function drag(page: Page, name: string, day: string) {
  const from = (await page.getByText(name, { exact: true }).boundingBox())!
  const to = (await page.locator(`[data-date="${day}"]`).first().boundingBox())!
  await page.mouse.move(from.x + 10, from.y + 8)
  await page.mouse.down()
  await page.mouse.move(from.x + 20, from.y + 12, { steps: 3 })
  await page.mouse.move(to.x + to.width / 2, to.y + to.height - 12, { steps: 10 })
  await page.mouse.up()
}

test('an event opens, moves to another day, and goes back if that is refused', async ({
  page,
  openBench,
}) => {
  await openBench('calendar')
  const news = page.locator('output')
  await expect(page.getByRole('heading', { name: 'octubre de 2026' })).toBeVisible()
  await page.getByText('Cambio de terminal').click()
  await expect(news).toHaveText('Abierta: Cambio de terminal')

  await drag(page, 'Cambio de terminal', '2026-10-15')
  await expect(news).toHaveText('Cambio de terminal: 2026-10-15T09:00 a 2026-10-15T10:30')
  const fifteenth = page.locator('[data-date="2026-10-15"]').first()
  const isOnFifteenth = async () => {
    const [event, day] = [
      await page.getByText('Cambio de terminal', { exact: true }).boundingBox(),
      await fifteenth.boundingBox(),
    ]
    return event!.x >= day!.x && event!.x < day!.x + day!.width && event!.y > day!.y
  }
  await expect.poll(isOnFifteenth).toBe(true)

  await drag(page, 'Cambio de terminal', '2026-10-25')
  await expect(news).toHaveText('Cambio de terminal: 2026-10-25T09:00 a 2026-10-25T10:30')
  await expect.poll(isOnFifteenth).toBe(true)

  // The last day of a whole-day event counts, whatever the kit makes of it.
  await drag(page, 'Capacitación', '2026-10-21')
  await expect(news).toHaveText('Capacitación: 2026-10-21 a 2026-10-22')
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('a week of cards', async ({ page, openBench }) => {
    await openBench('calendar')
    await page.getByRole('button', { name: 'viernes 9 de octubre' }).click()
    const friday = page.locator('section', {
      has: page.getByRole('heading', { name: 'viernes 9 de octubre' }),
    })
    await expect(friday.last().getByRole('listitem')).toHaveText([
      'CapacitaciónTodo el día',
      'Visita 3708:00',
      'Visita 916:00',
      'Turno de nocheDesde las 22:00',
    ])
    await page.getByRole('button', { name: 'Semana siguiente' }).click()
    await expect(page.locator('output')).toHaveText('2026-10-12 a 2026-10-18')
    await page.getByRole('button', { name: /Feriado/ }).click()
    await expect(page.locator('output')).toHaveText('Abierta: Feriado')
  })
})
