import { usePage } from '@inertiajs/react'
import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import type { SharedPageProps } from '@/lib/page'
import type { Realtime } from '@/lib/realtime'
import { useChannel, useReconnected } from '@/lib/useChannel'
import { callRequests } from '@/messaging/calls/callRequests'
import type { WebRTCCallState } from '@/messaging/calls/callState'
import { type CallSetting, ChatCall } from '@/messaging/calls/chatCall'
import type { ChatConversation } from '@/messaging/model/chat'
import type { CompanyChatEvents } from '@/messaging/model/chatEvents'
import type { PersonKind } from '@/messaging/model/chatPeople'

type WebRTCOptions<User> = {
  /** Nothing, where there is no connection: then nobody can call. */
  getRealtimeClient: () => Realtime | null | undefined
  channelPrefix: string
  /** Before the names of the calls' routes: `chat.api` */
  routePrefix: string
  /** Where an outgoing call belongs. */
  conversacionActiva: Pick<ChatConversation, 'id'> | null
  usuario: User
  resolveEmpresaId: (user: User) => number | null | undefined
  tipoUsuario: PersonKind
}

/** The calls of somebody who has a chat open. They end with the page; `CallOverlay` draws them. */
export function useWebRTC<User extends { id: number }>(options: WebRTCOptions<User>): WebRTCCallState {
  const { channelPrefix, routePrefix, conversacionActiva, usuario, tipoUsuario } = options
  const { iceServers = [] } = usePage<SharedPageProps>().props
  const realtime = options.getRealtimeClient() ?? null
  const tenant = options.resolveEmpresaId(usuario)

  const setting: CallSetting = {
    me: { tipo: tipoUsuario, id: usuario.id },
    requests: callRequests(routePrefix),
    iceServers,
    join: conversation => realtime?.join('private', `${channelPrefix}.${conversation}`),
  }
  const [call] = useState(() => new ChatCall(setting))
  useEffect(() => {
    call.setting = setting
  })

  useChannel<Pick<CompanyChatEvents, '.llamada.entrante' | '.llamada.aceptada' | '.llamada.terminada'>>(
    'private',
    tenant ? `${channelPrefix}-empresa.${tenant}` : null,
    {
      '.llamada.entrante': call.suena,
      '.llamada.aceptada': call.aceptada,
      '.llamada.terminada': call.terminada,
    },
    realtime,
  )
  // A browser's notice may have brought somebody here after the call began to ring.
  useEffect(() => {
    if (realtime) void call.ponerseAlDia()
  }, [call, realtime])
  useReconnected(realtime, () => void call.ponerseAlDia())
  // Before the page's connection ends, as effects do.
  useLayoutEffect(() => {
    window.addEventListener('pagehide', call.stop)
    return () => {
      window.removeEventListener('pagehide', call.stop)
      call.stop()
    }
  }, [call])

  const view = useSyncExternalStore(call.subscribe, call.getView)
  return {
    ...view,
    iniciarLlamada: tipo => void call.iniciarLlamada(conversacionActiva?.id, tipo),
    aceptarLlamada: () => void call.aceptarLlamada(),
    rechazarLlamada: call.rechazarLlamada,
    finalizarLlamada: call.finalizarLlamada,
    toggleMic: call.toggleMic,
    toggleCam: () => void call.toggleCam(),
    toggleScreenShare: () => void call.toggleScreenShare(),
  }
}
