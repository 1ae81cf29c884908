/*
 * Takes a page that keeps work orders on the device through a killed tab, dropped answers, a
 * second tab, a change of user and failing storage. The tests write orders on the page, then
 * compare the texts it shows with the effects that control has recorded, which arrived narrows to
 * created orders. The connection is switched on the browser context, so it goes and returns for
 * all of its tabs together. What counts is the order of steps: where the tab dies, leaves or opens
 * while the connection is off decides what can still be sent.
 */
import type { BrowserContext, Page } from '@playwright/test'
import { expect, test } from '../support/test'
import { createOrder, orderTexts, sync } from './phone'

type Effect = { method: string; path: string; body: unknown }
/**
 * Sorting makes the comparison independent of the order of arrival. Equal texts stay in the list,
 * so an order that was written twice shows up as two entries.
 */
const arrived = (effects: Effect[]) =>
  effects
    .filter(({ method, path }) => method === 'POST' && path.endsWith('/fs_ordenes_trabajo'))
    .map(({ body }) => (body as { descripcion_trabajo: string }).descripcion_trabajo)
    .sort()

/** The process of the tab is gone at once, as when a battery ends. */
async function crash(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page)
  // The wait begins before the command goes out, since an event that fires with nobody waiting is
  // lost.
  const crashed = page.waitForEvent('crash')
  // The process that would answer is the one that dies, so the promise may reject or stay open. It
  // is not awaited, and a rejection is swallowed, as it would otherwise count as unhandled.
  void session.send('Page.crash').catch(() => undefined)
  await crashed
  await page.close()
}

async function openTab(context: BrowserContext): Promise<Page> {
  const page = await context.newPage()
  await page.goto('/dashboard')
  return page
}

test('a record written down right before the tab dies arrives once', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/dashboard')
  await sync(page)
  await context.setOffline(true)
  await createOrder(page, 'Cierre en el subterráneo')
  // Still offline, and with no sync in between: what survives is what had been stored by the time
  // createOrder returned.
  await crash(page)

  await context.setOffline(false)
  const later = await openTab(context)
  // The poll comes before the explicit sync, so the new tab has to send the order of its own
  // accord.
  await expect.poll(async () => arrived(await control.effects())).toEqual(['Cierre en el subterráneo'])
  await sync(later)
  expect(await orderTexts(later)).toEqual(['Cierre en el subterráneo'])
  // A second look after the sync, because a repeated sending would only show up now.
  expect(arrived(await control.effects())).toHaveLength(1)
})

test('a lost answer does not make a second record', async ({ page, signIn, control }) => {
  await signIn('tecnico')
  await page.goto('/dashboard')
  await createOrder(page, 'Una vez')
  await control.fault({
    method: 'POST',
    path: '/api/offline-sync/fieldservice/fs_ordenes_trabajo',
    drop: true,
    times: 3,
  })
  for (let round = 0; round < 3; round++) await sync(page)
  expect(arrived(await control.effects())).toEqual(['Una vez'])
  expect(await orderTexts(page)).toEqual(['Una vez'])
})

test('two tabs work on the same records, and neither undoes the other', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/dashboard')
  await sync(page)
  await context.setOffline(true)
  await createOrder(page, 'Primera pestaña')
  await context.setOffline(false)
  const other = await openTab(context)
  expect(await orderTexts(other)).toEqual(['Primera pestaña'])
  await context.setOffline(true)
  await createOrder(other, 'Segunda pestaña')
  // With the connection off, this text can reach the other tab only through what both share on the
  // device.
  await createOrder(page, 'Otra vez la primera')
  expect(await orderTexts(other)).toEqual(['Otra vez la primera', 'Primera pestaña', 'Segunda pestaña'])

  await context.setOffline(false)
  // Both tabs sync at the same time and compete for the same three orders. An order sent by both
  // would make a fourth entry below.
  await Promise.all([sync(page), sync(other)])
  await expect
    .poll(async () => arrived(await control.effects()))
    .toEqual(['Otra vez la primera', 'Primera pestaña', 'Segunda pestaña'])
})

test('the next person on the device neither sees nor sends what the first left behind', async ({
  page,
  context,
  signIn,
  control,
}) => {
  await signIn('tecnico')
  await page.goto('/dashboard')
  await sync(page)
  await context.setOffline(true)
  await createOrder(page, 'De Tomás')
  // The page has to be gone before the connection returns, or it could send the order while its
  // writer is still signed in.
  await page.goto('about:blank')
  await context.setOffline(false)
  await context.clearCookies()

  await signIn('tecnico2')
  await page.goto('/dashboard')
  await sync(page)
  expect(await orderTexts(page)).toEqual([])
  expect(arrived(await control.effects())).toEqual([])

  // An open page would go on asking, and get a session of its own between the two halves of the sign-in.
  await page.goto('about:blank')
  await context.clearCookies()
  await signIn('tecnico')
  await page.goto('/dashboard')
  await expect.poll(async () => arrived(await control.effects())).toEqual(['De Tomás'])
})

test('a full device says so for as long as work is at stake', async ({ page, signIn }) => {
  await signIn('tecnico')
  await page.goto('/dashboard')
  await sync(page)
  // A worker has a global scope of its own, so the prototype must be replaced in there; a change
  // made in the page would not touch it.
  const database = page.workers().find(worker => worker.url().includes('database.worker'))!
  await database.evaluate(() => {
    const store = IDBObjectStore.prototype
    // The real method is parked on the worker's global object, where the string evaluated later
    // finds it under the bare name put.
    Object.assign(globalThis, { put: store.put })
    store.put = () => {
      throw new DOMException('The device is full', 'QuotaExceededError')
    }
  })
  await createOrder(page, 'Sin espacio')
  const notice = page.getByText('No se pueden guardar tus cambios en este dispositivo')
  await expect(notice).toBeVisible()

  await database.evaluate('IDBObjectStore.prototype.put = put')
  // A write that succeeds after the repair is what should take the notice away.
  await createOrder(page, 'Con espacio')
  await expect(notice).toBeHidden({ timeout: 10_000 })
})
