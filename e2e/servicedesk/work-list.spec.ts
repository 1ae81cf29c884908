/*
 * Checks on a phone that a technician can add chosen work to the day, and that the day filter
 * survives a visit to an incident. The counts of cards taken before and after filtering are the
 * measure, so no fixed number of incidents is assumed.
 */
import { expect, test } from '../support/test'
import { PHONE } from './phone'

test.use(PHONE)

test('chosen work joins the day, and the filters stay on the way back', async ({ page, signIn }) => {
  await signIn('tecnico')
  await page.goto('/qpl/mi-panel/mis-incidentes')
  const cards = page.getByRole('list', { name: 'Mis incidentes' }).getByRole('listitem')
  await cards.first().waitFor()
  // count() doesn't wait, so the first card is awaited before it. This total is what the filtered
  // list has to fall below.
  const all = await cards.count()
  await expect(cards.filter({ hasText: 'QPL-20391' })).toHaveCount(0)
  await page.getByRole('button', { name: /Mañana/ }).click()
  await expect.poll(() => cards.count()).toBeLessThan(all)
  const tomorrow = await cards.count()
  await cards.first().getByRole('checkbox').check()
  await page.getByRole('button', { name: 'Agregar 1 a Mi Jornada' }).click()
  // The added card trades its checkbox for a mark, while the next one can still be chosen.
  await expect(cards.first().getByTitle('Ya está en Mi Jornada')).toBeVisible()
  await expect(cards.nth(1).getByRole('checkbox')).toBeVisible()

  await cards.first().getByRole('link', { name: 'Ver' }).click()
  await page.getByRole('link', { name: 'Volver' }).click()
  // The same count as before shows that the filter is still on; without it the list would be
  // longer.
  await expect(cards).toHaveCount(tomorrow)
})
