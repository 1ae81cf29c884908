import { expect, test } from './workbench'

test('the position of a tracked technician reaches the server', async ({ context, control, openBench }) => {
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ latitude: -33.4489, longitude: -70.6693, accuracy: 15 })
  await openBench('tracking')
  await expect(async () => {
    const [point] = (await control.effects()).filter(({ path }) => path === '/api/fieldservice/gps/track')
    expect(point?.body).toMatchObject({ latitude: -33.4489, longitude: -70.6693, accuracy: 15 })
  }).toPass()
})

test('a refused permission is explained', async ({ page, openBench }) => {
  await openBench('tracking')
  await expect(page.getByText('Habilita los permisos de ubicación en tu navegador')).toBeVisible()
})
