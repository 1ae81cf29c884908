import { act, renderHook, waitFor } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { AuthUser } from '@/lib/page'
import { gatherUnread } from '@/messaging/bubble/unreadChat'
import { useUnreadChats } from '@/messaging/bubble/useUnreadChats'
import type { UnreadChatsReply } from '@/messaging/model/unreadChats'

const chat = (id: number, tiempo: string) => ({
  id,
  nombre: `C${id}`,
  ultimo_mensaje: '',
  tiempo,
  no_leidos: 2,
})
const official = (...ids: number[]): UnreadChatsReply => ({
  whatsapp_oficial: { chats: ids.map(id => chat(id, '2026-01-01')), total_chats_no_leidos: ids.length },
})
const agent: AuthUser = { id: 4, name: 'Felipe', email: '', permissions: ['ver chat whatsapp oficial'] }

it('lists the longest waiting of all three chats first, and counts those it leaves out', () => {
  const { chats, total } = gatherUnread({
    whatsapp_oficial: {
      chats: Array.from({ length: 20 }, (_, id) => chat(id, `2026-01-${10 + id}`)),
      total_chats_no_leidos: 20,
    },
    textmebot: { chats: [chat(1, '2026-01-01')], total_chats_no_leidos: 1 },
    chat_interno: { total: 2, conversaciones: [{ id: 1, no_leidos: 1 }] },
  })
  expect([chats.length, total]).toEqual([15, 23])
  expect(chats.slice(0, 3).map(({ tipo, nombre }) => [tipo, nombre])).toEqual([
    ['chat-interno', 'Chat'],
    ['textmebot', 'C1'],
    ['whatsapp', 'C0'],
  ])
})

let reply: UnreadChatsReply
let answered: Promise<void>

beforeEach(() => {
  answered = Promise.resolve()
  vi.stubGlobal('route', (name: string) => `/${name}`)
  vi.stubGlobal('fetch', async () => {
    const body = reply
    await answered
    return Response.json(body)
  })
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

it('makes something of more chats only where some waited before', async () => {
  reply = official()
  const { result } = renderHook(() => useUnreadChats(agent))
  const load = (...ids: number[]) => {
    reply = official(...ids)
    return act(() => result.current.load())
  }
  await load(1)
  expect(result.current).toMatchObject({ total: 1, hasNews: false })
  vi.useFakeTimers()
  await load(1, 2)
  expect(result.current).toMatchObject({ total: 2, hasNews: true })
  act(() => vi.advanceTimersByTime(3000))
  expect(result.current.hasNews).toBe(false)
})

it('takes a chat off the list at once, and lets no older answer bring it back', async () => {
  reply = official(1, 2)
  const { result } = renderHook(() => useUnreadChats(agent))
  await waitFor(() => expect(result.current.total).toBe(2))

  let release = () => {}
  answered = new Promise(resolve => {
    release = resolve
  })
  act(() => void result.current.load())
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  act(() => void result.current.markRead(result.current.chats[0]!))
  await act(async () => release())
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(result.current).toMatchObject({ total: 1, chats: [{ id: 2 }] })
})
