/*
 * Tests the list against the browser's real storage format: what is written under one key, and
 * what a new instance reads back. Creating another `NotificationList` with the same key plays the
 * part of a page load.
 */
import { beforeEach, expect, it } from 'vitest'
import { NotificationList } from '@/shell/notifications/NotificationList'
import { toNotification } from '@/shell/notifications/notification'

const KEY = 'app_notificaciones'
/**
 * Gives null when nothing is stored under the key.
 */
const stored = () => JSON.parse(localStorage.getItem(KEY) ?? 'null')
const add = (list: NotificationList, titulo: string) => list.add(toNotification({ titulo }))

// All tests share one key, so leftovers would leak from one into the next.
beforeEach(() => localStorage.clear())

it('keeps the 50 newest over page loads, the newest first', () => {
  const list = new NotificationList(KEY, 4)
  for (let number = 1; number <= 51; number++) add(list, `N${number}`)
  expect(stored()).toHaveLength(50)
  const [first, ...rest] = new NotificationList(KEY, 4).read()
  // Of 51 added, N1 is the one dropped: N51 leads and N2 ends the list.
  expect([first?.titulo, rest.at(-1)?.titulo]).toEqual(['N51', 'N2'])
})

it('shows nobody what came for another user of the same browser', () => {
  add(new NotificationList(KEY, 4), 'Para Felipe')
  const other = new NotificationList(KEY, 5)
  expect(other.read()).toEqual([])
  add(other, 'Para Matías')
  // The key holds one user's list at a time, so adding for user 5 has replaced what user 4 had.
  expect(new NotificationList(KEY, 4).read()).toEqual([])
  expect(new NotificationList(KEY, 5).read()).toHaveLength(1)
})

it('starts empty on what it can’t read, and leaves nothing behind once cleared', () => {
  // Broken JSON must not throw, nor hinder later writes.
  localStorage.setItem(KEY, '{not json')
  const list = new NotificationList(KEY, 4)
  expect(list.read()).toEqual([])
  add(list, 'Uno')
  list.markAllRead()
  expect(stored()).toMatchObject([{ titulo: 'Uno', leida: true }])
  list.clear()
  expect(localStorage.getItem(KEY)).toBeNull()
})
