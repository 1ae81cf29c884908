/*
 * Checks that unsent input survives the loss of its page, that a living page's words are left to
 * it, and that what was sent or has grown old doesn't come back. A tab is a fresh import of the
 * module, and its end is played by emptying the set of held locks. Writes are delayed, so the
 * tests await `keepAtOnce` before they drop the locks.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/offline/queue/fakeServer'

/**
 * Hoisted because the mock factory may run before ordinary constants here exist. Tests change this
 * one object to switch person or company.
 */
const person = vi.hoisted(() => ({ user: 'staff/7' as string | null, tenant: 2 as number | null }))
vi.mock('@/offline/queue/currentUser', async original => ({
  ...(await original<object>()),
  currentUser: () => person,
}))

/** A page of its own: nothing in memory, the same device. */
async function openTab() {
  // The next import gets a new page id and an empty map, while session storage still names the
  // page before it, as after a reload.
  vi.resetModules()
  const typed = await import('@/offline/typed/keptInput')
  return { ...typed, notes: typed.keptInput('nota', '') }
}

let slowLock: (() => Promise<void>) | undefined
/** As browsers have them: held by a page until it goes. */
const held = new Set<string>()
vi.stubGlobal('navigator', {
  onLine: true,
  locks: {
    request: async (name: string, ...rest: unknown[]) => {
      // A callback alone means a page taking its own lock for life; with options, another page
      // asks whether that one is gone.
      if (rest.length === 1) held.add(name)
      else if ((rest[0] as LockOptions).ifAvailable) {
        await slowLock?.()
        return !held.has(name)
      }
      // The answer comes late, as while a page is being drawn.
      else throw new DOMException('Timed out', 'AbortError')
      return true
    },
  },
})

beforeEach(() => {
  openPage()
  held.clear()
  sessionStorage.clear()
  Object.assign(person, { user: 'staff/7', tenant: 2 })
})

test('what was typed is back after the page was killed, until it is sent', async () => {
  const first = await openTab()
  first.notes.change('12', 'Llamar a Ro')
  first.notes.change('12', 'Llamar a Rosa')
  await first.keepAtOnce()
  held.clear()

  const second = await openTab()
  await second.notes.restore('12')
  expect(second.notes.read('12')).toBe('Llamar a Rosa')
  // By it the server knows the same note, should the first page have sent it.
  expect(second.notes.filling('12')).toBe(first.notes.filling('12'))
  // Emptying drops the filling, so the next letter starts another one and the server can tell
  // "Otra" from the note before.
  second.notes.change('12', '')
  second.notes.change('12', 'Otra')
  expect(second.notes.filling('12')).not.toBe(first.notes.filling('12'))
  // The entry still carries the first page's `copy`, so this deletes the very record that page
  // wrote.
  second.notes.change('12', '')
  await second.keepAtOnce()
  held.clear()

  const third = await openTab()
  expect(await third.notes.restoreAll()).toEqual([])
})

test('what was sent while the device was asked for it stays sent', async () => {
  const first = await openTab()
  first.notes.change('12', 'Voy')
  await first.keepAtOnce()
  held.clear()

  const second = await openTab()
  let answer = () => {}
  slowLock = vi.fn(() => new Promise<void>(resolve => (answer = resolve)))
  const late = second.notes.restoreAll()
  // By now `restoreAll` has read "Voy" from the device and hangs on the lock question, so the
  // restore below overtakes it.
  await vi.waitFor(() => expect(slowLock).toHaveBeenCalled())
  slowLock = undefined
  await second.notes.restore('12')
  expect(second.notes.read('12')).toBe('Voy')
  // This leaves an entry without `present`. The snapshot of `restoreAll` had no entry at all for
  // this key, and by that difference it discards the "Voy" it read.
  second.notes.change('12', '')
  answer()
  await late
  expect(second.notes.read('12')).toBe('')
})

test('what changes while the page asks the device for what earlier ones left stays as it is now', async () => {
  const first = await openTab()
  const moments = Array.from({ length: 12 }, (_, moment) => moment)
  for (const moment of moments) {
    first.notes.change(`${moment}`, 'Va uno')
    await first.keepAtOnce()
    // A page counts its own records as left behind, so it may read "Va uno" back while the longer
    // text is being written.
    const asking = first.notes.restoreAll()
    // From 0 to 11 turns pass, so the change meets the reading at a different step in each round.
    for (let turn = 0; turn < moment; turn++) await new Promise(setImmediate)
    first.notes.change(`${moment}`, 'Va uno, van dos')
    await Promise.all([first.keepAtOnce(), asking])
  }
  held.clear()

  const second = await openTab()
  await second.notes.restoreAll()
  expect(new Set(moments.map(moment => second.notes.read(`${moment}`)))).toEqual(new Set(['Va uno, van dos']))
  for (const moment of moments) second.notes.change(`${moment}`, '')
  await second.keepAtOnce()
  held.clear()
})

