import { usePage } from '@inertiajs/react'
import { useEffect, useState, useSyncExternalStore } from 'react'
import type { SharedPageProps } from '@/lib/page'
import { connect, type Realtime } from '@/lib/realtime'
import { useReconnected } from '@/lib/useChannel'
import { lineOf, type SendOptions } from '@/messaging/engine/chatSending'
import { ChatStore } from '@/messaging/engine/chatStore'
import { useLetters } from '@/messaging/engine/outbox'
import type { PersonKind } from '@/messaging/model/chatPeople'

type ChatEngineOptions<User, Options extends SendOptions> = {
  usuario: User
  /** Customers of the portals are numbered apart from staff. */
  tipoUsuario?: PersonKind
  /** The names before an operation's, such as `chat.api`. */
  getRoutePrefix: string | (() => string)
  channelPrefix: string
  /** The page's connection, unless a portal has its own. */
  getRealtimeClient?: () => Realtime | null
  resolveEmpresaId: (usuario: User) => number | null | undefined
  /** What a plain message carries besides its text. */
  buildSendPayload?: (text: string, options: Options) => Record<string, unknown>
  /** False while something covers the open conversation: what arrives then isn't read yet. */
  isInSight?: boolean
}

/** One person's conversations, the messages of the open one, and all that keeps them up to date. */
export function useChatEngine<User extends { id: number }, Options extends SendOptions = SendOptions>({
  usuario,
  tipoUsuario = 'interno',
  getRoutePrefix,
  channelPrefix,
  getRealtimeClient,
  resolveEmpresaId,
  buildSendPayload,
  isInSight = true,
}: ChatEngineOptions<User, Options>) {
  const { broadcastConfig } = usePage<SharedPageProps>().props
  // A page with a connection of its own needs no second one.
  const realtime = getRealtimeClient ? getRealtimeClient() : broadcastConfig ? connect(broadcastConfig) : null
  const tenant = resolveEmpresaId(usuario)

  const create = () =>
    new ChatStore<Options>({
      me: { tipo: tipoUsuario, id: usuario.id },
      base: () => (typeof getRoutePrefix === 'string' ? getRoutePrefix : getRoutePrefix()),
      buildSendPayload,
    })
  // Somebody else, or the same person in another company, sees nothing of what was here.
  const owner = `${tipoUsuario}_${usuario.id}@${tenant}`
  const [{ store, of }, setOwned] = useState(() => ({ store: create(), of: owner }))
  if (of !== owner) setOwned({ store: create(), of: owner })

  const state = useSyncExternalStore(store.subscribe, store.getState)
  useEffect(() => store.start(), [store])
  useEffect(
    () => (realtime ? store.connect(realtime, channelPrefix, tenant) : undefined),
    [store, realtime, channelPrefix, tenant],
  )
  useEffect(() => store.showConversation(isInSight), [store, isInSight])
  useReconnected(realtime, store.ponerseAlDia)

  const porEnviar = useLetters(lineOf(state.conversacionActiva?.id ?? 0))

  return {
    ...state,
    /** Of the open conversation: what the server doesn't have yet. */
    porEnviar,
    enviando: porEnviar.some(({ trouble }) => !trouble),
    cargarConversaciones: store.cargarConversaciones,
    crearDirecta: store.crearDirecta,
    seleccionarConversacion: store.seleccionarConversacion,
    cerrarConversacion: store.cerrarConversacion,
    cargarMasMensajes: store.cargarMasMensajes,
    enviarMensaje: store.sending.enviarMensaje,
    enviarAdjuntos: store.sending.enviarAdjuntos,
    enviarUbicacion: store.sending.enviarUbicacion,
    marcarLeido: store.marcarLeido,
    notificarTipeando: store.typing.tell,
    cargarTotalNoLeidos: store.cargarTotalNoLeidos,
    cargarContactos: store.cargarContactos,
    // For the hooks around this one. What an operation only looks up it asks for: rows are drawn anew when it changes.
    getState: store.getState,
    setConversaciones: store.setConversaciones,
    setConversacionActiva: store.setConversacionActiva,
    setMensajes: store.setMensajes,
    setError: store.setError,
    addMensaje: store.addMensaje,
    actualizarConversacionConMensaje: store.actualizarConversacionConMensaje,
    enviarAVarias: store.sending.enviarAVarias,
    r: store.r,
  }
}

export type ChatEngine = ReturnType<typeof useChatEngine>
