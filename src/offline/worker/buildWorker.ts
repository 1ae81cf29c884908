import { fileURLToPath } from 'node:url'
import { build, type Plugin, type Rolldown } from 'vite'
import type { BuildList } from '@/offline/worker/build'

const ENTRY = 'src/app/main.tsx'
const LASTING = ['/sql-wasm.wasm', '/favicon.ico', '/manifest.webmanifest', '/images/icons/icon-192x192.png']

/** Letters that no screen of this client is written in; the browser asks for them when a name holds one. */
const FOREIGN_FONT = /-(cyrillic|greek|vietnamese|extra)/

/** Adds the service worker to the build, with the list of all files that a device needs to do without the server. */
export function serviceWorker(): Plugin {
  return {
    name: 'service-worker',
    apply: 'build',
    generateBundle: {
      order: 'post',
      async handler(_options, bundle) {
        const files = Object.values(bundle)
        const entry = files.find(file => file.type === 'chunk' && file.facadeModuleId?.endsWith(ENTRY))
        if (!entry) return
        const list: BuildList = {
          entry: `/build/${entry.fileName}`,
          files: files
            .map(({ fileName }) => fileName)
            .filter(isNeeded)
            .map(name => `/build/${name}`),
          lasting: LASTING,
        }
        this.emitFile({ type: 'asset', fileName: 'service-worker.js', source: await bundleWorker(list) })
      },
    },
  }
}

const isNeeded = (name: string) => /\.(js|css|wasm|svg|woff2)$/.test(name) && !FOREIGN_FONT.test(name)

/** One plain script: browsers load the parts of a worker only while they install it. */
async function bundleWorker(list: BuildList): Promise<string> {
  const result = (await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    resolve: { tsconfigPaths: true },
    define: { BUILD_LIST: JSON.stringify(list) },
    build: {
      write: false,
      target: 'es2022',
      rollupOptions: {
        input: fileURLToPath(new URL('./serviceWorker.ts', import.meta.url)),
        output: { format: 'iife' },
      },
    },
  })) as Rolldown.RolldownOutput
  return result.output[0].code
}
