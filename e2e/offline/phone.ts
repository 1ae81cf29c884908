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
  const script = `async ([file, argument]) => {
    const { user } = JSON.parse(document.getElementById('app').dataset.page).props.auth
    const { openFor } = await import('/build/' + file)
    const db = await openFor({ userId: user.id, empresaId: user.id_empresa_pertenece })
    return (${work})(db, argument)
  }`
  return page.evaluate(`(${script})(${JSON.stringify([file, argument])})`)
}

export const createTicket = (page: Page, titulo: string) =>
  onPhone(page, (db, titulo) => db.table('fs_tickets').create({ titulo }), titulo)

export const sync = (page: Page) => onPhone(page, db => db.sync())

export const ticketTitles = (page: Page) =>
  onPhone(page, async db =>
    (await db.table('fs_tickets').find()).map(({ titulo }) => titulo as string).sort(),
  )
