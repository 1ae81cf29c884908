import { useEffect, useSyncExternalStore } from 'react'
import { Watched } from '@/lib/store'
import { isFull } from '@/offline/isFull'
import { endReads } from '@/offline/queue/appDatabase'
import { isConfidential } from '@/offline/queue/confidential'
import { markUnsavedInput, useHalfWritten } from '@/offline/queue/unsavedInput'
import {
  type Found,
  forgetPerson,
  newId,
  type Owner,
  type Place,
  page,
  present,
  takeUp,
  write,
} from '@/offline/typed/onDevice'
import { toast } from '@/ui/toast'

export type KeptInput<Value> = {
  /** `owner`: whose it is, where somebody has signed in or out since. */
  read: (key: string, owner?: Owner) => Value
  change: (key: string, value: Value, owner?: Owner) => void
  /**
   * For a write that sends it, among the options of `judgedCall` and `writeJson`: by it the server knows a second try, also
   * after a reload.
   */
  filling: (key: string) => string | undefined
  /**
   * Fetches what an earlier page left under this key, unless something was typed here since. `isAlike`: where there is
   * nothing, what stands under such another key moves here, the last one where there are several.
   */
  restore: (key: string, isAlike?: (other: string) => boolean) => Promise<void>
  /** The same for all keys, as for messages that still have to go out. Gives those that hold something. */
  restoreAll: () => Promise<string[]>
  empty: Value
}

type Options<Value> = {
  /** What of it outlives the page, where that isn't all: nothing is on its way any more then. */
  lasting?: (value: Value) => Value
  /** It waits to be sent: that outlives a sign-out, until its person is back. */
  isWaiting?: boolean
  /** Its owner says itself what must not be taken away meanwhile. */
  guardsItself?: boolean
}

type Entry = {
  place: Place
  copy: string
  /** Nothing once it was sent or taken back. */
  present?: { value: unknown; filling: string; isWaiting: boolean; lasting: () => unknown }
}

const entries = new Map<string, Entry>()
const idOf = (place: Place) => place.join('\n')
const at = (place: Place) => entries.get(idOf(place))

const { subscribe, tell: announce } = new Watched()

/**
 * What somebody types and hasn't sent yet, text and files alike, kept on the device for this person in this company:
 * `const notes = keptInput('nota', '')`, then `useKeptInput(notes, key)`. After a reload or a killed browser it stands
 * under its key again. `empty` is taken back to nothing. Confidential pages leave nothing on the device.
 */
export function keptInput<Value>(
  name: string,
  empty: Value,
  { lasting = value => value, isWaiting = false, guardsItself = isWaiting }: Options<Value> = {},
): KeptInput<Value> {
  const placeOf = (key: string, owner: Owner = present()): Place => [...owner, name, key]
  const put = (
    place: Place,
    value: Value,
    copy = at(place)?.copy ?? page,
    filling = at(place)?.present?.filling ?? newId(),
  ) => {
    const keep = () => {
      const kept = lasting(value)
      return kept === empty ? undefined : kept
    }
    const present = value === empty ? undefined : { value, filling, isWaiting, lasting: keep }
    entries.set(idOf(place), { place, copy, present })
    announce()
  }
  const find = (choose: (keys: string[]) => string[]) =>
    takeUp([...present(), name], choose).catch((): Found[] => [])
  return {
    empty,
    read: (key, owner) => (at(placeOf(key, owner))?.present?.value ?? empty) as Value,
    change: (key, value, owner) => {
      const place = placeOf(key, owner)
      if (value === empty && !at(place)?.present) return
      put(place, value)
      if (!guardsItself) noteTyping(value !== empty)
      if (value === empty || !isConfidential()) writeSoon(place, value === empty)
    },
    filling: key => at(placeOf(key))?.present?.filling,
    restore: async (key, isAlike = () => false) => {
      const place = placeOf(key)
      const before = at(place)
      if (before?.present) return
      const [found] = await find(keys => (keys.includes(key) ? [key] : keys.filter(isAlike).slice(-1)))
      // What was sent while the device was asked must not come back.
      if (!found || at(place) !== before) return
      const { filling } = found.kept
      const value = found.kept.value as Value
      if (found.place[3] === key) return put(place, value, found.copy, filling)
      entries.set(idOf(found.place), { place: found.place, copy: found.copy })
      writeSoon(found.place, false)
      put(place, value, undefined, filling)
      writeSoon(place, false)
    },
    restoreAll: async () => {
      const before = new Map(entries)
      for (const { place, copy, kept } of await find(keys => keys)) {
        const known = at(place)
        const isUntouched = known === before.get(idOf(place)) && !known?.present
        if (isUntouched) put(place, kept.value as Value, copy, kept.filling)
      }
      const kind = [...present(), name]
      const isHere = ({ place, present }: Entry) =>
        present !== undefined && kind.every((part, index) => place[index] === part)
      return [...entries.values()].filter(isHere).map(({ place }) => place[3])
    },
  }
}

