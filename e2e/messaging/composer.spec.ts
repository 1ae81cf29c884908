/*
 * Tests what leaves the message field of the chats: texts, locations, voice notes, files and
 * planned messages. Answers are lost, requests refused, pages reloaded and conversations switched
 * in the middle of it. The screen then has to show what is still unsent, while `control.effects()`
 * tells what the server really took in. Recording runs on invented media, and `hasRecorded` is
 * awaited before anything interrupts or sends a recording.
 */
import type { Page } from '@playwright/test'
import { hasRecorded, withInventedMedia } from '../support/inventedMedia'
import { expect, test } from '../support/test'

test.use({
  permissions: ['microphone', 'geolocation'],
  geolocation: { latitude: -33.4569, longitude: -70.6483 },
  launchOptions: withInventedMedia,
})

const messages = (page: Page) => page.getByRole('log', { name: 'Mensajes' }).getByRole('article')
const unsent = (page: Page) => page.getByRole('article', { name: 'Por enviar' })
const field = (page: Page) => page.getByRole('textbox', { name: 'Mensaje', exact: true })

/** The server gets the next write to this address, the page no answer. */
const loseAnswer = (page: Page, path: string) =>
  page.route(
    `**/${path}`,
    async route => {
      // The order matters: `fetch` carries the write to the server, and then `abort` shows the
      // page a failed request. Aborting alone would lose the write itself. With `times: 1` a
      // repeated attempt passes untouched.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )

test('a quick reply, a location and a voice note go out once each, although answers are lost', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await expect(messages(page).last()).toContainText('media hora')

  // The merchant's data take longer than the choice: nothing goes out half filled.
  await control.fault({ path: '/whatsapp/chat-oficial/conversacion/1/datos-cliente', delay: 800 })
  await field(page).fill('/direccion')
  await expect(page.getByRole('option', { name: /Confirmar dirección/ })).toBeVisible()
  // The first Enter takes the quick reply, the later one sends it. In between, the check waits for
  // the order and merchant to be filled in, which the delay puts off by 800 ms.
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue(/QPL-20418 de Panadería San Camilo/)
  await loseAnswer(page, 'enviar-mensaje')
  await field(page).press('Enter')
  await expect(field(page)).toHaveValue('')
  // Nobody presses anything again for the text: it has to leave the unsent ones without help. The
  // location below shows an error and is sent by a second press.
  await expect(unsent(page)).toHaveCount(0)

  await page.getByRole('button', { name: 'Ubicación' }).click()
  await page.getByRole('button', { name: 'Obtener mi ubicación' }).click()
  // The granted position appears with five decimals, so -33.4569 reads -33.45690.
  await expect(page.getByText('-33.45690, -70.64830')).toBeVisible()
  await loseAnswer(page, 'enviar-ubicacion')
  const send = page.getByRole('button', { name: 'Enviar ubicación' })
  await send.click()
  await expect(page.getByText('Error enviando ubicación')).toBeVisible()
  await send.click()
  await expect(page.getByRole('dialog')).toBeHidden()
  await expect(messages(page).last()).toContainText('Mi ubicación actual')

  await page.getByRole('button', { name: 'Grabar audio' }).click()
  await hasRecorded(page, 1)
  await loseAnswer(page, 'enviar-audio')
  await page.getByRole('button', { name: 'Enviar audio' }).click()
  await expect(
    messages(page)
      .getByRole('button', { name: /Reproducir/ })
      .last(),
  ).toBeVisible()
  await expect(unsent(page)).toHaveCount(0)

  // Only the last part of each path counts, and writes of other kinds are filtered out. One entry
  // for each kind shows that a repeated attempt wasn't taken as a new message.
  const sent = (await control.effects()).map(({ path }) => path.split('/').at(-1)!)
  expect(sent.filter(path => path.startsWith('enviar-'))).toEqual([
    'enviar-mensaje',
    'enviar-ubicacion',
    'enviar-audio',
  ])
})

test('what is being recorded or planned never reaches the next customer', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await page.getByRole('button', { name: 'Grabar audio' }).click()
  await hasRecorded(page, 1)
  const list = page.getByRole('complementary', { name: 'Conversaciones' })
  await list.getByRole('button', { name: /Farmacia Los Boldos/ }).click()
  // The message field is back, so the recorder didn't move along into this conversation.
  await expect(field(page)).toBeVisible()

  await page.getByRole('button', { name: 'Mensajes programados' }).click()
  await page.getByRole('button', { name: 'Nuevo', exact: true }).click()
  const dialog = page.getByRole('dialog')
  await dialog.getByLabel('Mensaje').fill('Ya vamos en camino')
  // Closes the dialog without planning anything. The text must stay as a draft of this
  // conversation: empty for Rosa Henríquez, there again on return.
  await page.keyboard.press('Escape')
  await list.getByRole('button', { name: /Rosa Henríquez/ }).click()
  await page.getByRole('button', { name: 'Mensajes programados' }).click()
  await page.getByRole('button', { name: 'Nuevo', exact: true }).click()
  await expect(dialog.getByLabel('Mensaje')).toHaveValue('')
  await page.keyboard.press('Escape')

  await list.getByRole('button', { name: /Farmacia Los Boldos/ }).click()
  await page.getByRole('button', { name: 'Mensajes programados' }).click()
  await expect(dialog.getByLabel('Mensaje')).toHaveValue('Ya vamos en camino')
  const soon = await page.evaluate(() => {
    const at = new Date(Date.now() + 5 * 60_000)
    // The field takes local time without a zone, while `toISOString` writes UTC. Taking the offset
    // off first makes up for it: at UTC-4 the offset is 240 minutes, so 16:05 UTC is written as
    // 12:05. The first 16 characters end at the minutes. It runs in the page to use the browser's
    // own time zone.
    return new Date(at.getTime() - at.getTimezoneOffset() * 60_000).toISOString().slice(0, 16)
  })
  await dialog.getByLabel('Fecha y hora').fill(soon)
  await dialog.getByRole('button', { name: 'Programar', exact: true }).click()
  await expect(dialog.getByText('Pendiente')).toBeVisible()

  // Ten minutes lie beyond the planned five, so the message is due.
  await control.clock(10 * 60_000)
  await expect(dialog.getByText('Enviado')).toBeVisible()
  await page.keyboard.press('Escape')
  await expect(messages(page).last()).toContainText('Ya vamos en camino')
  // The recording begun for the first customer was dropped on switching, and sent to nobody.
  expect((await control.effects()).some(({ path }) => path.endsWith('enviar-audio'))).toBe(false)
})

