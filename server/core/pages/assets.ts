import { createHash } from 'node:crypto'
import { existsSync, readFileSync, statSync } from 'node:fs'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { join } from 'node:path'

const ENTRY = 'src/app/main.tsx'

/** Where the client's code comes from: the build, or Vite's own server while developing. */
export type Assets = {
  /** Changes with every build, so that clients built before load the page anew. */
  readonly version: string
  /** Says in each document where the files are that the client calls by lasting names. */
  readonly importMap?: string
  /** The tags that load the client, and ahead of time this screen and these modules of it. */
  tagsFor(screen: string, modules: string[]): { head: string; body: string }
  /** Answers requests for single source files, or hands them on. */
  sources?(request: IncomingMessage, response: ServerResponse, next: () => void): void
  close(): Promise<void>
}

type Chunk = { file: string; css?: string[]; imports?: string[] }
type Manifest = Record<string, Chunk>
type Build = { changed: string; version: string; manifest: Manifest; importMap?: string }

export function builtAssets(buildDir: string): Assets {
  const files = ['manifest.json', 'importmap.json'].map(name => join(buildDir, name))
  let build: Build = { changed: '', version: 'none', manifest: {} }
  /** A build that ends while the server runs is served from then on. */
  const current = () => {
    const times = files.map(file => statSync(file, { throwIfNoEntry: false })?.mtimeMs)
    const changed = times.join(' ')
    if (times[0] && changed !== build.changed) build = { changed, ...read(files) }
    return build
  }
  return {
    get version() {
      return current().version
    },
    get importMap() {
      return current().importMap
    },
    tagsFor(screen, modules) {
      const { manifest } = current()
      const entry = manifest[ENTRY]
      if (!entry)
        return { head: '', body: '<p>El cliente aún no está construido: <code>npm run build</code>.</p>' }
      const own = manifest[`src/${screen}.screen.tsx`]
      const chunks = reachable(manifest, [ENTRY, `src/${screen}.screen.tsx`, ...modules])
      const styles = new Set(chunks.flatMap(chunk => chunk.css ?? []))
      const preloads = chunks.filter(chunk => chunk !== entry)
      // The client takes it from there, and needn't wait for its list of all screens.
      const nameOf = (chunk: Chunk) => (chunk === own ? ` data-screen="${screen}"` : '')
      const head = [
        ...[...styles].map(css => `<link rel="stylesheet" href="/build/${css}">`),
        `<script type="module" src="/build/${entry.file}"></script>`,
        ...preloads.map(chunk => `<link rel="modulepreload"${nameOf(chunk)} href="/build/${chunk.file}">`),
      ]
      return { head: head.join('\n'), body: '' }
    },
    close: async () => undefined,
  }
}

function read(files: string[]): Omit<Build, 'changed'> {
  // Builds of before have no map.
  const [manifest = '', importMap] = files.filter(existsSync).map(file => readFileSync(file, 'utf8'))
  const version = createHash('sha256').update(manifest).digest('hex').slice(0, 16)
  return { version, manifest: JSON.parse(manifest) as Manifest, importMap }
}

/** The chunks that these modules need at once, each named once. */
function reachable(manifest: Manifest, modules: string[]): Chunk[] {
  const found = new Set<Chunk>()
  const visit = (module: string) => {
    const chunk = manifest[module]
    if (!chunk || found.has(chunk)) return
    found.add(chunk)
    chunk.imports?.forEach(visit)
  }
  modules.forEach(visit)
  return [...found]
}

/** Vite inside this server: sources as they are, with hot reload. */
export async function liveAssets(http: Server): Promise<Assets> {
  const { createServer } = await import('vite')
  const vite = await createServer({
    appType: 'custom',
    server: { middlewareMode: true, hmr: { server: http } },
  })
  // Only these tags go through Vite: it would move every other address of the page below its own.
  const html = await vite.transformIndexHtml(
    '/',
    `<head></head><script type="module" src="/${ENTRY}"></script>`,
  )
  return {
    version: 'dev',
    tagsFor: () => ({ head: html.replace(/<\/?head>/g, ''), body: '' }),
    sources: vite.middlewares,
    close: () => vite.close(),
  }
}
