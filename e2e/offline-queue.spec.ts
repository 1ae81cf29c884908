/*
 * Queues new areas while the browser is offline and checks what reaches the server once the
 * connection or the right user is back. The tests call the page's own queue functions and compare
 * the names that the server recorded, so a loss, a repeat or a wrong order shows. The queue is
 * shared by the tabs of a context, and an entry is expected to go out only under the user who
 * wrote it. Tabs also share cookies and the offline switch, which the steps have to allow for.
 */
import type { Page } from '@playwright/test'
import { expect, test } from './support/test'

const created = (effects: { method: string; path: string; body: unknown }[]) =>
  effects
    .filter(({ method, path }) => method === 'POST' && path === '/areas')
    .map(({ body }) => (body as { nombre_area: string }).nombre_area)

/** Writes an area down in a dead spot. */
async function createOffline(page: Page, name: string) {
  // The form has to be loaded while there is still a connection. Afterwards the whole context
  // stays offline, so the caller has to switch it on again.
  await page.goto('/areas/create')
  const field = page.getByLabel('Nombre')
  await field.waitFor()
  await page.context().setOffline(true)
  await field.fill(name)
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('Área guardada localmente.')).toBeVisible()
}

/** Leaves the page first: an answer still on its way would bring its old session back. */
async function signOut(page: Page) {
  await page.goto('about:blank')
  await page.context().clearCookies()
}

/**
 * Evaluated in the page, whose global offlineStorage it uses; evaluate waits for the promise and
 * hands back its result, here with the counts of processed and pending entries.
 */
const sendQueue = (page: Page) => page.evaluate('offlineStorage.processRequestQueue()')
const waiting = (page: Page) => page.evaluate('offlineStorage.getRequestQueue().then(queue => queue.length)')

test('work done without a connection outlives its tab and arrives once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  await createOffline(page, 'Bodega Norte')
  expect(created(await control.effects())).toEqual([])
  await page.close()

  await context.setOffline(false)
  const later = await context.newPage()
  await later.goto('/areas')
  await sendQueue(later)
  await expect(later.getByText('Área creada exitosamente.')).toBeVisible()
  await expect(later.getByRole('row', { name: /Bodega Norte/ })).toBeVisible()
  // A second run must find nothing left to send.
  await sendQueue(later)
  expect(created(await control.effects())).toEqual(['Bodega Norte'])
})

test('a lost reply does not make a second record', async ({ page, context, signIn, control, foreign }) => {
  await signIn('admin')
  await createOffline(page, 'Bodega Norte')
  // Set before the connection returns, so that it meets the first attempt.
  await control.fault({ method: 'POST', path: '/areas', drop: true })
  await context.setOffline(false)
  await sendQueue(page)
  await sendQueue(page)
  // A server that doesn't know it by its key would take it twice: there its writer has to look.
  if (foreign)
    await expect(page.getByText('Revisa si quedó guardado antes de enviarlo otra vez.')).toBeVisible()
  else await expect.poll(() => waiting(page)).toBe(0)
  expect(created(await control.effects())).toEqual(['Bodega Norte'])
})

test('two tabs that come back at the same moment send everything once, in order', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  const other = await context.newPage()
  await other.goto('/areas')
  for (const name of ['Área 1', 'Área 2', 'Área 3']) {
    // The previous round ended offline, and the form couldn't be loaded that way.
    await context.setOffline(false)
    await createOffline(page, name)
  }
  await context.setOffline(false)
  await Promise.all([sendQueue(page), sendQueue(other)])
  await expect.poll(() => waiting(page)).toBe(0)
  expect(created(await control.effects())).toEqual(['Área 1', 'Área 2', 'Área 3'])
})

test('after a night offline the work waits for its user to sign in again', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  await createOffline(page, 'Bodega Norte')
  await context.clearCookies()
  await context.setOffline(false)
  await sendQueue(page)
  await expect(page).toHaveURL(/\/login$/)
  expect(await waiting(page)).toBe(1)

  await signOut(page)
  await signIn('coordinador')
  await page.goto('/areas')
  await sendQueue(page)
  expect(created(await control.effects())).toEqual([])

  await signOut(page)
  await signIn('admin')
  await page.goto('/areas')
  expect(await sendQueue(page)).toMatchObject({ processed: 1, pending: 0 })
  expect(created(await control.effects())).toEqual(['Bodega Norte'])
})

test('what one tab still shows of one person is not filed under whoever signed in beside it', async ({
  page,
  signIn,
  control,
  foreign,
}) => {
  test.skip(foreign, 'needs a server that knows the writer of a write')
  await signIn('admin')
  await page.goto('/areas/create')
  await page.getByLabel('Nombre').fill('Bodega Norte')
  // An answer still on its way would bring the old session back.
  await page.waitForLoadState('networkidle')
  // page.request shares its cookies with the page, so the session changes hands while the open
  // form still belongs to admin.
  await page.request.post('/__control/sign-in', { data: { email: 'coordinador@velora.test' } })
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('Otra persona inició sesión en este navegador')).toBeVisible()
  expect(created(await control.effects())).toEqual([])
  expect(await waiting(page)).toBe(1)

  await signOut(page)
  await signIn('admin')
  await page.goto('/areas')
  // No queue run is started by hand this time: opening the page as admin has to be enough.
  await expect.poll(async () => created(await control.effects())).toEqual(['Bodega Norte'])
})
