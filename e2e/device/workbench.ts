import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { test as base } from '../support/test'

export { expect } from '../support/test'

const PAGE = 'e2e/device/workbench/index.html'
const TYPES: Record<string, string> = {
  html: 'text/html',
  js: 'text/javascript',
  css: 'text/css',
  wasm: 'application/wasm',
}

type Fixtures = {
  /** Opens one bench of the workbench. What it sends to the server needs a signed-in user. */
  openBench: (bench: string) => Promise<void>
}

/** Serves the workbench, built like the client itself, under the address of the local server. */
export const test = base.extend<Fixtures, { bundle: string }>({
  bundle: [
    // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the pattern
    async ({}, use) => {
      const outDir = mkdtempSync(join(tmpdir(), 'velora-workbench-'))
      await build({
        base: '/workbench/',
        logLevel: 'error',
        build: { outDir, emptyOutDir: true, manifest: false, rollupOptions: { input: PAGE } },
      })
      await use(outDir)
      rmSync(outDir, { recursive: true, force: true })
    },
    { scope: 'worker', timeout: 60_000 },
  ],
  openBench: ({ page, bundle }, use) =>
    use(async bench => {
      await page.context().route('**/workbench/**', route => {
        const { pathname } = new URL(route.request().url())
        const body = readFileSync(join(bundle, pathname.replace('/workbench/', '')))
        return route.fulfill({ body, contentType: TYPES[pathname.split('.').at(-1) ?? ''] })
      })
      await page.goto(`/workbench/${PAGE}?show=${bench}`)
    }),
})
