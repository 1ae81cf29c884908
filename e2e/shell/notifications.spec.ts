/*
 * Emits events on named channels and checks what the open windows make of them: the counts on two
 * bells, the entries of their lists, sounds, a download and the rows of the history. An event is
 * heard only after a page has joined its channel, so the tests wait for that before they emit. The
 * last two tests emit nothing and work with notifications that are already stored or that another
 * user's action brings about.
 */
import type { Page } from '@playwright/test'
import { listens } from '../support/listening'
import { expect, test } from '../support/test'

/**
 * The accessible name also carries the count, as in ': 1 sin leer', so only its start is matched.
 */
const centre = (page: Page) => page.getByRole('button', { name: /^Centro de notificaciones/ })
const inboxBell = (page: Page) => page.getByRole('button', { name: /^Notificaciones/ })
/**
 * Finds entries only while a list is open, as they are looked for inside the dialog.
 */
const entries = (page: Page) => page.getByRole('dialog').getByRole('listitem')

/** Notes what the page would play: test browsers have no speakers. */
const listenToSounds = (page: Page) =>
  page.addInitScript(() => {
    // An init script runs again in every document, ahead of the page's own scripts, so each load
    // starts with an empty list.
    const played: string[] = []
    Object.assign(window, { played })
    HTMLMediaElement.prototype.play = function () {
      // The src property gives the absolute address; its path alone can be compared without
      // knowing the server, as in '/sounds/ding.mp3'.
      played.push(new URL(this.src).pathname)
      return Promise.resolve()
    }
  })
const played = (page: Page) => page.evaluate(() => (window as unknown as { played: string[] }).played)

async function openDashboard(page: Page) {
  await page.goto('/dashboard')
  await listens(page, 'empresa.2')
}

test('an event reaches every window once, and leads to its page', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('agente')
  const second = await context.newPage()
  // Both windows must be listening before the first event goes out, or one of them would miss it.
  await Promise.all([page, second].map(openDashboard))

  // The whole company shares this channel. Of the two events the windows count one: that for user
  // 5 leaves no entry with the agent, that for user 4 does.
  await control.emit('empresa.2', '.notificacion', { usuario_id: 5, titulo: 'Para el técnico' })
  await control.emit('empresa.2', '.notificacion', {
    usuario_id: 4,
    tipo: 'aprobacion',
    titulo: 'Solicitud aprobada',
    mensaje: 'Tu cambio de turno',
    data: { url: '/notificaciones?search=turno' },
  })
  for (const window of [page, second]) {
    await expect(centre(window)).toHaveAccessibleName(/: 1 sin leer/)
    await centre(window).click()
    // A list of one pattern also demands that there is exactly one entry.
    await expect(entries(window)).toHaveText([/Solicitud aprobada.*Tu cambio de turno.*Ahora/])
  }

  // Both windows sent a copy; the history has one beside the demo's own.
  await entries(page)
    .getByRole('button', { name: /Solicitud aprobada/ })
    .first()
    .click()
  await expect(page).toHaveURL(/notificaciones\?search=turno/)
  await expect(page.getByRole('row', { name: /Tu cambio de turno/ })).toHaveCount(2)
  // The exact name, without a number behind it, shows that opening the entry has marked it as
  // read.
  await expect(centre(page)).toHaveAccessibleName('Centro de notificaciones')
})

test('a finished export is saved from its notification', async ({ page, signIn, control }) => {
  await signIn('agente')
  await openDashboard(page)
  const data = { url: '/images/icons/icon-192x192.png' }
  // Without a usuario_id the event isn't meant for one person, and the agent gets it too.
  await control.emit('empresa.2', '.notificacion', { titulo: 'Exportación lista', data })
  await centre(page).click()
  // The wait for the download starts along with the click, because a download that began earlier
  // would go unnoticed.
  const [file] = await Promise.all([
    page.waitForEvent('download'),
    entries(page).getByRole('button').first().click(),
  ])
  expect(file.suggestedFilename()).toBe('icon-192x192.png')
  await expect(page).toHaveURL(/dashboard/)
})

test('sounds follow the event, until the user turns them off', async ({ page, request, signIn, control }) => {
  await listenToSounds(page)
  await signIn('agente')
  await openDashboard(page)
  await control.emit('empresa.2', '.notificacion', { titulo: 'Uno', sonido_predefinido: 'ding' })
  await control.emit('empresa.2', '.ticket.cerrado', { ticket_id: 1 })
  // The first event names its sound; the second names none and gets the default one.
  await expect.poll(() => played(page)).toEqual(['/sounds/ding.mp3', '/sounds/default.mp3'])
  // Nothing was really played, so a missing file wouldn't show. Each one is therefore fetched and
  // its type checked.
  for (const sound of await played(page)) {
    const response = await request.get(sound)
    expect([response.status(), response.headers()['content-type']]).toEqual([200, 'audio/mpeg'])
  }

  await centre(page).click()
  await page.getByRole('button', { name: 'Con sonido' }).click()
  await control.emit('empresa.2', '.notificacion', { titulo: 'Tres' })
  // The third entry proves that the event has arrived. Without this wait the two earlier sounds
  // would be counted before a third could be added.
  await expect(entries(page)).toHaveCount(3)
  expect(await played(page)).toHaveLength(2)
})

