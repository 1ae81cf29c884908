import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext } from '@playwright/test'
import { build } from 'vite'
import { test as base } from './test'

export { expect } from './test'

const TYPES: Record<string, string> = {
  html: 'text/html',
  js: 'text/javascript',
  css: 'text/css',
  wasm: 'application/wasm',
}

const addressOf = (folder: string) => `e2e/${folder}/workbench/index.html`

/** A page of parts, built like the client itself. */
export async function withWorkbench<Result>(folder: string, use: (bundle: string) => Promise<Result>) {
  const outDir = mkdtempSync(join(tmpdir(), 'velora-workbench-'))
  try {
    await build({
      base: '/workbench/',
      logLevel: 'error',
      build: {
        outDir,
        emptyOutDir: true,
        manifest: false,
        // That is for the client's own document.
        chunkImportMap: false,
        rolldownOptions: { input: addressOf(folder), experimental: { chunkImportMap: false } },
      },
    })
    return await use(outDir)
  } finally {
    rmSync(outDir, { recursive: true, force: true })
  }
}

/** Puts it under the address of the local server. Answers with the address of each bench. */
export async function serveWorkbench(context: BrowserContext, folder: string, bundle: string) {
  await context.route('**/workbench/**', route => {
    const { pathname } = new URL(route.request().url())
    const body = readFileSync(join(bundle, pathname.replace('/workbench/', '')))
    return route.fulfill({ body, contentType: TYPES[pathname.split('.').at(-1) ?? ''] })
  })
  return (bench: string) => `/workbench/${addressOf(folder)}?show=${bench}`
}

type Fixtures = {
  /** Opens one bench of the workbench. What it sends to the server needs a signed-in user. */
  openBench: (bench: string) => Promise<void>
}

export const workbench = (folder: string) =>
  base.extend<Fixtures, { bundle: string }>({
    bundle: [
      // biome-ignore lint/correctness/noEmptyPattern: the test runner reads the pattern
      ({}, use) => withWorkbench(folder, use),
      { scope: 'worker', timeout: 120_000 },
    ],
    openBench: async ({ page, bundle }, use) => {
      const address = await serveWorkbench(page.context(), folder, bundle)
      await use(async bench => {
        await page.goto(address(bench))
      })
    },
  })
