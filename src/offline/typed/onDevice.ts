import { ownCopy } from '@/lib/ownCopy'
import { readStored, session, writeStored } from '@/lib/storage'
import { inStore } from '@/offline/queue/appDatabase'
import { currentUser } from '@/offline/queue/currentUser'

export type Owner = readonly [user: string, company: string]
/** Whose it is, of what kind, and of which record. */
export type Place = readonly [...Owner, name: string, key: string]

export type Kept = {
  value: unknown
  /** From the first letter until it is empty again. */
  filling: string
  typedAt: number
  /** It waits to be sent: that outlives a sign-out, and months. */
  isWaiting: boolean
  /** The page that shows it: two tabs may have the same form open, each with its own words. */
  page: string
}

/** `copy` tells apart what several pages have under the same place. */
export type Found = { place: Place; copy: string; kept: Kept }

const AREA = 'typed'
const keyOf = (place: Place, copy: string) => [AREA, ...place, copy]
const below = (...start: readonly string[]) => IDBKeyRange.bound([AREA, ...start], [AREA, ...start, []])

export const newId = () => Math.random().toString(36).slice(2)

export const page = newId()
/** What this tab showed before, as before a reload. */
let earlierPage: string | undefined
let isAnnounced = false

function announcePage(): void {
  if (isAnnounced) return
  isAnnounced = true
  earlierPage = readStored<string>('typed_on_page', session)
  writeStored('typed_on_page', page, session)
  holdLock()
  // Browsers take the locks of a page that they keep for the way back.
  window.addEventListener('pageshow', ({ persisted }) => persisted && holdLock())
  setTimeout(forgetOld, TIDY_AFTER_MS)
}

/** For as long as the page lives. */
const holdLock = () =>
  void navigator.locks?.request(lockOf(page), () => new Promise(() => undefined)).catch(() => undefined)

/** Not while the page begins: what is typed would wait behind it, and whoever comes back to his words. */
const TIDY_AFTER_MS = 30_000

const lockOf = (page: string) => `typed-on-${page}`

/** A page that is being reloaded takes a moment to go, on a busy phone some more. */
const GOING_MS = 300
const RELOADED_MS = 3000

async function isGone(other: string): Promise<boolean> {
  if (other === page || !navigator.locks) return true
  const lock = lockOf(other)
  const isFree = () => navigator.locks.request(lock, { ifAvailable: true }, held => held !== null)
  const isLeft = () => {
    const signal = AbortSignal.timeout(other === earlierPage ? RELOADED_MS : GOING_MS)
    return navigator.locks.request(lock, { signal }, () => true)
  }
  // A page that is being drawn may hear of a lock only after that time, so what counts is the last question.
  return (await isFree()) || (await isLeft().catch(isFree))
}

const VISITOR = ''

/** The person of the page on screen, in the present company. Visitors without an account are known by their tab. */
export function present(): Owner {
  const { user, tenant } = currentUser()
  return user === null ? [VISITOR, tab()] : [user, String(tenant ?? '')]
}

function tab(): string {
  const known = readStored<string>('typed_in_tab', session)
  if (known) return known
  const id = newId()
  writeStored('typed_in_tab', id, session)
  return id
}

type Change = { place: Place; copy: string; kept: Kept | undefined }

/** All in one go. What has nothing to keep any more is removed. */
export async function write(changes: Change[]): Promise<void> {
  announcePage()
  await inStore('offline_data', 'readwrite', async store => {
    const done = changes.map(({ place, copy, kept }) =>
      kept ? store.put(kept, keyOf(place, copy)) : store.delete(keyOf(place, copy)),
    )
    // A page that is being closed doesn't live to see it done.
    store.transaction.commit()
    await Promise.all(done)
  })
}

/**
 * What pages that are gone have left of one kind, under the keys that `choose` picks among all there are: for each of
 * them one, as a rule the last one typed.
 */
export async function takeUp(
  kind: readonly [user: string, company: string, name: string],
  choose: (keys: string[]) => string[],
): Promise<Found[]> {
  announcePage()
  const left = await inStore('offline_data', 'readonly', async store => {
    const all = (await store.getAllKeys(below(...kind))) as string[][]
    if (all.length === 0) return []
    const chosen = choose([...new Set(all.map(key => key[4]!))])
    const keys = all.filter(key => chosen.includes(key[4]!))
    return Promise.all(keys.map(async key => found(key, (await store.get(key)) as Kept)))
  })
  const taken = new Map<string, Found>()
  const gone = new Map<string, Promise<boolean>>()
  const isLeft = ({ kept: { page } }: Found) => {
    if (!gone.has(page)) gone.set(page, isGone(page))
    return gone.get(page)!
  }
  for (const one of left.toSorted((one, other) => rank(other) - rank(one))) {
    const key = one.place[3]
    if (taken.has(key) || !(await isLeft(one))) continue
    const own = { ...one, kept: await ownCopy(one.kept) }
    const claimed = claim(own)
    // Nobody else has a better right to what stood in this tab, and its reader is waiting.
    if (one.kept.page === earlierPage || (await claimed)) taken.set(key, own)
  }
  return [...taken.values()]
}

const found = (key: string[], kept: Kept): Found => ({
  place: key.slice(1, -1) as unknown as Place,
  copy: key.at(-1)!,
  kept,
})

/** What the reader had before his eyes in this tab comes first. */
const rank = ({ kept: { page, typedAt } }: Found) =>
  page === earlierPage ? Number.POSITIVE_INFINITY : typedAt

/** Of two tabs that open at the same moment only one gets it. */
const claim = ({ place, copy, kept }: Found): Promise<boolean> =>
  inStore('offline_data', 'readwrite', async store => {
    const now = (await store.get(keyOf(place, copy))) as Kept | undefined
    if (now?.page !== kept.page) return false
    // What this page has written itself may have grown since it was read.
    if (kept.page !== page) await store.put({ ...kept, page }, keyOf(place, copy))
    return true
  }).catch(() => false)

/** Once somebody has signed out. */
export const forgetPerson = (user: string): Promise<void> =>
  removeWhere([user], ({ isWaiting }) => !isWaiting)

const DAY_MS = 86_400_000
const MOST_DAYS = 30
/** Once its tab is closed nobody finds it again. */
const VISITORS_DAYS = 1

async function forgetOld(): Promise<void> {
  const isOlder =
    (days: number) =>
    ({ isWaiting, typedAt }: Kept) =>
      !isWaiting && typedAt < Date.now() - days * DAY_MS
  await removeWhere([], isOlder(MOST_DAYS)).catch(() => undefined)
  await removeWhere([VISITOR], isOlder(VISITORS_DAYS)).catch(() => undefined)
}

function removeWhere(start: string[], isOver: (kept: Kept) => boolean): Promise<void> {
  return inStore('offline_data', 'readwrite', async store => {
    let cursor = await store.openCursor(below(...start))
    while (cursor) {
      if (isOver(cursor.value as Kept)) await cursor.delete()
      cursor = await cursor.continue()
    }
  })
}
