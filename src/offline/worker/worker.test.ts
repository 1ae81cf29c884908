/*
 * Runs the worker's modules for builds, kept pages, the page shell and the race between network
 * and copy outside a service worker. Each test gets a fresh fake cache store and an empty list of
 * requested addresses, both installed behind the globals that the modules use. The tests call the
 * modules in the order the worker would, then look at the cached paths, the addresses asked for,
 * or the HTML that a copy opens in.
 */
import type { Page } from '@inertiajs/core'
import { beforeEach, expect, test, vi } from 'vitest'
import { firstPage } from '@/lib/firstPage'
import {
  type BuildList,
  dropOldBuilds,
  isNewestBuild,
  keepBuild,
  keepWhole,
  noteOpened,
} from '@/offline/worker/build'
import { BUILD, IMAGES } from '@/offline/worker/caches'
import { FakeCaches } from '@/offline/worker/fakeCaches'
import { findPage, findSimilarPage, keepPage, keptScreens } from '@/offline/worker/keptPages'
import { copyOfPage, pageWithoutCopy } from '@/offline/worker/offlinePage'
import { orCopy } from '@/offline/worker/orCopy'
import { keepShell, shellFiles } from '@/offline/worker/pageShell'

let kept: FakeCaches
let asked: string[]
beforeEach(() => {
  kept = new FakeCaches()
  asked = []
  vi.stubGlobal('caches', kept)
  // Node's own Request throws on a relative address such as /build/assets/main-1.js; this one
  // holds it as given.
  vi.stubGlobal(
    'Request',
    class {
      url: string
      constructor(url: string) {
        this.url = url
      }
    },
  )
  vi.stubGlobal('fetch', async (file: string | Request) => {
    asked.push(typeof file === 'string' ? file : file.url)
    return new Response('content')
  })
})

/**
 * The entry and the mapped file change with the number while shared.js stays the same, so going
 * from build 1 to build 2 leaves one new name in files: main-2.js.
 */
const build = (number: number): BuildList => ({
  entry: `/build/assets/main-${number}.js`,
  files: [`/build/assets/main-${number}.js`, '/build/assets/shared.js'],
  mapped: [`/build/assets/dialogs-${number}.js`],
  lasting: ['/favicon.ico'],
})

const page = (url: string, more: object = {}): Page =>
  ({
    component: 'areas/List',
    url,
    version: '1',
    props: { auth: { user: { id: 7 } }, ...more },
  }) as unknown as Page

/**
 * The page data is escaped for an attribute. Decoded once, the name reads O'Higgins &amp; and
 * decoding it twice would damage it. The version is 2 where page() says 1, which shows later whose
 * version a copy opens with.
 */
const document = (
  { entry, mapped }: BuildList,
  user = '{&quot;id&quot;:7,&quot;name&quot;:&quot;O&#039;Higgins &amp;amp;&quot;}',
) =>
  `<meta name="csrf-token" content="secret"><script type="importmap">${JSON.stringify(mapped)}</script>
   <script type="module" src="${entry}"></script>
   <script src="/build/routes-1.js"></script>
   <div id="app" data-page="{&quot;version&quot;:&quot;2&quot;,&quot;props&quot;:{&quot;auth&quot;:{&quot;user&quot;:${user}}}}"></div>`

test('a new build fetches what is new, and the one before stays for pages still open', async () => {
  await keepBuild(build(1))
  await keepShell(new Response(document(build(1))), build(1))
  // Forgets the requests of the first build, so that the next check sees those of the second
  // alone.
  asked = []
  await keepBuild(build(2))
  // shared.js is in the cache already and isn't asked for again. The icon is, since a lasting file
  // keeps its name even when its content changes.
  expect(asked.sort()).toEqual(['/build/assets/main-2.js', '/favicon.ico'])
  await dropOldBuilds(await shellFiles())
  expect(await kept.paths(BUILD)).toContain('/build/assets/main-1.js')
  // Some changes leave the entry as it was.
  const alike = { ...build(2), mapped: build(1).mapped }
  // The second document has the entry of build 2 but the mapped files of build 1. Comparing
  // entries alone would take it for the newest.
  const pages = [build(1), alike, build(2)].map(build => document(build))
  expect(await Promise.all(pages.map(isNewestBuild))).toEqual([false, false, true])

  // Now main-2.js stays as the build before, and main-1.js because the kept shell is still a
  // document of build 1. routes-1.js is in no build list; it came with the shell's own script
  // tags.
  await keepBuild(build(3))
  await dropOldBuilds(await shellFiles())
  expect(await kept.paths(BUILD)).toEqual([
    '/build/assets/main-1.js', // The shell still asks for it.
    '/build/assets/main-2.js',
    '/build/assets/main-3.js',
    '/build/assets/shared.js',
    '/build/kept-builds.json',
    '/build/page-shell.html',
    '/build/routes-1.js',
    '/favicon.ico',
  ])
})

