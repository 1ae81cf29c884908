/*
 * Opens the bench's calendar at several widths, moves events between days, and switches views. The
 * output element tells either what happened to an event or which days are in sight, so each step
 * is read from there after it is made. The dates are fixed in October 2026, and weeks run from
 * Monday to Sunday.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './workbench'

/** Drags an event of the month to a day. */
async function drag(page: Page, name: string, day: string) {
  const from = (await page.getByText(name, { exact: true }).boundingBox())!
  const to = (await page.locator(`[data-date="${day}"]`).first().boundingBox())!
  await page.mouse.move(from.x + 10, from.y + 8)
  await page.mouse.down()
  // A short move first, so that the drag has begun before the pointer leaves for the other day.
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
  // The event's left edge has to lie within the day's width, and its top below the day's top. A
  // cell at 300 that is 100 wide takes 300 but not 400. It is polled, as the event may still be on
  // its way.
  const isOnFifteenth = async () => {
    const [event, day] = [
      await page.getByText('Cambio de terminal', { exact: true }).boundingBox(),
      await fifteenth.boundingBox(),
    ]
    return event!.x >= day!.x && event!.x < day!.x + day!.width && event!.y > day!.y
  }
  await expect.poll(isOnFifteenth).toBe(true)

  // The output names the day that was asked for, yet the event has to return to the 15th, where
  // the last accepted move left it, and not to its first day.
  await drag(page, 'Cambio de terminal', '2026-10-25')
  await expect(news).toHaveText('Cambio de terminal: 2026-10-25T09:00 a 2026-10-25T10:30')
  await expect.poll(isOnFifteenth).toBe(true)

  // The last day of a whole-day event counts, whatever the kit makes of it.
  await drag(page, 'Capacitación', '2026-10-21')
  // The event covers two days, the 21st and the 22nd. An end that isn't counted would read
  // 2026-10-23.
  await expect(news).toHaveText('Capacitación: 2026-10-21 a 2026-10-22')
})

test('every view opens, at the days that were in sight', async ({ page, openBench }) => {
  await openBench('calendar')
  const days = page.locator('output')
  const show = (view: string) => page.getByRole('tab', { name: `Vista: ${view}` }).click()
  await show('semana')
  await expect(days).toHaveText('2026-10-05 a 2026-10-11')
  await page.getByRole('button', { name: 'Semana siguiente' }).click()
  await show('día')
  // The day view opens on the first day of the week that was in sight, the 12th.
  await expect(days).toHaveText('2026-10-12 a 2026-10-12')
  await show('agenda')
  await expect(days).toHaveText('2026-10-01 a 2026-10-31')

  // As when somebody turns a phone.
  await show('semana')
  await page.setViewportSize({ width: 390, height: 844 })
  // The week of the 12th has to come back after the agenda's whole month, and stay when the window
  // becomes narrow.
  await expect(days).toHaveText('2026-10-12 a 2026-10-18')
})

test('shows the views, hours and second lines that its caller chose', async ({ page, openBench }) => {
  await openBench('bookings')
  await expect(page.getByText('Instalación en Providencia')).toBeVisible()
  await expect(page.getByText('📌 Renovación de equipos')).toHaveCount(1)
  await expect(page.getByText('Agenda', { exact: true })).toHaveCount(0)
  await page.getByText('Día', { exact: true }).click()
  await expect(page.getByText('09:00 - 11:00')).toHaveCount(3)
  await expect(page.locator('output')).toHaveText('2026-10-07 a 2026-10-07')
  // Neither 6 nor 20 may stand as a label of its own, so the caller's hours have to replace a
  // wider range.
  await expect(page.getByText(/^(6|20)$/)).toHaveCount(0)
})

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } })

  test('a week of cards', async ({ page, openBench }) => {
    await openBench('calendar')
    await page.getByRole('button', { name: 'viernes 9 de octubre' }).click()
    const friday = page.locator('section', {
      has: page.getByRole('heading', { name: 'viernes 9 de octubre' }),
    })
    // Title and time run together in the text: "Visita 3708:00" is "Visita 37" at 08:00, and
    // "Visita 916:00" is "Visita 9" at 16:00. The array also fixes number and order.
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

  test('a month with the cards of one day', async ({ page, openBench }) => {
    await openBench('bookings')
    // The month is filled up to whole weeks. 1 October 2026 is a Thursday, so the range begins on
    // Monday 28 September and ends on Sunday 1 November.
    await expect(page.locator('output')).toHaveText('2026-09-28 a 2026-11-01')
    const friday = page.getByRole('button', { name: 'viernes 9 de octubre, 4 eventos' })
    // The day has four events; two fit in its cell and the rest are counted.
    await expect(friday).toContainText('+2 más')
    await friday.click()
    await expect(page.getByRole('listitem')).toHaveText([
      'CapacitaciónTodo el día',
      'Visita 3709:00 - 11:00',
      'Visita 909:00 - 11:00',
      'Turno de noche09:00 - 11:00',
    ])
    await page.getByRole('button', { name: /^Visita 37/ }).click()
    await expect(page.locator('output')).toHaveText('Abierta: Visita 37')
    await page.getByRole('button', { name: 'Mes siguiente' }).click()
    // November begins on a Sunday, so this month takes six weeks.
    await expect(page.locator('output')).toHaveText('2026-10-26 a 2026-12-06')
  })
})
