import { holdOtherCalls } from '@/lib/device/otherCalls'
import type { Subscription } from '@/lib/realtime'
import { Watched } from '@/lib/store'
import { closeMedia, openCamera, openMedia } from '@/messaging/calls/callMedia'
import type { CallRequests } from '@/messaging/calls/callRequests'
import { type CallView, NO_CALL } from '@/messaging/calls/callState'
import { type Description, PeerLink } from '@/messaging/calls/peerLink'
import { startRingtone, stopRingtone } from '@/messaging/calls/ringtone'
import { CALL_ENDINGS, type CallKind, RINGS_FOR, type ChatCall as Ringing } from '@/messaging/model/chatCalls'
import type { CompanyChatEvents } from '@/messaging/model/chatEvents'
import type { ChatPerson } from '@/messaging/model/chatPeople'
import { appToast } from '@/ui/toast'

export type CallSetting = {
  me: ChatPerson
  requests: CallRequests
  iceServers: RTCIceServer[]
  /** A hold of one's own on a conversation's channel. Without a connection there are no calls. */
  join: (conversation: number) => Subscription | undefined
}

/** Every whisper names who sent it. Without a kind the number alone has to do. */
type From = { from: number; from_tipo?: ChatPerson['tipo'] }

type Current = {
  /** Unknown until the server has begun it. */
  id?: number
  conversation: number
  kind: CallKind
  isOwn: boolean
  /** At the other end: unknown until somebody answers one's own call. */
  party?: ChatPerson
  channel: Subscription
  media?: MediaStream | null
  link?: PeerLink
  /** They came before there was a link that could take them. */
  candidates: RTCIceCandidateInit[]
  /** Nothing comes from the other side just now. */
  isLost?: boolean
  /** What is still being told to the server: a farewell must not overtake it. */
  telling?: Promise<unknown>
  timer?: ReturnType<typeof setTimeout>
  /** Other telephones may ring again. */
  release?: () => void
}

/** The server ends what rings too long; this is for when nobody hears of it. */
const GRACE = 5000
const CONNECTS_WITHIN = 30_000
/** People walk through lifts. */
const RETURNS_WITHIN = 15_000

const isSame = (one: ChatPerson, other: ChatPerson | undefined) =>
  one.id === other?.id && one.tipo === other.tipo

/** The one call that somebody can have: rings, connects the two browsers and ends. */
export class ChatCall extends Watched {
  private view = NO_CALL
  private current: Current | undefined
  private counting: ReturnType<typeof setInterval> | undefined
  /** Events can overtake the answer that names the call. */
  private early: (() => void)[] = []
  /** Somebody called during the call. */
  private isWanted = false

  /** Kept current by the page, whose connection comes after it. */
  constructor(public setting: CallSetting) {
    super()
  }

  getView = (): CallView => this.view

  private show(change: Partial<CallView>): void {
    this.view = { ...this.view, ...change }
    this.tell()
  }

  private isOn = (one: Current): boolean => this.current === one

  // ---- calling

  iniciarLlamada = async (conversation: number | undefined, kind: CallKind): Promise<void> => {
    if (this.current || !conversation) return
    const one = this.begin({ conversation, kind, isOwn: true })
    if (!one) {
      appToast.error('Sin conexión en tiempo real no se puede llamar.')
      return
    }
    this.show({ ...NO_CALL, estado: 'calling', tipoLlamada: kind })
    if (!(await this.open(one))) return
    const answer = await this.sendWord(one, this.setting.requests.start(conversation, kind))
    if (!this.isOn(one)) {
      if ('data' in answer) void this.setting.requests.cancel(answer.data.llamada.id)
      return
    }
    if ('error' in answer) return this.fail(one, answer.error)
    const { llamada } = answer.data
    if (!isSame(llamada.caller, this.setting.me)) return this.cross(one, llamada)
    one.id = llamada.id
    this.endAfter(one, RINGS_FOR + GRACE, 'Sin respuesta')
    for (const hear of this.early.splice(0)) hear()
  }

