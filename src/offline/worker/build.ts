import { BUILD } from '@/offline/worker/caches'

/** What a build consists of. Bundled into the worker that comes with it. */
export type BuildList = {
  /** The script with which every page starts. */
  entry: string
  /** Files that the document names in its import map. With the entry they tell one build from another. */
  mapped?: string[]
  /** Named after their contents, so that one that is here already needs no second look. */
  files: string[]
  /** Named alike in every build. */
  lasting: string[]
}

const LISTS = '/build/kept-builds.json'
const LANES = 4

/** Fetches what the device lacks, a few files at a time: the page on screen has requests of its own. */
export async function keepBuild(build: BuildList): Promise<void> {
  const cache = await caches.open(BUILD)
  const here = new Set(await paths(cache))
  const missing = [
    ...build.lasting.map(file => new Request(file, { cache: 'no-cache' })),
    ...build.files.filter(file => !here.has(file)),
  ]
  const lane = async () => {
    for (let file = missing.pop(); file; file = missing.pop()) await addPatiently(cache, file)
  }
  await Promise.all(Array.from({ length: LANES }, lane))
  const before = (await keptBuilds()).filter(other => !isOf(build, startOf(other)))
  await cache.put(LISTS, new Response(JSON.stringify([build, ...before].slice(0, 2))))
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

async function keptBuilds(): Promise<BuildList[]> {
  const lists = await fromBuild(LISTS)
  return lists ? lists.json() : []
}

const paths = async (cache: Cache) => (await cache.keys()).map(({ url }) => pathOf(new URL(url)))

/** The query may name a file's version. */
export const pathOf = ({ pathname, search }: URL) => pathname + search