test('on a phone a voice note for a merchant outlasts a look at the list, and files that failed wait there', async ({
  page,
  signIn,
  control,
}) => {
  await page.setViewportSize({ width: 390, height: 844 })
  await signIn('agente')
  await page.goto('/textmebot/chat')
  await page.getByRole('button', { name: 'Ferretería Alameda', exact: true }).click()
  await page.getByRole('button', { name: 'Grabar nota de voz' }).click()
  await hasRecorded(page, 1)
  await page.getByRole('button', { name: 'Volver a conversaciones' }).click()
  await expect(page.getByText('para Ferretería Alameda')).toBeVisible()

  // Two refusals are used up by the voice note and the PDF, one each. The retry is the third
  // request and gets through.
  await control.fault({ path: '/textmebot/conversaciones/4/enviar-archivo', status: 422, times: 2 })
  await page.getByRole('button', { name: 'Enviar nota' }).click()
  await page.getByRole('button', { name: 'Ferretería Alameda', exact: true }).click()
  await expect(unsent(page)).toHaveCount(1)
  const file = { name: 'guia.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') }
  await page.getByLabel('Archivo para enviar').setInputFiles(file)
  const retry = page.getByRole('button', { name: 'Reintentar' })
  await expect(retry).toHaveCount(2)
  // Both files wait at this point. Retrying the first leaves one behind, so a success clears its
  // own entry and not its neighbour's.
  await retry.first().click()
  await expect(unsent(page)).toHaveCount(1)
  await expect(messages(page).getByRole('button', { name: 'Reproducir audio' }).last()).toBeVisible()
})

test('a voice note whose page went away while it was spoken waits in its conversation', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('agente')
  const left = page.getByRole('region', { name: 'Nota de voz sin enviar' })
  // Asks for the writes anew at every call, which lets `expect.poll` repeat it until the note has
  // arrived.
  const sent = async () => (await control.effects()).map(({ path }) => path.split('/').at(-1))
  await page.goto('/whatsapp/chat-oficial?chat=1')
  await page.getByRole('button', { name: 'Grabar audio' }).click()
  await hasRecorded(page, 3)
  // The recording is neither stopped nor sent before the page goes, so what was spoken has to come
  // from storage that outlives the page.
  await page.reload()
  await left.getByRole('button', { name: 'Enviar nota' }).click()
  await expect(left).toBeHidden()
  await expect.poll(sent).toContain('enviar-audio')

  await page.goto('/textmebot/chat')
  const merchant = page.getByRole('button', { name: 'Ferretería Alameda', exact: true })
  await merchant.click()
  await page.getByRole('button', { name: 'Grabar nota de voz' }).click()
  await hasRecorded(page, 3)
  await page.goto('/textmebot/chat')
  await merchant.click()
  await left.getByRole('button', { name: 'Descartar' }).click()
  await expect(left).toBeHidden()
  await page.reload()
  await merchant.click()
  // An absent region counts as hidden, even while the page is still loading. Waiting for the
  // message field first makes the next check mean that the discarded note stayed away.
  await expect(page.getByRole('textbox', { name: 'Mensaje' })).toBeVisible()
  await expect(left).toBeHidden()
  expect(await sent()).not.toContain('enviar-archivo')
})
