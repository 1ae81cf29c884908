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
        const needed = files
          .filter(file => !isForDesks(file))
          .map(({ fileName }) => fileName)
          .filter(isNeeded)
        const list: BuildList = {
          entry: `/build/${entry.fileName}`,
          mapped: mappedFiles(bundle),
          ...byScreens(needed, bundle),
          lasting: LASTING,
        }
        this.emitFile({ type: 'asset', fileName: 'service-worker.js', source: await bundleWorker(list) })
      },
    },
  }
}

/** Pages of these areas may come to anybody, whatever they work at. */
const FOR_ALL = /^(accounts|offline|shell)\//

/** What all need comes first; of the rest it says for which folder of screens it is. */
function byScreens(needed: string[], bundle: Rolldown.OutputBundle) {
  const folders = new Map<string, string[]>()
  const starts: string[] = []
  for (const file of Object.values(bundle)) {
    if (file.type !== 'chunk') continue
    const [, folder] =
      /\/src\/([^/]+\/[^/]+)\/(?:.+\/)?[^/]+\.screen\.tsx$/.exec(file.facadeModuleId ?? '') ?? []
    if (folder && !FOR_ALL.test(folder)) folders.set(folder, [...(folders.get(folder) ?? []), file.fileName])
    else if (folder || /\/(main|StaffFrame|allScreens)\.tsx?$/.test(file.facadeModuleId ?? ''))
      starts.push(file.fileName)
  }
  const common = reached(bundle, starts)
  const isCommon = (name: string) => common.has(name)
  const files = [...needed.filter(isCommon), ...needed.filter(name => !isCommon(name))]
  const places = new Map(files.map((name, place) => [name, place]))
  const screens: BuildList['screens'] = {}
  for (const [folder, own] of folders)
    screens[folder] = [...reached(bundle, own)].flatMap(name =>
      isCommon(name) ? [] : (places.get(name) ?? []),
    )
  return { files: files.map(name => `/build/${name}`), common: needed.filter(isCommon).length, screens }
}

/** These files with all that they may ask for. */
function reached(bundle: Rolldown.OutputBundle, starts: string[]): Set<string> {
  const found = new Set<string>()
  const left = [...starts]
  for (let name = left.pop(); name; name = left.pop()) {
    if (found.has(name)) continue
    found.add(name)
    left.push(...askedBy(bundle[name]))
  }
  return found
}

const ASSET = /[\w.-]+\.(?:woff2|svg|wasm|js)(?=["'`)?])/g
const known = new WeakMap<object, string[]>()

function askedBy(file: Rolldown.OutputAsset | Rolldown.OutputChunk | undefined): string[] {
  // The list of all screens names every file there is.
  if (!file || (file.type === 'chunk' && file.facadeModuleId?.endsWith('/allScreens.ts'))) return []
  const before = known.get(file)
  if (before) return before
  const text =
    file.type === 'chunk' ? file.code : /\.(css|js)$/.test(file.fileName) ? String(file.source) : ''
  const asked = (text.match(ASSET) ?? []).map(name => `assets/${name}`)
  if (file.type === 'chunk')
    asked.push(...file.imports, ...file.dynamicImports, ...(file.viteMetadata?.importedCss ?? []))
  known.set(file, asked)
  return asked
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
