import type { Page } from '@inertiajs/core'
import type { SharedPageProps } from '@/lib/page'
import { type BuildList, fromBuild, isOf, pathOf } from '@/offline/worker/build'
import { BUILD } from '@/offline/worker/caches'

const KEY = '/build/page-shell.html'

/** Servers write the document in their own ways: with the page in a script or an attribute, in either quotes. */
const PAGE_SCRIPT = /(<script\b[^>]*\bdata-page\b[^>]*>)([\s\S]*?)(?=<\/script>)/
const PAGE_ATTRIBUTE = /\bdata-page=("[^"]*"|'[^']*')/
const TOKEN = /<meta\b[^>]*\bname=["']?csrf-token\b[^>]*>/
const FILE =
  /<(?:script\b[^>]*?\bsrc|link\b(?=[^>]*\brel=["']?(?:stylesheet|modulepreload)\b)[^>]*?\bhref)=["']?([^"'\s>]+)/g

const NO_TOKEN = '<meta name="csrf-token" content="">'

export const isPage = ({ ok, headers }: Response) =>
  ok && headers.get('Content-Type')?.includes('html') === true

/** Of the page that a document brings, in whichever way. */
function pageIn(html: string): Partial<Page<SharedPageProps>> {
  const text = PAGE_SCRIPT.exec(html)?.[2] ?? unescaped(PAGE_ATTRIBUTE.exec(html)?.[1]?.slice(1, -1) ?? '')
  try {
    return JSON.parse(text)
  } catch {
    return {}
  }
}

/**
 * Keeps what is around every page: the document without its page. Documents of another build are of no use,
 * because only this build's files are all here. Nor is the sign-in page's: it knows where visitors write, and nobody else.
 */
export async function keepShell(document: Response, build: BuildList): Promise<void> {
  const html = await document.text()
  const { props, version } = pageIn(html)
  if (!isOf(build, html) || !props?.auth?.user) return
  const cache = await caches.open(BUILD)
  for (const file of filesOf(html)) {
    // Only files of the build are named after their contents.
    if (!file.startsWith('/build/') || !(await fromBuild(file))) await cache.add(file)
  }
  await cache.put(KEY, new Response(withPage(html, JSON.stringify({ version })).replace(TOKEN, NO_TOKEN)))
}

/** The document for a page, as the server would have sent it. */
export async function documentFor(page: Page): Promise<Response | undefined> {
  const shell = await (await fromBuild(KEY))?.text()
  if (!shell) return undefined
  // The copy may be older than the client that opens it.
  const { version = page.version } = pageIn(shell)
  const html = withPage(shell, JSON.stringify({ ...page, version, servedOffline: !navigator.onLine }))
  return new Response(html, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
}

function withPage(html: string, page: string): string {
  if (PAGE_SCRIPT.test(html))
    return html.replace(PAGE_SCRIPT, (_, start: string) => start + page.replaceAll('<', '\\u003c'))
  return html.replace(PAGE_ATTRIBUTE, () => `data-page="${escapeAttribute(page)}"`)
}

/** The shell also asks for files that no build lists, such as the table of routes. */
export async function shellFiles(): Promise<string[]> {
  const shell = await (await fromBuild(KEY))?.text()
  return shell ? [KEY, ...filesOf(shell)] : []
}

/** Its scripts and styles from this host. */
function filesOf(html: string): string[] {
  const { href, origin } = self.location
  const files = [...html.matchAll(FILE)].map(([, file]) => new URL(file!.replaceAll('&amp;', '&'), href))
  return files.filter(file => file.origin === origin).map(pathOf)
}

/** As this client and the frameworks of other servers write them: the ampersand last, for it may begin one of the others. */
const ENTITIES: [RegExp, string][] = [
  [/&(quot|#0*34|#x0*22);/gi, '"'],
  [/&(apos|#0*39|#x0*27);/gi, "'"],
  [/&(lt|#0*60|#x0*3c);/gi, '<'],
  [/&(gt|#0*62|#x0*3e);/gi, '>'],
  [/&(amp|#0*38|#x0*26);/gi, '&'],
]

const unescaped = (text: string) =>
  ENTITIES.reduce((left, [entity, letter]) => left.replace(entity, letter), text)

const escapeAttribute = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
