import type { Page } from '@inertiajs/core'
import { fromBuild } from '@/offline/worker/build'
import { BUILD } from '@/offline/worker/caches'

const KEY = '/build/page-shell.html'
const PAGE = /( data-page=")[^"]*/
const TOKEN = /(<meta name="csrf-token" content=")[^"]*/
const BUILD_FILE = /(?:src|href)="(\/build\/[^"]+)"/g

export const isPage = ({ ok, headers }: Response) =>
  ok && headers.get('Content-Type')?.includes('html') === true

/**
 * Keeps what is around every page: the document without its page. Documents of another build are of no use,
 * because only this build's files are all here.
 */
export async function keepShell(document: Response, entry: string): Promise<void> {
  const html = await document.text()
  if (!html.includes(entry) || !PAGE.test(html)) return
  const cache = await caches.open(BUILD)
  for (const file of filesOf(html)) if (!(await fromBuild(file))) await cache.add(file)
  await cache.put(KEY, new Response(html.replace(PAGE, '$1').replace(TOKEN, '$1')))
}

/** The document for a page, as the server would have sent it. */
export async function documentFor(page: Page): Promise<Response | undefined> {
  const shell = await (await fromBuild(KEY))?.text()
  if (!shell) return undefined
  const attribute = escapeAttribute(JSON.stringify({ ...page, servedOffline: !navigator.onLine }))
  const html = shell.replace(PAGE, (_, start: string) => start + attribute)
  return new Response(html, { headers: { 'Content-Type': 'text/html; charset=utf-8' } })
}

/** The shell also asks for files that no build lists, such as the table of routes. */
export async function shellFiles(): Promise<string[]> {
  const shell = await (await fromBuild(KEY))?.text()
  return shell ? [KEY, ...filesOf(shell)] : []
}

const filesOf = (html: string) => [...html.matchAll(BUILD_FILE)].map(([, file]) => file!)

const escapeAttribute = (text: string) =>
  text.replaceAll('&', '&amp;').replaceAll('"', '&quot;').replaceAll('<', '&lt;').replaceAll('>', '&gt;')
