/*
 * Checks both outcomes of the browser's location permission for a technician whose company has
 * tracking switched on. The switch is made by rewriting the dashboard's response on its way to the
 * page, so the route has to be in place before the page is opened. A granted position is then
 * looked up among the effects recorded by the test server.
 */
import type { Page } from '@playwright/test'
import { expect, test } from '../support/test'

/** Opens the first page as a technician whose company follows its people. */
async function openTracked(page: Page) {
  await page.route('**/dashboard', async route => {
    const response = await route.fetch()
    // The quote after the key may be plain or escaped as an HTML entity, and $1 puts it back as
    // found. Only the first match changes.
    const body = (await response.text()).replace(/(gpsTracking(?:"|&quot;):)false/, '$1true')
    await route.fulfill({ response, body })
  })
  await page.goto('/dashboard')
}

test('the position of a tracked technician reaches the server', async ({
  page,
  context,
  control,
  signIn,
}) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: -33.4489, longitude: -70.6693, accuracy: 15 })
  await signIn('tecnico')
  await openTracked(page)
  // The position is sent some time after the page opens. Until then point is undefined, the match
  // fails and the block runs again.
  await expect(async () => {
    const [point] = (await control.effects()).filter(({ path }) => path === '/api/fieldservice/gps/track')
    expect(point?.body).toMatchObject({ latitude: -33.4489, longitude: -70.6693, accuracy: 15 })
  }).toPass()
})

test('a refused permission is explained above the phone’s bottom bar', async ({ page, signIn }) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('tecnico')
  await openTracked(page)
  await expect(page.getByText('Habilita los permisos de ubicación en tu navegador')).toBeVisible()
  await page.getByRole('button', { name: 'Cerrar' }).click()
  await expect(page.getByText('Permisos de ubicación', { exact: true })).toBeHidden()
})
