import { spawn } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { chromium, expect, type Page } from '@playwright/test'
import { findBrowser } from '../../scripts/browser.mjs'

/** A browser that keeps its data in `profile` and can die at any moment, as on a phone without memory. */
export async function openKillable(profile: string): Promise<{ page: Page; kill: () => Promise<void> }> {
  const port = join(profile, 'DevToolsActivePort')
  const options = ['--headless', '--no-sandbox', '--disable-gpu', '--remote-debugging-port=0', '--lang=es-CL']
  const process_ = spawn(
    findBrowser() ?? 'chromium',
    [...options, `--user-data-dir=${profile}`, 'about:blank'],
    {
      stdio: 'ignore',
      detached: true,
    },
  )
  const ended = new Promise(resolve => process_.once('exit', resolve))
  const end = () => process.kill(-process_.pid!, 'SIGKILL')
  // A test that fails halfway leaves none behind.
  process.once('exit', end)
  process_.once('exit', () => process.off('exit', end))
  let address = ''
  await expect(async () => {
    const [number] = (await readFile(port, 'utf8')).split('\n')
    address = `http://127.0.0.1:${number}`
    expect((await fetch(`${address}/json/version`)).ok).toBe(true)
  }).toPass({ timeout: 20_000 })
  const browser = await chromium.connectOverCDP(address)
  const [context] = browser.contexts()
  const page = await context!.newPage()
  await page.setViewportSize({ width: 1440, height: 900 })
  return {
    page,
    kill: async () => {
      end()
      await ended
    },
  }
}

/** Until the device has these words. Typing has to pause first, which a busy machine notices late. */
export const untilKept = (page: Page, words: string) =>
  expect
    .poll(() =>
      page.evaluate(async words => {
        const settled = <Result>(request: IDBRequest<Result>) =>
          new Promise<Result>(resolve => {
            request.onsuccess = () => resolve(request.result)
          })
        const database = await settled(indexedDB.open('velora-app'))
        const kept = await settled(database.transaction('offline_data').objectStore('offline_data').getAll())
        database.close()
        return JSON.stringify(kept).includes(words)
      }, words),
    )
    .toBe(true)
