/*
 * Adds to the shared portal chat engine a list of who is online, asked for on mount and then every
 * 30 seconds. A failed request leaves the last list standing, and callers can ask again between
 * ticks through cargarUsuariosOnline.
 */
import { useEffect, useState } from 'react'
import { call } from '@/lib/http'
import type { ReceiptKey } from '@/messaging/model/chatPeople'
import type { ChatBase } from '@/messaging/model/chatRequests'
import { PATIENCE, type PortalChatOptions, usePortalEngine } from '@/messaging/portals/portalChat'

const ASKED_EVERY = 30_000

/** The chat of the field-service portal's customers, who also see who is there. */
export function usePortalChat(options: PortalChatOptions) {
  const { chat } = usePortalEngine(options, 'portal_fs')
  const { baseRoute } = options
  const [usuariosOnline, setUsuariosOnline] = useState<ReceiptKey[]>([])

  useEffect(() => {
    const load = () => void askOnline(baseRoute).then(setUsuariosOnline, keep)
    load()
    // The cleanup clears this timer, or a changed baseRoute would leave the old one asking beside
    // the new one.
    const timer = setInterval(load, ASKED_EVERY)
    return () => clearInterval(timer)
  }, [baseRoute])

  const cargarUsuariosOnline = () => askOnline(baseRoute).then(setUsuariosOnline, keep)
  return { ...chat, usuariosOnline, cargarUsuariosOnline }
}

const askOnline = async (base: ChatBase): Promise<ReceiptKey[]> => {
  const reply = await call<{ online_ids?: ReceiptKey[] }>('GET', route(`${base}.usuarios-online`), {
    timeout: PATIENCE,
  })
  // A reply without online_ids empties the list; only a rejected call keeps it.
  return reply.online_ids ?? []
}

/** Those who were there a moment ago probably still are. */
const keep = () => undefined

export type FieldChat = ReturnType<typeof usePortalChat>
