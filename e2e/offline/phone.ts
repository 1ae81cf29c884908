/*
 * Lets a test work on the local database inside the page. The built module is found through the
 * manifest, opened for the user named in the page's data, and its database is handed to a function
 * that runs in the browser.
 */
import type { Page } from '@playwright/test'
import type { DatabaseManager } from '../../src/offline/store/databaseManager'

/** Runs `work` with the local database that the page has open, as its screens would. */
export async function onPhone<Argument, Result>(
  page: Page,
  work: (db: DatabaseManager, argument: Argument) => Promise<Result>,
  argument?: Argument,
): Promise<Result> {
  const manifest = await (await page.request.get('/build/manifest.json')).json()
  const { file } = manifest['src/offline/store/openFor.ts']
  // The function goes over as its source text, so it can't use variables from around it in the
  // test; the argument travels as JSON, and a left-out one arrives as null.
  const script = `async ([file, argument]) => {
    const { user } = JSON.parse(document.getElementById('app').dataset.page).props.auth
    const { openFor } = await import('/build/' + file)
    const db = await openFor({ userId: user.id, empresaId: user.id_empresa_pertenece })
    return (${work})(db, argument)
  }`
  return page.evaluate(`(${script})(${JSON.stringify([file, argument])})`)
}

/** Work orders are records that phones may write. */
export const createOrder = (page: Page, text: string) =>
  onPhone(page, (db, text) => db.table('fs_ordenes_trabajo').create({ descripcion_trabajo: text }), text)

export const sync = (page: Page) => onPhone(page, db => db.sync())

/**
 * Sorted, so that comparisons don't depend on the order that find returns.
 */
export const orderTexts = (page: Page) =>
  onPhone(page, async db =>
    (await db.table('fs_ordenes_trabajo').find())
      .map(({ descripcion_trabajo }) => descripcion_trabajo as string)
      .sort(),
  )