  private async sendWord<Answer>(one: Current, telling: Promise<Answer>): Promise<Answer> {
    one.telling = telling
    const answer = await telling
    one.telling = undefined
    return answer
  }

  /** The microphone and the camera. What is granted after the call is over is closed at once. */
  private async open(one: Current): Promise<boolean> {
    one.release ??= holdOtherCalls()
    const media = one.media ?? (await openMedia(one.kind))
    if (!this.isOn(one)) {
      closeMedia(media)
      return false
    }
    one.media = media
    if (!media) {
      if (!one.isOwn && one.id) void this.setting.requests.answer(one.id, 'sin_microfono')
      this.fail(one, 'No se pudo acceder al micrófono.')
      return false
    }
    const camMuted = one.kind === 'video' && media.getVideoTracks().length === 0
    this.show({ localStream: media, camMuted })
    return true
  }

  // ---- what the server tells

  suena = (call: Ringing): void => {
    const { current } = this
    if (isSame(call.caller, this.setting.me) || current?.id === call.id) return
    if (!current) {
      this.ring(call)
      return
    }
    this.isWanted = true
    // Both call each other: one's own call will turn out to be this one.
    const isCrossing = current.isOwn && !current.party && current.conversation === call.conversacion_id
    if (!isCrossing) appToast.info(`${call.caller.nombre} te está llamando`)
  }

  /** The other side was faster: whoever wanted to call takes the call that is there. */
  private cross(own: Current, call: Ringing): void {
    const { media } = own
    own.media = null
    this.isWanted = false
    this.end(own)
    this.ring(call)
    if (this.current) this.current.media = media
    else closeMedia(media)
    void this.aceptarLlamada()
  }

  private ring(call: Ringing): void {
    const { id, conversacion_id, tipo: kind, caller, expira_at } = call
    const left = new Date(expira_at).getTime() - Date.now()
    const one = this.begin({ id, conversation: conversacion_id, kind, isOwn: false, party: caller })
    if (!one) return
    this.show({ ...NO_CALL, estado: 'ringing', tipoLlamada: kind, llamadaEntrante: { caller } })
    startRingtone()
    // Two clocks may differ: no call rings longer than any does.
    this.endAfter(one, Math.min(Math.max(left, 0), RINGS_FOR) + GRACE)
  }

  /** Somebody took a call: whoever else it rang for stops ringing, and the caller knows whom to connect with. */
  aceptada = (event: CompanyChatEvents['.llamada.aceptada']): void => {
    const one = this.current
    if (!one) return
    if (one.isOwn && one.id === undefined) return void this.early.push(() => this.aceptada(event))
    if (one.id !== event.llamada_id) return
    if (!one.isOwn) {
      if (this.view.estado === 'ringing') this.end(one)
      return
    }
    if (one.party) return
    one.party = event.por
    this.connect(one)
  }

  terminada = (event: CompanyChatEvents['.llamada.terminada']): void => {
    const one = this.current
    if (!one) return
    if (one.isOwn && one.id === undefined) return void this.early.push(() => this.terminada(event))
    if (one.id !== event.llamada_id || this.view.estado === 'connected') return
    const reason = one.isOwn ? CALL_ENDINGS[event.motivo] : null
    if (reason) this.fail(one, reason)
    else this.end(one)
  }

  /** Asks what rings: a message of the browser may have brought somebody here, or events were missed. */
  ponerseAlDia = async (): Promise<void> => {
    const before = this.current
    const call = await this.setting.requests.ringing()
    if (call === undefined || this.current !== before) return
    if (before && this.view.estado === 'ringing' && call?.id !== before.id) this.end(before)
    if (call && !this.current) this.ring(call)
  }

  // ---- answering

