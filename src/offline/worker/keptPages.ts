import type { Page } from '@inertiajs/core'
import { keepScreen } from '@/offline/worker/build'
import { forgetPerson, PAGES, trim } from '@/offline/worker/caches'
import type { KeptPage } from '@/offline/worker/copyOnScreen'

const MOST = 200

/** Messages and errors were for the moment, and the password of a telephone line has no place on the disk. */
const NOT_KEPT = { flash: {}, errors: {}, softphone: null }

export async function keepPage(page: Page, owner: string): Promise<void> {
  const name = PAGES + owner
  if (!(await caches.has(name))) await forgetPerson()
  const cache = await caches.open(name)
  const url = addressOf(page.url)
  // The server has these encrypted even in the browser's history.
  if (page.encryptHistory) return void (await cache.delete(url))
  const copy: KeptPage = {
    ...page,
    url,
    flash: {},
    rememberedState: {},
    props: { ...page.props, ...NOT_KEPT },
    keptAt: Date.now(),
  }
  await cache.put(url, new Response(JSON.stringify(copy)))
  await trim(cache, MOST)
  await keepScreen(page.component)
}

export async function findPage(url: string): Promise<KeptPage | undefined> {
  const pages = await openPages()
  return read(await pages?.match(addressOf(url)))
}

/** For an address that was never open: the same list with other filters, if there is one. */
export async function findSimilarPage(url: string): Promise<KeptPage | undefined> {
  const pages = await openPages()
  return read((await pages?.matchAll(addressOf(url), { ignoreSearch: true }))?.at(-1))
}

export async function findLastPage(): Promise<KeptPage | undefined> {
  const pages = await openPages()
  const last = (await pages?.keys())?.at(-1)
  return last && read(await pages?.match(last))
}

/** The screens of all copies. */
export async function keptScreens(): Promise<string[]> {
  const pages = await openPages()
  const screens = new Set<string>()
  // One after the other: together they may be large.
  for (const key of (await pages?.keys()) ?? []) {
    const page = await read(await pages?.match(key))
    if (page) screens.add(page.component)
  }
  return [...screens]
}

/** There are never those of two people. */
async function openPages(): Promise<Cache | undefined> {
  const name = (await caches.keys()).find(name => name.startsWith(PAGES))
  return name === undefined ? undefined : caches.open(name)
}

const read = async (response: Response | undefined) => response?.json() as Promise<KeptPage | undefined>

const addressOf = (url: string) => url.replace(/#.*/, '')
