import type { Page } from '@playwright/test'
import { expect } from '../support/test'

/** An old Android phone with its position known. */
export const PHONE = {
  viewport: { width: 390, height: 844 },
  hasTouch: true,
  userAgent:
    'Mozilla/5.0 (Linux; Android 10; SM-A105M) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/120.0.0.0 Mobile Safari/537.36',
  geolocation: { latitude: -33.4545, longitude: -70.601 },
  permissions: ['geolocation'],
}

/** A photo as a phone's camera makes it, drawn by the page itself. */
export async function photoFile(page: Page, name: string, width = 1600, height = 1200) {
  const base64 = await page.evaluate(
    ([wide, high]) => {
      const canvas = Object.assign(document.createElement('canvas'), { width: wide, height: high })
      const context = canvas.getContext('2d')!
      for (let stripe = 0; stripe < 40; stripe++) {
        context.fillStyle = `hsl(${stripe * 9} 60% 55%)`
        context.fillRect((stripe * wide) / 40, 0, wide / 40, high)
      }
      return canvas.toDataURL('image/jpeg', 0.9).split(',')[1]!
    },
    [width, height] as const,
  )
  return { name, mimeType: 'image/jpeg', buffer: Buffer.from(base64, 'base64') }
}

export async function addPhoto(page: Page, list: string, name = 'IMG_1.jpg') {
  const file = await photoFile(page, name)
  const chooser = page.waitForEvent('filechooser')
  await page.getByRole('button', { name: `Agregar: ${list}` }).click()
  await (await chooser).setFiles(file)
  // Old phones take their time to make it smaller.
  await expect(page.getByRole('img', { name })).toBeVisible({ timeout: 30_000 })
}

/** Soon after the take the page asks whether that can be. */
export async function arrive(page: Page) {
  page.once('dialog', question => question.accept())
  await page.getByRole('button', { name: 'Registrar llegada' }).click()
}

export async function sign(page: Page, whose: string) {
  await page.getByRole('group', { name: whose }).getByRole('button', { name: 'Firmar' }).click()
  const pad = page.getByRole('dialog').getByRole('img', { name: 'Área para firmar' })
  const box = (await pad.boundingBox())!
  await page.mouse.move(box.x + 30, box.y + 90)
  await page.mouse.down()
  for (let step = 1; step <= 12; step++) {
    await page.mouse.move(box.x + 30 + step * 18, box.y + 90 + (step % 2 ? -30 : 30))
  }
  await page.mouse.up()
  await page.getByRole('button', { name: 'Listo' }).click()
  await expect(page.getByRole('img', { name: whose })).toBeVisible()
}

/** Everything that a successful pick-up asks for, up to the last press. */
export async function fillPickup(page: Page, serial = 'PX1001') {
  await page.getByRole('button', { name: 'Cerrar visita' }).click()
  await page.getByText('Exitoso', { exact: true }).click()
  await page.getByLabel('Serie del equipo').fill(serial)
  await addPhoto(page, 'Fotos del retiro')
  await page.getByRole('button', { name: 'Usar la del comercio' }).click()
  await page.getByLabel('Nombre de quien entrega').fill('Rosa Henríquez')
  await page.getByLabel('Teléfono de contacto').fill('+56981234410')
  await sign(page, 'Firma de quien entrega')
  await page.getByRole('button', { name: /Usar mi firma guardada/ }).click()
}

/** The steps of visits among the writes that took effect. */
export const stepsIn = (effects: { path: string }[]) =>
  effects.flatMap(({ path }) => /^\/qpl\/mi-panel\/([\w-]+\/\d+)$/.exec(path)?.[1] ?? [])