test('the inbox bell counts an event once, however it arrives', async ({ page, signIn, control }) => {
  await signIn('agente')
  await openDashboard(page)
  // The inbox has a channel of its own, which openDashboard doesn't wait for.
  await listens(page, 'private-whatsapp-oficial.2')
  const event = { tipo: 'mencion', titulo: 'Te mencionaron', mensaje: 'En el chat de Rosa', data: {} }
  await control.emit('private-whatsapp-oficial.2', '.notificacion', event)
  await expect(inboxBell(page)).toHaveAccessibleName(/: 1 sin leer/)
  // The second way for an event to arrive: as a browser event on the window, with the same content
  // as detail.
  const passOn = (detail: object) =>
    page.evaluate(
      detail => window.dispatchEvent(new CustomEvent('whatsapp-notification', { detail })),
      detail,
    )
  await passOn(event)
  // Each message has another text and counts as new. With the first event that makes ten, which
  // the bell shows as '9+'; had the repeated one counted too, the list below would hold eleven.
  for (let number = 1; number <= 9; number++) await passOn({ ...event, mensaje: `Mensaje ${number}` })
  await expect(inboxBell(page)).toHaveAccessibleName(/: 9\+ sin leer/)

  await inboxBell(page).click()
  await expect(entries(page)).toHaveCount(10)
  await page.getByRole('button', { name: 'Marcar todas' }).click()
  await expect(inboxBell(page)).toHaveAccessibleName('Notificaciones')
  await page.getByRole('button', { name: 'Limpiar' }).click()
  await expect(page.getByText('No hay notificaciones')).toBeVisible()
  // Null means that the key itself is gone, not that an empty list is stored under it.
  expect(await page.evaluate(() => localStorage.getItem('whatsapp_notificaciones'))).toBeNull()
})

test('the history is searched, read and cleared', async ({ page, signIn }) => {
  await signIn('agente')
  await page.goto('/notificaciones?tipo=ticket_cerrado')
  // The heading row and two notifications, the same two that are deleted at the end.
  await expect(page.getByRole('row')).toHaveCount(3)
  await page.getByRole('button', { name: /^Ticket Cerrado.*QPL-20398/ }).click()
  await expect(page.getByRole('dialog')).toContainText('equipo reemplazado')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('row', { name: /QPL-20398/ })).not.toContainText('Sin leer')

  await page.getByRole('checkbox', { name: 'Seleccionar todos' }).check()
  await page.getByRole('button', { name: 'Eliminar' }).click()
  await expect(page.getByText('2 notificaciones eliminadas.')).toBeVisible()
  await expect(page.getByText('Ninguna notificación coincide')).toBeVisible()
})

test('who had no page open finds on the next morning what came, once in every window', async ({
  page,
  browser,
  baseURL,
  signIn,
}) => {
  // A page made by the browser itself has its own context and cookies, so the admin and the other
  // user can be signed in side by side.
  const leader = await browser.newPage({ baseURL, serviceWorkers: 'block' })
  await signIn('admin', leader)
  await leader.goto('/proyectos/1?pestana=equipo')
  await leader
    .getByRole('button', { name: /^Agregar/ })
    .first()
    .click()
  const form = leader.getByRole('dialog')
  await form.getByRole('combobox', { name: 'Usuarios' }).click()
  await leader.getByRole('option', { name: /bodega@velora/ }).click()
  // Closes the list of options, while the dialog stays open for its button.
  await leader.keyboard.press('Escape')
  await form.getByRole('button', { name: /^Agregar/ }).click()
  // The membership has to be stored before the new member signs in, since he is to find its
  // notification waiting.
  await expect(leader.getByText('Miembro agregado')).toBeVisible()

  await signIn('bodega')
  await page.goto('/dashboard')
  const second = await page.context().newPage()
  await second.goto('/dashboard')
  for (const window of [page, second]) {
    await expect(centre(window)).toHaveAccessibleName(/: 1 sin leer/)
    await centre(window).click()
    await expect(entries(window)).toHaveText([/Te sumaron a un proyecto/])
  }
  await page.reload()
  await listens(page, 'empresa.2')
  // A second copy might come in late, and a count of one would pass before it did. The pause
  // leaves it time to appear.
  await page.waitForTimeout(1500)
  await centre(page).click()
  await expect(entries(page)).toHaveCount(1)
  await entries(page).getByRole('button').first().click()
  await expect(page).toHaveURL('/proyectos/1')
  await page.goto('/notificaciones?search=sumaron')
  // One row although two windows were open: this notification was stored once, whereas in the
  // first test each window sent a copy.
  await expect(page.getByRole('row', { name: /Te sumaron/ })).toHaveCount(1)
})
