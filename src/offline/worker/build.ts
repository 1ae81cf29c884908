import { BUILD } from '@/offline/worker/caches'

/** What a build consists of. Bundled into the worker that comes with it. */
export type BuildList = {
  /** The script with which every page starts. */
  entry: string
  /** Files that the document names in its import map. With the entry they tell one build from another. */
  mapped?: string[]
  /** Named after their contents, so that one that is here already needs no second look. */
  files: string[]
  /** So many of them, from the first on, are for everybody. */
  common?: number
  /** Which of the others the screens of a folder need, such as `hr/portal`, by their places among the files. */
  screens?: Record<string, number[]>
  /** Named alike in every build. */
  lasting: string[]
}

const LISTS = '/build/kept-builds.json'
/** The folders whose screens this device has shown. */
const OPENED = '/build/opened-screens.json'
const LANES = 4

/**
 * Fetches what its person needs to go on without a connection: a page that was never open can't be opened there anyway.
 * `keepWhole` brings the rest.
 */
export async function keepBuild(build: BuildList): Promise<void> {
  const cache = await caches.open(BUILD)
  const lasting = build.lasting.map(file => new Request(file, { cache: 'no-cache' }))
  await fetchAll(cache, [...lasting, ...(await missingOf(cache, build.files.slice(0, build.common)))])
  // Asked now: the first page may have been noted meanwhile.
  await keepOpened(build)
  const before = (await keptBuilds()).filter(other => !isOf(build, startOf(other)))
  await cache.put(LISTS, listed([build, ...before].slice(0, 2)))
  // And since then others, which found no build yet from which they could take their screens.
  await keepOpened(build).catch(() => undefined)
}

async function keepOpened(build: BuildList): Promise<void> {
  const opened = (await readList<string>(OPENED)).flatMap(folder => filesFor(build, folder))
  const cache = await caches.open(BUILD)
  await fetchAll(cache, await missingOf(cache, opened))
}

const kept = new Set<string>()

/** For a page of which the device gets a copy: without the files of its screen that would open as an empty window. */
export async function keepScreen(component: string): Promise<void> {
  const folder = folderOf(component)
  const [present] = await keptBuilds()
  if (kept.has(`${present?.entry} ${folder}`)) return
  // Before the build is looked for: an installation that ends in between reads these notes.
  await noteOpened([component])
  const [newest] = await keptBuilds()
  if (!newest) return
  const cache = await caches.open(BUILD)
  await fetchAll(cache, await missingOf(cache, filesFor(newest, folder)))
  kept.add(`${newest.entry} ${folder}`)
}

/** The next build brings the files of these screens at once. */
export async function noteOpened(components: string[]): Promise<void> {
  const opened = await readList<string>(OPENED)
  const folders = new Set([...opened, ...components.map(folderOf)])
  if (folders.size > opened.length) await (await caches.open(BUILD)).put(OPENED, listed([...folders]))
}

const folderOf = (component: string) => component.split('/').slice(0, 2).join('/')

/** All that the newest build has, one file after the other: nobody waits for it. */
export async function keepWhole(): Promise<void> {
  const cache = await caches.open(BUILD)
  const [newest] = await keptBuilds()
  if (newest) await fetchAll(cache, await missingOf(cache, newest.files), 1)
}

const filesFor = ({ files, screens = {} }: BuildList, folder: string): string[] =>
  (screens[folder] ?? []).map(place => files[place]!)

async function missingOf(cache: Cache, files: string[]): Promise<string[]> {
  const here = new Set(await paths(cache))
  return [...new Set(files)].filter(file => !here.has(file))
}

/** A few at a time: the page on screen has requests of its own. */
async function fetchAll(cache: Cache, files: RequestInfo[], lanes = LANES): Promise<void> {
  const left = [...files]
  const lane = async () => {
    for (let file = left.pop(); file; file = left.pop()) await addPatiently(cache, file)
  }
  await Promise.all(Array.from({ length: lanes }, lane))
}

const PAUSES_MS = [1000, 3000, 9000]

/** On the way through a town a line breaks off for a moment again and again: that costs a file, not the installation. */
async function addPatiently(cache: Cache, file: RequestInfo): Promise<void> {
  for (const pause of PAUSES_MS) {
    try {
      return await cache.add(file)
    } catch {
      await new Promise(resolve => setTimeout(resolve, pause))
    }
  }
  await cache.add(file)
}

/** Pages of the build before may still be open and load their parts late: only what is older goes. */
export async function dropOldBuilds(alsoNeeded: string[]): Promise<void> {
  const cache = await caches.open(BUILD)
  const builds = await keptBuilds()
  const needed = new Set([
    LISTS,
    OPENED,
    ...builds.flatMap(({ files, lasting }) => [...files, ...lasting]),
    ...alsoNeeded,
  ])
  const old = (await paths(cache)).filter(path => !needed.has(path))
  await Promise.all(old.map(path => cache.delete(path)))
}

export const fromBuild = (file: string) => caches.match(file, { cacheName: BUILD, ignoreVary: true })

/** Whether this device knows no newer build than that of a document in which this stands. */
export async function isNewestBuild(document: string): Promise<boolean> {
  const [newest] = await keptBuilds()
  return newest !== undefined && isOf(newest, document)
}

const startOf = ({ entry, mapped = [] }: BuildList) => [entry, ...mapped].join(' ')

/** By their names alone: servers write addresses in their own ways. */
export const isOf = ({ entry, mapped = [] }: BuildList, document: string): boolean =>
  [entry, ...mapped].every(file => document.includes(file.slice(file.lastIndexOf('/') + 1)))

const keptBuilds = () => readList<BuildList>(LISTS)

async function readList<Entry>(name: string): Promise<Entry[]> {
  const list = await fromBuild(name)
  return list ? list.json() : []
}

const listed = (entries: unknown[]) => new Response(JSON.stringify(entries))

const paths = async (cache: Cache) => (await cache.keys()).map(({ url }) => pathOf(new URL(url)))

/** The query may name a file's version. */
export const pathOf = ({ pathname, search }: URL) => pathname + search