test('two tabs each keep their own words, and nothing takes the place of what is being typed', async () => {
  const one = await openTab()
  one.notes.change('5', 'uno')
  await one.keepAtOnce()
  const other = await openTab()
  // The first page still holds its lock, so its "uno" isn't taken over.
  await other.notes.restore('5')
  expect(other.notes.read('5')).toBe('')
  other.notes.change('5', 'dos')
  await other.keepAtOnce()
  held.clear()

  const later = await openTab()
  later.notes.change('5', 'tres')
  await later.notes.restore('5')
  expect(later.notes.read('5')).toBe('tres')
  // Each emptying uncovers the next record: first "dos", from the page this tab showed last, then
  // "uno".
  for (const left of ['dos', 'uno']) {
    later.notes.change('5', '')
    await later.keepAtOnce()
    await later.notes.restore('5')
    expect(later.notes.read('5')).toBe(left)
  }
})

test('it belongs to one person in one company, and goes at the sign-out unless it waits to be sent', async () => {
  const tab = await openTab()
  const messages = tab.keptInput('mensaje', '', { isWaiting: true })
  tab.notes.change('1', 'Cliente difícil')
  messages.change('1', 'Vamos en camino')
  await tab.keepAtOnce()

  person.tenant = 3
  expect(tab.notes.read('1')).toBe('')
  await tab.notes.restore('1')
  expect(tab.notes.read('1')).toBe('')

  person.tenant = 2
  await tab.forgetTyped('staff/7')
  held.clear()
  const later = await openTab()
  const waiting = later.keptInput('mensaje', '', { isWaiting: true })
  expect(await later.notes.restoreAll()).toEqual([])
  expect(await waiting.restoreAll()).toEqual(['1'])
  expect(waiting.read('1')).toBe('Vamos en camino')
})

test('what a visitor typed is known in its tab alone, and can be forgotten once there is an account', async () => {
  person.user = null
  const tab = await openTab()
  const { present } = await import('@/offline/typed/onDevice')
  // Taken before the sign-in, since afterwards `present` gives the account and the visitor's entry
  // could no longer be addressed.
  const visitor = present()
  tab.notes.change('', 'Ana Díaz')
  await tab.keepAtOnce()
  held.clear()

  const reloaded = await openTab()
  await reloaded.notes.restore('')
  expect(reloaded.notes.read('')).toBe('Ana Díaz')
  person.user = 'staff/9'
  reloaded.notes.change('', '', visitor)
  await reloaded.keepAtOnce()
  held.clear()

  person.user = null
  const later = await openTab()
  expect(await later.notes.restoreAll()).toEqual([])
})

test('a full device says so, and keeps what was typed as soon as there is room', async () => {
  const tab = await openTab()
  // Imported after `openTab`, whose reset would otherwise leave the spy on another instance than
  // the tab uses.
  const { toast } = await import('@/ui/toast')
  const warn = vi.spyOn(toast, 'warning')
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('The device is full', 'QuotaExceededError')
  })
  tab.notes.change('8', 'Sin espacio')
  await tab.keepAtOnce()
  expect(warn).toHaveBeenCalledOnce()
  expect(tab.notes.read('8')).toBe('Sin espacio')
  const leaving = new Event('beforeunload', { cancelable: true })
  window.dispatchEvent(leaving)
  expect(leaving.defaultPrevented).toBe(true)

  put.mockRestore()
  // The refused write put its id back among the unwritten ones, so this call tries again without
  // another change.
  await tab.keepAtOnce()
  held.clear()
  const later = await openTab()
  await later.notes.restore('8')
  expect(later.notes.read('8')).toBe('Sin espacio')
})

test('what nobody came back to for a month goes, unless it waits to be sent', async () => {
  const start = Date.now()
  // `typedAt` comes from this clock: 31 days ago, against a limit of 30.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(start - 31 * 86_400_000)
  const before = await openTab()
  const messages = before.keptInput('mensaje', '', { isWaiting: true })
  before.notes.change('9', 'De hace un mes')
  messages.change('9', 'Por enviar')
  await before.keepAtOnce()
  held.clear()
  clock.mockRestore()

  // The page looks for them once it has stood for a while.
  const later = setTimeout
  // Brings the tidying after 30 seconds down to 100 ms. It calls the saved timer, as the global
  // one is replaced by this very function.
  const hurry = (work: () => void, wait = 0) => later(work, Math.min(wait, 100))
  const timers = vi.spyOn(globalThis, 'setTimeout').mockImplementation(hurry as typeof setTimeout)
  const now = await openTab()
  // Any first question to the device starts the tidying timer, so it has to come before the real
  // timers are back.
  await now.notes.restore('nothing')
  timers.mockRestore()
  const waiting = now.keptInput('mensaje', '', { isWaiting: true })
  await new Promise(resolve => setTimeout(resolve, 300))
  expect(await now.notes.restoreAll()).not.toContain('9')
  expect(await waiting.restoreAll()).toContain('9')
})
