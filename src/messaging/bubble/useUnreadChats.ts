import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { call } from '@/lib/http'
import type { AuthUser } from '@/lib/page'
import { routeIfKnown } from '@/lib/routes'
import { can } from '@/lib/user'
import { inboxRequests } from '@/messaging/bubble/inboxRequests'
import { gatherUnread, isSameChat, type UnreadChat, type UnreadChats } from '@/messaging/bubble/unreadChat'
import type { UnreadChatsReply } from '@/messaging/model/unreadChats'
import { setChatBadges } from '@/shell/notifications/useChatBadges'

const CHAT_PERMISSIONS = ['ver chat whatsapp oficial', 'ver chat textmebot', 'ver chat interno']
const LOAD_EVERY = 60_000
const NEWS_FOR = 3000
/** Messages come in bursts: one question serves them all. */
const BURST = 400

type UnreadChatsState = UnreadChats & {
  /** More chats wait than at the last look. */
  hasNews: boolean
  load(): Promise<void>
  loadSoon(): void
  markRead(chat: UnreadChat): Promise<void>
}

/** Everything that waits to be read. Events ask for it at once; the timer makes good what they missed. */
export function useUnreadChats(user: AuthUser | null): UnreadChatsState {
  const [{ chats, total }, setUnread] = useState<UnreadChats>({ chats: [], total: 0 })
  const [hasNews, setHasNews] = useState(false)
  const previousTotal = useRef(0)
  const lastRequest = useRef(0)
  const newsTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const burstTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const mayChat = CHAT_PERMISSIONS.some(permission => can(user, permission))

  const load = async () => {
    const url = routeIfKnown('chat.api.todos-no-leidos')
    if (!mayChat || !url) return
    const request = ++lastRequest.current
    const reply = await call<UnreadChatsReply>('GET', url).catch(() => null)
    // An older answer knows less than the one that is on its way.
    if (!reply || request !== lastRequest.current) return
    const unread = gatherUnread(reply)
    setUnread(unread)
    setChatBadges({
      chatInterno: reply.chat_interno?.total ?? 0,
      whatsappOficial: reply.whatsapp_oficial?.total_chats_no_leidos ?? 0,
    })
    if (unread.total > previousTotal.current && previousTotal.current > 0) {
      setHasNews(true)
      clearTimeout(newsTimer.current)
      newsTimer.current = setTimeout(() => setHasNews(false), NEWS_FOR)
    }
    previousTotal.current = unread.total
  }

  const loadSoon = () => {
    clearTimeout(burstTimer.current)
    burstTimer.current = setTimeout(() => void load(), BURST)
  }

  const markRead = async (chat: UnreadChat) => {
    if (chat.tipo === 'chat-interno') return
    // Answers on their way still call it unread.
    lastRequest.current++
    setUnread(current => ({
      chats: current.chats.filter(other => !isSameChat(other, chat)),
      total: Math.max(0, current.total - 1),
    }))
    await inboxRequests[chat.tipo].markRead(chat.id).catch(() => undefined)
    await load()
  }

  const reload = useEffectEvent(() => void load())
  useEffect(() => {
    reload()
    const whenSeen = () => document.visibilityState === 'visible' && reload()
    const timer = setInterval(whenSeen, LOAD_EVERY)
    document.addEventListener('visibilitychange', whenSeen)
    return () => {
      clearInterval(timer)
      clearTimeout(newsTimer.current)
      clearTimeout(burstTimer.current)
      document.removeEventListener('visibilitychange', whenSeen)
    }
  }, [mayChat])

  return { chats, total, hasNews, load, loadSoon, markRead }
}
