import { readdirSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import tailwindcss from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { defineConfig } from 'vitest/config'
import { drawingWords } from './scripts/drawingWords.mjs'
import { lighterRouter } from './scripts/lighterRouter.mjs'
import { packAssets } from './scripts/packAssets.mjs'
import { packageFiles } from './scripts/packageFiles.mjs'
import { NAMED_BY_DOCUMENT, sharedChunks } from './scripts/sharedChunks.mjs'
import { singleIcons } from './scripts/singleIcons.mjs'
import { serviceWorker } from './src/offline/worker/buildWorker.ts'

const WITHOUT_DOCUMENT = ['src/offline/install/serviceWorker.test.ts']
/** They replace a package, or kill servers: no other file shares their process. */
const ALONE = [...WITHOUT_DOCUMENT, 'server/shell/push.test.ts', 'server/core/data/killed.test.ts']

/** They draw nothing, and replace nothing that the next file could miss. */
const LIGHT = readdirSync('src', { recursive: true, encoding: 'utf8' })
  .map(file => `src/${file.replaceAll('\\', '/')}`)
  .filter(file => file.endsWith('.test.ts') && !ALONE.includes(file))
  .filter(file => !/\bvi\.|render|Storage|history|defineProperty|prototype/.test(readFileSync(file, 'utf8')))

/** Where the client's people are, as in the browser tests. The server knows Chile's calendar wherever it runs. */
const IN_CHILE = { TZ: 'America/Santiago' }

export default defineConfig({
  base: '/build/',
  publicDir: false,
  plugins: [
    packageFiles(),
    singleIcons(),
    lighterRouter(),
    drawingWords(),
    react({ compiler: true }),
    tailwindcss(),
    serviceWorker(),
    packAssets(),
  ],
  resolve: {
    tsconfigPaths: true,
    alias: {
      // React itself has it: a package brings a copy for older versions.
      'react-compiler-runtime': 'react/compiler-runtime',
      'laravel-precognition': fileURLToPath(new URL('scripts/noLiveValidation.mjs', import.meta.url)),
    },
  },
  cacheDir: process.env.VITE_CACHE_DIR,
  build: {
    outDir: process.env.BUILD_DIR ?? 'dist',
    emptyOutDir: true,
    manifest: 'manifest.json',
    // What weighs is measured page by page: see bench/weight.bench.ts.
    chunkSizeWarningLimit: 2000,
    target: 'es2023',
    // The frame fetches its parts once the screen stands: to list all their files would weigh more than it saves.
    modulePreload: {
      resolveDependencies: (_file, files, { hostId }) => (/\/frame-[^/]*$/.test(hostId) ? [] : files),
    },
    chunkImportMap: true,
    rolldownOptions: {
      experimental: { chunkImportMap: { include: NAMED_BY_DOCUMENT } },
      input: 'src/app/main.tsx',
      preserveEntrySignatures: false,
      output: { codeSplitting: { groups: sharedChunks() } },
    },
  },
  test: {
    // For what hangs. What merely waits for a busy machine is no fault.
    testTimeout: 60_000,
    hookTimeout: 60_000,
    retry: process.env.CI ? 1 : 0,
    maxWorkers: '75%',
    projects: [
      {
        extends: true,
        test: {
          name: 'client',
          include: ['src/**/*.test.{ts,tsx}'],
          exclude: [...WITHOUT_DOCUMENT, ...LIGHT],
          environment: 'jsdom',
          setupFiles: ['src/test/setup.ts'],
          env: IN_CHILE,
          // Keeps the packages that one file has loaded for the next one.
          pool: 'vmForks',
        },
      },
      {
        extends: true,
        test: {
          name: 'light',
          include: LIGHT,
          environment: 'jsdom',
          setupFiles: ['src/test/setup.ts'],
          env: IN_CHILE,
          pool: 'forks',
          isolate: false,
        },
      },
      {
        extends: true,
        test: {
          name: 'server',
          include: ['server/**/*.test.ts'],
          exclude: ALONE,
          pool: 'forks',
          // To load the whole server takes far longer than most files' tests: one process does it once.
          isolate: false,
          globalSetup: 'server/core/data/filledOnce.ts',
        },
      },
      {
        extends: true,
        test: { name: 'alone', include: ALONE, pool: 'forks' },
      },
    ],
  },
})
