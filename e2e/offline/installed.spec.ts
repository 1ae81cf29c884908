/*
 * Runs the client with its service worker and checks what still works without a connection:
 * opening saved pages, keeping writes and sending them later. Tests that rely on a saved page wait
 * until the worker controls the page and the copy exists before they open it offline. Copies
 * belong to the signed-in user and writes wait in a queue in the browser; the results are checked
 * on the screen and, for writes, against what the server recorded.
 */
import type { Page, Route } from '@playwright/test'
import { keptPages, untilCopied } from '../support/onDevice'
import { expect, test } from '../support/test'

// readyForOffline waits for a controlling worker, which never comes where workers are blocked.
test.use({ serviceWorkers: 'allow' })
// Every test installs the whole client into a fresh browser profile.
test.setTimeout(180_000)

/** From then on the device has all that it needs. */
const readyForOffline = (page: Page) =>
  page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 120_000 })

const waiting = (page: Page) => page.evaluate('offlineStorage.getRequestQueue().then(queue => queue.length)')

const createdAreas = (effects: { method: string; path: string }[]) =>
  effects.filter(({ method, path }) => method === 'POST' && path === '/areas')

test('work done in a basement outlives a restart there and arrives once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  await page.goto('/areas')
  await readyForOffline(page)
  // Followed as a link and not loaded as a document, so the reload below really needs the copy.
  await page.getByRole('link', { name: 'Crear Área' }).click()
  await context.setOffline(true)
  await untilCopied(page, '/areas/create')
  // The browser itself has what the link got at this address, which is no document.
  await page.reload()
  await expect(page.getByText('Sin conexión - Trabajando en modo offline')).toBeVisible()
  await page.getByLabel('Nombre').fill('Bodega Norte')
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('Área guardada localmente.')).toBeVisible()

  await page.goto('/areas')
  await expect(page.getByRole('row', { name: /Comercial/ })).toBeVisible()
  await page.getByRole('button', { name: 'Sin conexión, 1 por enviar' }).click()
  await expect(page.getByText('Áreas · Bodega Norte')).toBeVisible()
  await page.keyboard.press('Escape')

  await context.setOffline(false)
  // Nothing is clicked: the return of the connection alone has to start the sending.
  await expect(page.getByText('✅ 1 acción sincronizada')).toBeVisible()
  await expect(page.getByRole('row', { name: /Bodega Norte/ })).toBeVisible()
  await page.reload()
  await expect(page.getByRole('button', { name: 'Sincronizado' })).toBeVisible()
  // Counted after the reload too, so that a renewed sending at start would show.
  expect(createdAreas(await control.effects())).toHaveLength(1)
})

test('a page that was never open says so, and comes with the connection', async ({
  page,
  context,
  signIn,
}) => {
  await signIn('admin')
  await page.goto('/dashboard')
  await readyForOffline(page)
  await context.setOffline(true)

  await page.goto('/cargos')
  await expect(page.getByText('Esta página no está guardada en el dispositivo')).toBeVisible()
  await page.getByRole('link', { name: 'Ir al inicio' }).click()
  await expect(page).toHaveURL(/\/dashboard$/)
  // A link is followed by the client itself, so its failure gets another message than the address
  // loaded above.
  await page.getByRole('link', { name: 'Contactos', exact: true }).first().click()
  await expect(page.getByText('No se pudo abrir la página')).toBeVisible()

  await page.goto('/cargos')
  // The page isn't loaded again by the test; it has to replace the notice itself.
  await context.setOffline(false)
  await expect(page.getByRole('link', { name: 'Crear Cargo' })).toBeVisible()
})

test('a closing that a link opened stands in the basement too', async ({ page, context, signIn }) => {
  const closing = '/qpl/mi-panel/mis-tareas/103/cierre'
  await signIn('tecnico')
  await page.goto(closing)
  await readyForOffline(page)
  await untilCopied(page, closing)
  await context.setOffline(true)
  await page.reload()
  await page.getByText('Exitoso', { exact: true }).click()
  await expect(page.getByRole('button', { name: 'Cerrar tarea' })).toBeVisible()
})

test('copies go with their user', async ({ page, context, signIn }) => {
  await signIn('admin')
  await page.goto('/areas')
  await readyForOffline(page)
  await untilCopied(page, '/areas')

  // Somebody else signs in while the former user's session is still there.
  await context.clearCookies()
  await signIn('agente')
  await page.goto('/dashboard')
  // Waiting for the new user's copy gives the client time to act on the change of user, so that
  // the next check doesn't look too early.
  await untilCopied(page, '/dashboard')
  expect(await keptPages(page)).not.toContain('/areas')

  await page.getByRole('button', { name: /^Cuenta de/ }).click()
  await page.getByRole('menuitem', { name: 'Cerrar sesión' }).click()
  await expect(page.getByRole('button', { name: /^Cuenta de/ })).toHaveCount(0)
  // Polled, since the copies may still be on their way out when the account button has already
  // gone.
  await expect.poll(() => keptPages(page)).toEqual([])
  await context.setOffline(true)
  await page.goto('/dashboard')
  await expect(page.getByText('Para iniciar sesión necesitas conexión a internet.')).toBeVisible()
})

test('two tabs come back at the same moment and send everything once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('admin')
  const other = await context.newPage()
  for (const [tab, name] of [
    [page, 'Bodega Norte'],
    [other, 'Bodega Sur'],
  ] as const) {
    await tab.goto('/areas/create')
    await tab.getByLabel('Nombre').waitFor()
    await context.setOffline(true)
    await tab.getByLabel('Nombre').fill(name)
    await tab.getByRole('button', { name: 'Crear Área' }).click()
    await expect(tab.getByText('Área guardada localmente.')).toBeVisible()
    // Offline applies to the whole context, so the second tab couldn't load its form unless the
    // connection came back after the first round.
    if (tab === page) await context.setOffline(false)
  }
  await context.setOffline(false)
  await expect.poll(() => waiting(page), { timeout: 30_000 }).toBe(0)
  expect(createdAreas(await control.effects())).toHaveLength(2)
})

test('a server that keeps silent is no reason to wait: the copy opens and says how old it is', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('admin')
  await page.goto('/areas')
  await readyForOffline(page)
  await untilCopied(page, '/areas')
  // The answer would take a minute; the copy has to show long before that.
  await control.fault({ path: '/areas', delay: 60_000 })
  await page.goto('/areas')
  await expect(page.getByText('El servidor no responde')).toBeVisible()
  await page.getByRole('button', { name: 'Actualizar' }).click()
  await expect(page.getByText('El servidor no responde')).toHaveCount(0)
})

/** The write takes effect, and its page never hears of it. */
const loseAnswer = async (route: Route) => {
  // The fetch carries the write out on the server, and the abort then hides the answer from the
  // page. With maxRedirects at 0 a redirect is returned as it is and not followed.
  await route.fetch({ maxRedirects: 0 })
  await route.abort('connectionreset')
}

test('a write without an answer is not silent, and a second try is no second record', async ({
  page,
  signIn,
  control,
}) => {
  await signIn('admin')
  await page.goto('/areas/create')
  await page.getByLabel('Nombre').fill('Bodega Norte')
  // Only the first attempt loses its answer; the second click goes through.
  await page.route('/areas', loseAnswer, { times: 1 })
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('No llegó la respuesta del servidor.')).toBeVisible()
  await page.getByRole('button', { name: 'Crear Área' }).click()
  await expect(page.getByText('Área creada exitosamente.')).toBeVisible()
  expect(createdAreas(await control.effects())).toHaveLength(1)
})
