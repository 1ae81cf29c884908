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
          mapped: mappedFiles(bundle),
          files: files
            .filter(file => !isForDesks(file))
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

function mappedFiles(bundle: Rolldown.OutputBundle): string[] {
  const map = bundle['importmap.json']
  if (map?.type !== 'asset') return []
  return Object.values((JSON.parse(map.source.toString()) as { imports: Record<string, string> }).imports)
}

const isNeeded = (name: string) => /\.(js|css|wasm|svg|woff2)$/.test(name) && !FOREIGN_FONT.test(name)

/**
 * Kits of screens that nobody uses on the way: every device would fetch them with each new version. They come from
 * the network when such a screen is opened.
 */
const DESK_KITS =
  /\/node_modules\/(@excalidraw|@fullcalendar|@xyflow|jspdf|leaflet|supercluster|temporal-polyfill)\//

const isForDesks = (file: Rolldown.OutputAsset | Rolldown.OutputChunk) =>
  file.type === 'chunk' && file.moduleIds.some(id => DESK_KITS.test(id))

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