/**
 * The numbers under screens are places in files: crm/deals needs files[2], which is deals.js,
 * hr/portal needs portal.js and messaging/team needs chat.js.
 */
const whole = {
  ...build(1),
  files: ['main', 'frame', 'deals', 'portal', 'chat'].map(name => `/build/assets/${name}.js`),
  common: 2,
  screens: { 'crm/deals': [2], 'hr/portal': [3], 'messaging/team': [4] },
}
const screens = async () => (await kept.paths(BUILD)).filter(path => /deals|portal|chat/.test(path))

test('what its person has open comes first, and the rest when the line is free', async () => {
  await keepPage({ ...page('/crm/deals'), component: 'crm/deals/list/DealList' }, 'staff/7/2')
  // An earlier client had made the copy, and knew nothing of such notes.
  await (await kept.open(BUILD)).delete('/build/opened-screens.json')
  // With the note deleted, the screens have to be read from the kept copies. This must come before
  // keepBuild, which chooses the files to fetch first by what is noted.
  await noteOpened(await keptScreens())
  await keepBuild(whole)
  expect(await screens()).toEqual(['/build/assets/deals.js'])
  // The build is in place by now, so keeping a page of another screen has to fetch that screen's
  // file itself.
  await keepPage({ ...page('/portal'), component: 'hr/portal/Portal' }, 'staff/7/2')
  expect(await screens()).toEqual(['/build/assets/deals.js', '/build/assets/portal.js'])
  await keepWhole()
  expect(await screens()).toHaveLength(3)
})

test('a page that is kept while the build is being installed has its screen afterwards', async () => {
  await noteOpened(['crm/deals/list/DealList'])
  const answer = fetch
  // Keeps the portal page in the middle of the installation, at the moment deals.js is asked for.
  // A list of screens read once at the start would miss it.
  vi.stubGlobal('fetch', async (file: string) => {
    if (/deals/.test(file)) await keepPage({ ...page('/portal'), component: 'hr/portal/Portal' }, 'staff/7/2')
    return answer(file)
  })
  await keepBuild({ ...whole, entry: '/build/assets/main-9.js' })
  expect(await screens()).toEqual(['/build/assets/deals.js', '/build/assets/portal.js'])
})

test('a lost request costs a file another try, not the installation', async () => {
  vi.useFakeTimers()
  // pop takes from the end: the first request succeeds, the second and third fail, the fourth and
  // fifth succeed. After that pop gives undefined, which isn't false, so further requests succeed
  // too.
  const lines = [true, true, false, false, true]
  const answer = fetch
  vi.stubGlobal('fetch', async (file: string) => {
    if (lines.pop() === false) throw new TypeError('Failed to fetch')
    return answer(file)
  })
  // Not awaited here, because a retry that waits on a timer can't go on until the fake clock is
  // moved.
  const done = keepBuild(build(1))
  await vi.advanceTimersByTimeAsync(5000)
  await done
  expect(await kept.paths(BUILD)).toEqual(expect.arrayContaining(build(1).files))
  vi.useRealTimers()
})

test('a copy opens in the shell of its build, without the token and without old messages', async () => {
  // A document of build 2 while build 1 is being kept: its entry doesn't match, so it must not
  // become the shell.
  await keepShell(new Response(document(build(2))), build(1))
  // The sign-in page's: it knows no route that the staff write to.
  await keepShell(new Response(document(build(1), 'null')), build(1))
  expect(await shellFiles()).toEqual([])
  await keepShell(new Response(document(build(1))), build(1))
  await keepPage(
    page('/areas?page=2#top', { flash: { success: 'Área "Norte" creada' }, note: '$& <b>' }),
    'staff/7',
  )

  const html = (await (await copyOfPage('http://localhost/areas?page=2'))?.text()) ?? ''
  expect(html).not.toContain('secret')
  // Parsing the HTML undoes the attribute's escaping as a browser would. The note holds $&, which
  // String.replace would swap for the matched text if the page were put in as a plain replacement
  // string.
  const shown = new DOMParser().parseFromString(html, 'text/html').getElementById('app')?.dataset.page
  expect(JSON.parse(shown ?? '')).toMatchObject({
    url: '/areas?page=2',
    version: '2',
    props: { flash: {}, note: '$& <b>' },
  })

  const elsewhere = await (await pageWithoutCopy('http://localhost/cargos'))?.text()
  expect(elsewhere).toContain('offline/connection/NotKept')
  const conflicts = await (await pageWithoutCopy('http://localhost/offline/conflicts'))?.text()
  expect(conflicts).toContain('shell/conflicts/Conflicts')
})

