/*
 * Runs both storage hooks against the test environment's `localStorage`: sharing between
 * components and tabs, refused writes, and lifetimes. `writeElsewhere` plays the other tab, and
 * its event is also what makes mounted hooks read again. Storage is emptied before each test and
 * mocks are undone after it, so no value, clock or failing write reaches the next one.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useLocalStorage } from './useLocalStorage'
import { useLocalStorageTtl } from './useLocalStorageTtl'

beforeEach(() => localStorage.clear())
afterEach(() => vi.restoreAllMocks())

/** A write as another tab makes it. */
const writeElsewhere = (key: string, text: string) =>
  act(() => {
    // A browser sends `storage` events only to other documents, never to the one that wrote, so
    // the event has to be dispatched by hand.
    localStorage.setItem(key, text)
    window.dispatchEvent(new StorageEvent('storage', { key }))
  })

// Mounting alone writes nothing, hence the null. The last write, a bare `verde`, is not valid
// JSON, so the hook falls back to its initial value.
test('a value is the same for all who use its key, here and in other tabs', () => {
  const first = renderHook(() => useLocalStorage('colores', ['azul']))
  const second = renderHook(() => useLocalStorage('colores', ['azul']))
  expect(localStorage.getItem('colores')).toBeNull()

  act(() => first.result.current[1](colors => [...colors, 'rojo']))
  expect(second.result.current[0]).toEqual(['azul', 'rojo'])
  writeElsewhere('colores', '["verde"]')
  expect(first.result.current[0]).toEqual(['verde'])
  writeElsewhere('colores', 'verde')
  expect(first.result.current[0]).toEqual(['azul'])
})

// `toBe` compares identity: a fresh but equal array after every storage event would rerun effects
// that depend on the value.
test('a write about something else leaves the value the very same', () => {
  localStorage.setItem('colores', '["azul"]')
  const { result } = renderHook(() => useLocalStorage<string[]>('colores', []))
  const before = result.current[0]
  writeElsewhere('otros', '1')
  expect(result.current[0]).toBe(before)
})

test('a value that storage refuses stays with its component', () => {
  const { result } = renderHook(() => useLocalStorage('colores', 'azul'))
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  act(() => result.current[1]('rojo'))
  expect(result.current[0]).toBe('rojo')
})

// A lifetime of 1 minute from 1,000,000 ms still holds at 1,060,000 and is over one millisecond
// later. The clock alone changes nothing on screen; the unrelated write causes the reading that
// finds the value expired and removes it.
test('a value with a lifetime ends after it, at the next reading', () => {
  const now = vi.spyOn(Date, 'now').mockReturnValue(1_000_000)
  const { result } = renderHook(() => useLocalStorageTtl('aviso', 'nada', 1))
  act(() => result.current[1]('visto'))

  now.mockReturnValue(1_060_000)
  writeElsewhere('otros', '1')
  expect(result.current).toMatchObject(['visto', {}, {}, false])

  now.mockReturnValue(1_060_001)
  writeElsewhere('otros', '2')
  expect(result.current).toMatchObject(['nada', {}, {}, true])
  expect(localStorage.getItem('aviso')).toBeNull()
})

// A `timestamp` without a `ttl` does not make a timed value, so the object comes back whole.
// Clearing removes the key instead of storing the initial value.
test('a plain value left by other code never ends', () => {
  localStorage.setItem('aviso', '{"timestamp":1}')
  const { result } = renderHook(() => useLocalStorageTtl<object>('aviso', {}))
  expect(result.current).toMatchObject([{ timestamp: 1 }, {}, {}, false])
  act(() => result.current[2]())
  expect(result.current[0]).toEqual({})
  expect(localStorage.getItem('aviso')).toBeNull()
})
