import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import type { IncomingMessage, Server, ServerResponse } from 'node:http'
import { join } from 'node:path'

export const ENTRY = 'src/app/main.tsx'

/** Where the client's code comes from: the build, or Vite's own server while developing. */
export type Assets = {
  /** Changes with every build, so that clients built before load the page anew. */
  version: string
  /** The tags that load the client and, ahead of time, the screen that the page names. */
  tagsFor(component: string): { head: string; body: string }
  transform(url: string, html: string): string | Promise<string>
  /** Answers requests for single source files, or hands them on. */
  sources?(request: IncomingMessage, response: ServerResponse, next: () => void): void
  close(): Promise<void>
}

type Chunk = { file: string; css?: string[]; imports?: string[] }
type Manifest = Record<string, Chunk>

export function builtAssets(buildDir: string): Assets {
  const file = join(buildDir, 'manifest.json')
  const text = existsSync(file) ? readFileSync(file, 'utf8') : '{}'
  const manifest = JSON.parse(text) as Manifest
  return {
    version: createHash('sha256').update(text).digest('hex').slice(0, 16),
    tagsFor(component) {
      const entry = manifest[ENTRY]
      const chunks = reachable(manifest, [ENTRY, `src/${component}.screen.tsx`])
      const styles = new Set(chunks.flatMap(chunk => chunk.css ?? []))
      const preloads = chunks.filter(chunk => chunk !== entry)
      return {
        head: [
          ...[...styles].map(css => `<link rel="stylesheet" href="/build/${css}">`),
          ...preloads.map(chunk => `<link rel="modulepreload" href="/build/${chunk.file}">`),
          entry ? `<script type="module" src="/build/${entry.file}"></script>` : '',
        ].join('\n'),
        body: entry ? '' : '<p>El cliente aún no está construido: <code>npm run build</code>.</p>',
      }
    },
    transform: (_, html) => html,
    close: async () => undefined,
  }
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
  return {
    version: 'dev',
    tagsFor: () => ({ head: '', body: `<script type="module" src="/${ENTRY}"></script>` }),
    transform: (url, html) => vite.transformIndexHtml(url, html),
    sources: vite.middlewares,
    close: () => vite.close(),
  }
}