export function useKeptInput<Value>(input: KeptInput<Value>, key: string): Value {
  const value = useSyncExternalStore(subscribe, () => input.read(key))
  useHalfWritten(value !== input.empty)
  useEffect(() => {
    void input.restore(key)
    return () => void keepAtOnce()
  }, [input, key])
  return value
}

/** What follows from kept input, such as whether there is any. It fetches nothing that an earlier page left. */
export const useFromKept = <Plain extends boolean | number>(read: () => Plain): Plain =>
  useSyncExternalStore(subscribe, read)

/** By it the server knows a second try, also after a reload. */
export const useFilling = <Value>(input: KeptInput<Value>, key: string): string | undefined =>
  useSyncExternalStore(subscribe, () => input.filling(key))

/** How many messages and the like the person on screen has written that still have to go out. */
export const useUnsentInput = (): number => useFromKept(countUnsent)

function countUnsent(): number {
  const [user, company] = present()
  let count = 0
  for (const { place, present: now } of entries.values())
    if (now?.isWaiting && place[0] === user && place[1] === company)
      count += Array.isArray(now.value) ? now.value.length : 1
  return count
}

/** Whoever has stopped for so long is done for now. */
const TYPING_MS = 60_000
let doneTyping: (() => void) | undefined
let typingTimer: ReturnType<typeof setTimeout> | undefined

/** Nothing replaces the page under the hands of somebody who is typing. */
function noteTyping(isTyping: boolean): void {
  clearTimeout(typingTimer)
  if (isTyping) doneTyping ??= markUnsavedInput()
  typingTimer = setTimeout(
    () => {
      doneTyping?.()
      doneTyping = undefined
    },
    isTyping ? TYPING_MS : 0,
  )
}

const PAUSE_MS = 400
/** Some never pause. */
const LONGEST_MS = 1000

const unwritten = new Set<string>()
let unwrittenSince = 0
let writtenAt = 0
let timer: ReturnType<typeof setTimeout> | undefined

function writeSoon(place: Place, isGone: boolean): void {
  watchPage()
  if (unwritten.size === 0) unwrittenSince = Date.now()
  unwritten.add(idOf(place))
  clearTimeout(timer)
  // What was sent must not come back.
  if (isGone) {
    queueMicrotask(keepAtOnce)
    return
  }
  // The browser may be gone before typing pauses. What changes together is written together.
  if (Date.now() - writtenAt > LONGEST_MS) queueMicrotask(keepAtOnce)
  const longest = unwrittenSince + LONGEST_MS - Date.now()
  timer = setTimeout(keepAtOnce, Math.max(0, Math.min(PAUSE_MS, longest)))
}

/** Writes what was typed last without waiting for a pause, as after the stroke of a signature. */
export async function keepAtOnce(): Promise<void> {
  clearTimeout(timer)
  if (unwritten.size === 0) return
  const ids = [...unwritten]
  unwritten.clear()
  const typedAt = Date.now()
  writtenAt = typedAt
  const changes = ids.map(id => {
    const { place, copy, present } = entries.get(id)!
    const value = present?.lasting()
    const kept =
      present && value !== undefined
        ? { value, filling: present.filling, isWaiting: present.isWaiting, typedAt, page }
        : undefined
    return { place, copy, kept }
  })
  try {
    await write(changes)
    if (isRefused) toast.dismiss(FULL)
    isRefused = false
  } catch (error) {
    // The next try may find room.
    for (const id of ids) unwritten.add(id)
    tellRefused(error)
  }
}

const FULL = 'typed-not-kept'
let isRefused = false

function tellRefused(error: unknown): void {
  if (isRefused) return
  isRefused = true
  toast.warning('Este dispositivo no puede guardar lo que escribes', {
    id: FULL,
    description: isFull(error)
      ? 'Libera espacio, o envíalo antes de cerrar la página.'
      : 'Las ventanas privadas no guardan todo: envíalo antes de cerrar la página.',
    duration: Number.POSITIVE_INFINITY,
  })
}

let isWatched = false

function watchPage(): void {
  if (isWatched) return
  isWatched = true
  document.addEventListener('visibilitychange', () => document.hidden && void keepAtOnce())
  window.addEventListener('pagehide', () => {
    endReads('offline_data')
    void keepAtOnce()
  })
  window.addEventListener('beforeunload', event => {
    if (isRefused && unwritten.size > 0) event.preventDefault()
  })
}

/** Once somebody has signed out: what waits to be sent stays until they are back. */
export async function forgetTyped(user: string): Promise<void> {
  for (const [id, { place, present }] of entries) {
    if (place[0] !== user || present?.isWaiting) continue
    entries.delete(id)
    unwritten.delete(id)
  }
  announce()
  await forgetPerson(user).catch(() => undefined)
}