  aceptarLlamada = async (): Promise<void> => {
    const one = this.current
    if (!one?.id || this.view.estado !== 'ringing') return
    stopRingtone()
    clearTimeout(one.timer)
    this.show({ estado: 'connecting', errorLlamada: null })
    if (!(await this.open(one))) return
    // The caller's offer comes right after the acceptance, and only a side that is ready can take it.
    this.connect(one)
    await one.channel.ready()
    if (!this.isOn(one)) return
    const answer = await this.sendWord(one, this.setting.requests.answer(one.id, 'aceptada'))
    // After a lost answer the caller's offer says whether the server had it.
    if ('error' in answer && !answer.isLost && this.isOn(one)) this.fail(one, answer.error)
  }

  rechazarLlamada = (): void => {
    const one = this.current
    if (!one?.id || this.view.estado !== 'ringing') return
    void this.setting.requests.answer(one.id, 'rechazada')
    this.end(one)
  }

  // ---- the connection

  private connect(one: Current): void {
    if (!one.media) return
    this.show({ estado: 'connecting' })
    this.endAfter(one, CONNECTS_WITHIN, 'No se pudo establecer la llamada.')
    const ifCurrent =
      <Args extends unknown[]>(act: (...args: Args) => void) =>
      (...args: Args) => {
        if (this.isOn(one)) act(...args)
      }
    one.link = new PeerLink({
      iceServers: this.setting.iceServers,
      media: one.media,
      isCaller: one.isOwn,
      send: (whisper, data) => this.whisper(one, whisper, data),
      heard: ifCurrent(({ stream, hasPicture }) =>
        this.show({ remoteStream: stream, hayImagenRemota: hasPicture }),
      ),
      changed: ifCurrent(state => this.linkChanged(one, state)),
      left: ifCurrent(() => this.end(one)),
      failed: ifCurrent((reason, isFatal) => {
        if (isFatal) this.finish(one, reason)
        else this.show({ errorLlamada: reason })
      }),
    })
    for (const candidate of one.candidates.splice(0)) void one.link.reached(candidate)
  }

  private linkChanged(one: Current, state: RTCPeerConnectionState): void {
    if (state === 'connected') {
      clearTimeout(one.timer)
      one.isLost = false
      if (this.view.estado !== 'connected') this.count()
    }
    const isLost = state === 'disconnected' || state === 'failed'
    if (!isLost || one.isLost || this.view.estado !== 'connected') return
    one.isLost = true
    this.endAfter(one, RETURNS_WITHIN, 'Se perdió la conexión de la llamada.')
  }

  /** By the clock: browsers let the timers of hidden pages sleep. */
  private count(): void {
    const since = Date.now()
    this.show({ estado: 'connected', duracion: 0 })
    this.counting = setInterval(() => {
      this.show({ duracion: Math.floor((Date.now() - since) / 1000) })
    }, 1000)
  }

  // ---- while it lasts

  toggleMic = (): void => {
    const micMuted = !this.view.micMuted
    for (const track of this.current?.media?.getAudioTracks() ?? []) track.enabled = !micMuted
    this.show({ micMuted })
  }

  toggleCam = async (): Promise<void> => {
    const one = this.current
    if (!one?.media) return
    const [camera] = one.media.getVideoTracks()
    if (camera) {
      camera.enabled = this.view.camMuted
      return this.show({ camMuted: !this.view.camMuted })
    }
    const found = await openCamera()
    if (!found) return void appToast.error('No se pudo acceder a la cámara.')
    if (!this.isOn(one)) return found.stop()
    one.media.addTrack(found)
    if (!this.view.screenStream) await one.link?.showPicture(found)
    this.show({ camMuted: false, localStream: new MediaStream(one.media) })
  }