test('a copy opens in the document of any server: whole addresses, the page in a script, single quotes', async () => {
  const { entry } = build(1)
  const foreign = `<meta name='csrf-token' content='secret'>
    <script type="module" src="${location.origin}${entry}"></script><script src="/js/routes.js?v=1&amp;a=2"></script>
    <link rel="stylesheet" href="/css/own.css"><link rel="icon" href="/icon.png">
    <script src="https://elsewhere.test/x.js"></script>
    <script data-page="app" type="application/json">{"props":{"name":"Ana","auth":{"user":{"id":7}}}}</script><div id="app"></div>`
  await keepShell(new Response(foreign), { entry, files: [], lasting: [] })
  // The script's &amp; is decoded to &. The icon and the script from another origin are left out,
  // and the shell itself is stored without being fetched, hence the slice below.
  const files = ['/build/page-shell.html', entry, '/js/routes.js?v=1&a=2', '/css/own.css']
  expect(await shellFiles()).toEqual(files)
  expect(asked).toEqual(files.slice(1))
  // Written unescaped into the script element, this note would end it early and cut the JSON
  // short.
  await keepPage(page('/areas', { note: '</script><b>' }), 'staff/7')
  const html = (await (await copyOfPage('http://localhost/areas'))?.text()) ?? ''
  expect(html).not.toMatch(/secret|Ana/)
  // The helper above hides the global document, so the real one is reached through window.
  window.document.body.innerHTML = html
  expect(firstPage()).toMatchObject({ url: '/areas', props: { note: '</script><b>' } })
})

test('nothing of one person is left when another one comes', async () => {
  await keepPage(page('/areas'), 'staff/7/2')
  // Opening a cache creates it, so there is an images cache to lose when the next person's page is
  // kept.
  await kept.open(IMAGES)
  await keepPage(page('/cargos?estado=1'), 'staff/8/2')
  expect(await findPage('/areas')).toBeUndefined()
  expect(await kept.keys()).toEqual([BUILD, 'velora-own-pages staff/8/2'])
  // An exact search counts the query, so /cargos doesn't find /cargos?estado=1; the search for a
  // similar page does.
  expect(await findPage('/cargos')).toBeUndefined()
  expect(await findSimilarPage('/cargos')).toMatchObject({ url: '/cargos?estado=1' })
})

test('a confidential page leaves no copy, and takes an earlier one with it', async () => {
  await keepPage(page('/fichas/3'), 'staff/7/2')
  await keepPage({ ...page('/fichas/3'), encryptHistory: true }, 'staff/7/2')
  expect(await findPage('/fichas/3')).toBeUndefined()
})

test('the copy stands in for an answer that fails or takes too long', async () => {
  vi.useFakeTimers()
  const copy = async () => 'copy'
  const late = (ms: number) => new Promise<string>(resolve => setTimeout(() => resolve('fresh'), ms))
  const answers = Promise.all([
    orCopy(Promise.resolve('fresh'), copy),
    orCopy(Promise.reject(new TypeError('offline')), copy),
    orCopy(late(9_000), copy),
    orCopy(late(20_000), copy),
    orCopy(late(20_000), async () => undefined),
  ])
  // The answer after 9 seconds still wins and the one after 20 loses to the copy. The last has no
  // copy to fall back on, so it is waited for to the end.
  await vi.advanceTimersByTimeAsync(20_000)
  expect(await answers).toEqual(['fresh', 'copy', 'fresh', 'copy', 'fresh'])
  vi.useRealTimers()
  const refusal = new Error('cancelled')
  // The third argument decides which failures a copy may cover. It says no to this one, so the
  // error comes through although a copy exists.
  await expect(orCopy(Promise.reject(refusal), copy, error => error !== refusal)).rejects.toBe(refusal)
})