  toggleScreenShare = async (): Promise<void> => {
    const one = this.current
    if (!one?.link) return
    if (this.view.screenStream) return this.stopSharing(one)
    let screen: MediaStream
    try {
      screen = await navigator.mediaDevices.getDisplayMedia({ video: true })
    } catch (error) {
      // Whoever closes the browser's question knows why nothing is shared.
      const isRefused = error instanceof DOMException && error.name === 'NotAllowedError'
      if (!isRefused) appToast.error('Este dispositivo no puede compartir la pantalla.')
      return
    }
    const [track] = screen.getVideoTracks()
    if (!this.isOn(one) || !track) return closeMedia(screen)
    // The browser has a button of its own for this.
    track.onended = () => this.stopSharing(one)
    this.show({ screenStream: screen })
    await one.link.showPicture(track)
  }

  private stopSharing(one: Current): void {
    if (!this.isOn(one)) return
    closeMedia(this.view.screenStream)
    this.show({ screenStream: null })
    void one.link?.showPicture(one.media?.getVideoTracks()[0] ?? null)
  }

  // ---- the end

  finalizarLlamada = (): void => {
    if (this.current) this.finish(this.current)
  }

  /** For a page that closes. */
  stop = (): void => {
    this.isWanted = false
    this.finalizarLlamada()
  }

  /** Tells the other side, too. */
  private finish(one: Current, reason?: string): void {
    if (one.isOwn && !one.party && one.id) void this.setting.requests.cancel(one.id)
    const farewell = () => this.whisper(one, 'call-end', {})
    // One that overtakes the acceptance would be taken for somebody else's.
    if (one.telling) void one.telling.then(farewell)
    else farewell()
    if (reason) this.fail(one, reason)
    else this.end(one)
  }

  private fail(one: Current, reason: string): void {
    this.end(one)
    this.show({ errorLlamada: reason })
    appToast.error(reason)
  }

  private endAfter(one: Current, milliseconds: number, reason?: string): void {
    clearTimeout(one.timer)
    one.timer = setTimeout(() => {
      if (!this.isOn(one)) return
      if (reason) this.finish(one, reason)
      else this.end(one)
    }, milliseconds)
  }

  private begin(call: Omit<Current, 'channel' | 'candidates'>): Current | undefined {
    const channel = this.setting.join(call.conversation)
    if (!channel) return undefined
    const one: Current = { ...call, channel, candidates: [] }
    const fromParty =
      <Data>(act: (data: Data) => void) =>
      (data: Data & From) => {
        const sender = { id: data.from, tipo: data.from_tipo ?? one.party?.tipo ?? 'interno' }
        if (this.isOn(one) && isSame(sender, one.party)) act(data)
      }
    channel
      .onWhisper<{ sdp: Description } & From>(
        'webrtc-offer',
        fromParty(({ sdp }) => void one.link?.offered(sdp)),
      )
      .onWhisper<{ sdp: Description } & From>(
        'webrtc-answer',
        fromParty(({ sdp }) => void one.link?.answered(sdp)),
      )
      .onWhisper<{ candidate: RTCIceCandidateInit } & From>(
        'webrtc-ice',
        fromParty(({ candidate }) => {
          if (one.link) void one.link.reached(candidate)
          else one.candidates.push(candidate)
        }),
      )
      .onWhisper<From>(
        'call-end',
        fromParty(() => this.end(one)),
      )
    this.early = []
    this.current = one
    return one
  }

  private whisper(one: Current, event: string, data: Record<string, unknown>): void {
    const { me } = this.setting
    one.channel.whisper(event, { ...data, from: me.id, from_tipo: me.tipo })
  }

  private end(one: Current): void {
    if (!this.isOn(one)) return
    this.current = undefined
    one.release?.()
    clearTimeout(one.timer)
    clearInterval(this.counting)
    stopRingtone()
    one.link?.end()
    closeMedia(one.media)
    closeMedia(this.view.screenStream)
    if (one.telling) void one.telling.then(() => one.channel.leave())
    else one.channel.leave()
    this.show(NO_CALL)
    if (this.isWanted) void this.ponerseAlDia()
    this.isWanted = false
  }
}
