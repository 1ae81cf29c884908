/*
 * Keeps an agent's SIP line registered, runs one call at a time over it, and publishes both as one
 * state to its subscribers. connect loads the kit, opens a line and registers it; from then on the
 * line's events move the registration status, while outgoing and incoming sessions pass through
 * follow, whose watchers move the call status. Two checks keep late reports out: the connection
 * number for lines, the session object for calls. A lost connection goes from scheduleReconnect
 * through tryAgain back to connect, which opens a new line or resumes the one that a call still
 * hangs on.
 */
import { serverAddress } from '@/callcentre/softphone/serverAddress'
import type { SipKit, SipLine, SipLineEvents, SipSession } from '@/callcentre/softphone/sipKit'
import { DISCONNECTED, NO_CALL, type SoftphoneState } from '@/callcentre/softphone/softphoneState'
import { areOthersCalling, whenOthersCall } from '@/lib/device/otherCalls'

const MAX_RECONNECT_ATTEMPTS = 3
/**
 * Doubled with each attempt: 5, 10 and 20 seconds while reconnects is 0, 1 and 2.
 */
const RECONNECT_BASE_DELAY_MS = 5_000
const RECONNECT_MAX_DELAY_MS = 60_000
/** The far end of a call, or the exchange, gives up on whoever stays away for longer. */
const RECONNECT_IN_CALL_MS = 10_000

export type SoftphoneConnectionConfig = {
  extension: string | number
  /** With or without "wss://". */
  server: string
  realm: string
  password?: string
  nombre?: string
}

type Listener = (state: SoftphoneState) => void

/** Registers an agent's extension and carries its calls. Nothing here throws: failures end in the state. */
export class SoftphoneService {
  /**
   * Replaced as a whole with each change and never altered in place, so the shared DISCONNECTED it
   * starts from stays intact.
   */
  private state = DISCONNECTED
  private readonly listeners = new Set<Listener>()
  private config?: SoftphoneConnectionConfig
  /**
   * Taken over when a line opens, so that a reconnect without arguments has a password even if the
   * config carries none.
   */
  private workingPassword?: string

  private line?: SipLine
  /** Counts the connections; whatever an earlier one still reports is stale. */
  private connection = 0
  /**
   * Keeps timers and connectionLost from bringing back a line that disconnect has ended.
   */
  private wasStopped = false
  private reconnects = 0
  /**
   * Defined only while an attempt is waiting; the 'online' handler relies on that.
   */
  private reconnectTimer?: ReturnType<typeof setTimeout>
  /** The connection is cut under a call that goes on. */
  private isCut = false
  private endsAfterCall = false

  private session?: SipSession
  private isChangingHold = false
  private durationTimer?: ReturnType<typeof setInterval>
  private farEnd?: HTMLAudioElement

  constructor(private readonly loadKit: () => Promise<SipKit>) {
    window.addEventListener('online', () => {
      if (this.reconnectTimer !== undefined) this.tryAgain()
    })
    // The far end would go on talking to nobody.
    window.addEventListener('pagehide', () => void this.disconnect())
    window.addEventListener('beforeunload', event => {
      if (!this.isInCall()) return
      event.preventDefault()
      event.returnValue = 'Tienes una llamada activa. ¿Seguro que deseas salir?'
    })
    // Tests for 'active' because toggleHold works both ways: a call already on hold would be taken
    // off it.
    whenOthersCall(() => {
      if (this.state.callStatus === 'active') void this.toggleHold()
    })
  }

  /**
   * Copies callInfo too, so a subscriber can't change the service through what it receives. As an
   * arrow property it keeps its `this` when handed over as a bare function.
   */
  getState = (): SoftphoneState => ({
    ...this.state,
    callInfo: this.state.callInfo && { ...this.state.callInfo },
  })
  /**
   * The status alone won't do: reconnect drops the line while the status may still read
   * 'registered', and connect would then return without opening a new one.
   */
  isConnected = () => this.line !== undefined && this.state.status === 'registered'
  isInCall = () => this.state.callStatus !== 'idle'

  subscribe(listener: Listener): () => void {
    this.listeners.add(listener)
    return () => this.listeners.delete(listener)
  }

  private update(change: Partial<SoftphoneState>) {
    this.state = { ...this.state, ...change }
    for (const listener of this.listeners) listener(this.getState())
  }

  // Registration

  async connect(config?: SoftphoneConnectionConfig, password?: string): Promise<void> {
    if (config) this.endsAfterCall = false
    // Compared as text, so 101 and "101" are the same extension. A call without a config means the
    // one already stored.
    const isSameExtension = !config || String(config.extension) === String(this.config?.extension)
    if (this.isConnected() && isSameExtension) return
    // A new line would mean dropLine, which stops the old one and the call with it. So the same
    // extension gets its present line resumed instead.
    if (this.line && (this.isCut || this.isInCall()) && isSameExtension) return this.resume(this.line)
    if (config) this.config = { ...config }

    const secret = password || this.config?.password || this.workingPassword
    if (!this.config?.extension || !this.config.server)
      return this.refuse('Configuración incompleta: falta extensión o servidor WSS')
    if (!secret)
      return this.refuse('Falta la contraseña SIP. Configúrela desde la administración de extensiones.')
    const user = String(this.config.extension).trim()
    const realm = String(this.config.realm ?? '').trim()
    if (!user || !realm) return this.refuse('URI SIP inválida: extensión o dominio vacíos.')

    this.wasStopped = false
    this.update({ status: 'connecting', error: null })
    // Raises the connection number, so it must come before the number is read below; the other way
    // round this attempt would be stale from its start.
    this.dropLine()
    const connection = this.connection
    const isStale = () => connection !== this.connection
    const { server, nombre } = this.config
    try {
      const kit = await this.loadKit()
      if (isStale()) return
      const address = kit.addressOf(user, realm)
      if (!address) throw new Error(`URI SIP inválida: "sip:${user}@${realm}".`)
      const account = { address, server: serverAddress(server), user, password: secret }
      const line = await kit.connect({ ...account, displayName: nombre || user }, this.eventsOf(isStale))
      // Only this attempt holds the line it has just opened, so it must stop the line itself when
      // disconnect or a newer connect has overtaken it.
      if (isStale()) return line.stop()
      this.line = line
      this.workingPassword = secret
      line.register()
    } catch (error) {
      if (isStale()) return
      const message = messageOf(error)
      this.refuse(message)
      // The same password would be turned down again, so a failure that speaks of authentication
      // ends in 'error' with no attempt to follow.
      if (!/autenticación|401/.test(message)) this.scheduleReconnect()
    }
  }

  async disconnect(): Promise<void> {
    // Set before the hang-up, so that a connection lost during it schedules nothing.
    this.wasStopped = true
    this.forgetTimer()
    this.hangup()
    this.dropLine()
    this.update({ status: 'disconnected' })
  }

  /** For a telephone that its agent may use no longer. The customer on the line needn't suffer from it. */
  signOffAfterCall() {
    if (this.isInCall()) this.endsAfterCall = true
    else void this.signOff()
  }

  /** Whoever comes next can't call in the name of this agent. */
  async signOff(): Promise<void> {
    // Cleared first: disconnect hangs up, and resetCall would otherwise start another sign-off
    // from within this one.
    this.endsAfterCall = false
    await this.disconnect()
    this.config = undefined
    this.workingPassword = undefined
    this.update({ error: null })
  }

  async reconnect(): Promise<void> {
    this.wasStopped = false
    this.reconnects = 0
    this.forgetTimer()
    this.dropLine()
    await this.connect()
  }

  private refuse(error: string) {
    this.update({ status: 'error', error })
  }

  /** Also makes a connection that is still under way a stale one. */
  private dropLine() {
    this.connection++
    this.isCut = false
    // The field is emptied before stop runs, so isConnected already says no if stopping the line
    // sets off further events.
    const line = this.line
    this.line = undefined
    quietly(() => line?.stop())
  }

  private eventsOf(isStale: () => boolean): SipLineEvents {
    return {
      registration: result => {
        if (!isStale()) this.registrationChanged(result)
      },
      incoming: session => {
        // There is one call at a time: whoever comes second hears that the line is busy.
        const isBusy = isStale() || this.isInCall() || areOthersCalling()
        if (isBusy) quietly(() => session.end(true))
        else this.ring(session)
      },
      // isKept tells that the line can still be resumed. Such a loss counts even in 'error',
      // because scheduleReconnect sets that status itself when its attempts are spent.
      connectionLost: (isKept = false) => {
        // A refused registration has nothing to come back to.
        if (isStale() || this.wasStopped || (this.state.status === 'error' && !isKept)) return
        this.isCut = isKept
        this.update({ status: 'disconnected' })
        this.scheduleReconnect()
      },
    }
  }

  private registrationChanged(result: Parameters<SipLineEvents['registration']>[0]) {
    if (result === 'registered') {
      this.reconnects = 0
      return this.update({ status: 'registered', error: null })
    }
    if (result === 'unauthorized')
      return this.refuse(
        'Error de autenticación SIP (401). La contraseña SIP no coincide con el servidor xCALLY.',
      )
    if (result === 'unavailable') {
      this.update({ status: 'disconnected' })
      return this.scheduleReconnect()
    }
    // A plain failure is an error only while connecting. Afterwards the line just shows as
    // disconnected, and no attempt is scheduled from here.
    if (this.state.status === 'connecting')
      return this.refuse('Fallo en el registro SIP. Verifique la contraseña.')
    this.update({ status: 'disconnected' })
  }

  /** Quickly at first. After that the agent is told, and it goes on quietly: calls must find their way back. */
  private scheduleReconnect() {
    if (this.wasStopped) return
    const isSpent = this.reconnects >= MAX_RECONNECT_ATTEMPTS
    if (isSpent)
      this.refuse(
        `Sin conexión al servidor. Se agotaron los ${MAX_RECONNECT_ATTEMPTS} reintentos. Use el botón de reconectar.`,
      )
    // With reconnects at 0, 1, 2 and 3 the waits are 5, 10, 20 and 60 seconds, the last with the
    // error shown. During a call the cap makes them 5, 10, 10 and 10.
    const patience = isSpent ? RECONNECT_MAX_DELAY_MS : RECONNECT_BASE_DELAY_MS * 2 ** this.reconnects
    const delay = this.isInCall() ? Math.min(patience, RECONNECT_IN_CALL_MS) : patience
    this.reconnects++
    this.forgetTimer()
    this.reconnectTimer = setTimeout(() => this.tryAgain(), delay)
  }

  private forgetTimer() {
    clearTimeout(this.reconnectTimer)
    this.reconnectTimer = undefined
  }

  private tryAgain() {
    // Forgotten before connecting, so an 'online' event during the attempt doesn't start another.
    this.forgetTimer()
    if (!this.wasStopped) void this.connect()
  }

  private async resume(line: SipLine): Promise<void> {
    // Read but not raised, unlike in connect: the line stays the same, and its events must still
    // count.
    const connection = this.connection
    this.isCut = true
    this.update({ status: 'connecting', error: null })
    try {
      await line.resume()
      // The status stays 'connecting' here; the move to 'registered' is left to the line's
      // registration event.
      if (connection === this.connection) this.isCut = false
    } catch {
      if (connection !== this.connection) return
      this.update({ status: 'disconnected' })
      this.scheduleReconnect()
    }
  }

  // Calls

  async call(target: string): Promise<void> {
    const line = this.line
    if (!line || !this.isConnected() || this.isInCall()) return
    try {
      const address = await this.addressOf(target, 'Número inválido')
      // An incoming call may have begun while the address was being worked out, and follow would
      // push it aside.
      if (this.isInCall()) return
      this.follow(line.call(address))
      this.update({
        error: null,
        callStatus: 'calling',
        callInfo: { direction: 'outgoing', remoteId: target, remoteName: '' },
      })
    } catch (error) {
      if (!this.isInCall()) this.callFailed(error)
    }
  }

  private ring(session: SipSession) {
    // Comes before the update, so a listener that answers or hangs up at once finds the session in
    // place.
    this.follow(session)
    const { remoteUser, remoteName } = session
    this.update({
      error: null,
      callStatus: 'ringing',
      callInfo: { direction: 'incoming', remoteId: remoteUser || 'Desconocido', remoteName },
    })
  }

  async answer(): Promise<void> {
    if (!this.session || this.state.callStatus !== 'ringing') return
    try {
      // The status stays 'ringing' until the session reports that it is established.
      this.session.accept()
    } catch (error) {
      this.callFailed(error)
    }
  }

  hangup() {
    const session = this.session
    if (!session) return
    // Reset before the farewell: the session is then no longer the current one, so its own ended
    // event is ignored and the call isn't reset twice.
    this.resetCall()
    quietly(() => session.end())
  }

  toggleMute() {
    const isMuted = !this.state.isMuted
    // The state follows only if the session reports success; with no session nothing changes.
    if (this.session?.setMuted(isMuted)) this.update({ isMuted })
  }

  async toggleHold(): Promise<void> {
    const session = this.session
    if (!session || this.isChangingHold) return
    const isHeld = !this.state.isHeld
    this.isChangingHold = true
    try {
      await session.setHeld(isHeld)
      // The call may have ended during the wait, and its late answer mustn't mark an idle or a
      // newer call as held.
      if (this.session === session)
        this.update({ error: null, isHeld, callStatus: isHeld ? 'held' : 'active' })
    } catch (error) {
      if (this.session === session) this.update({ error: messageOf(error) })
    } finally {
      this.isChangingHold = false
    }
  }

  sendDTMF(tone: string) {
    quietly(() => this.session?.sendTone(tone))
  }

  async transfer(target: string): Promise<void> {
    const session = this.session
    // transferringTo doubles as the lock against a second transfer. A failure sets it back to
    // null, so the agent can try again with the call still up; success clears it through hangup.
    if (!session || !this.line || this.state.transferringTo) return
    this.update({ error: null, transferringTo: target })
    try {
      await session.refer(await this.addressOf(target, 'Destino inválido'))
      if (this.session === session) this.hangup()
    } catch (error) {
      if (this.session === session) this.update({ error: messageOf(error), transferringTo: null })
    }
  }

  private async addressOf(target: string, complaint: string): Promise<string> {
    const kit = await this.loadKit()
    const address = kit.addressOf(target, String(this.config?.realm).trim())
    if (!address) throw new Error(complaint)
    return address
  }

  /** Makes a session the current call, for as long as no other one or none takes its place. */
  private follow(session: SipSession) {
    // An earlier session isn't ended here, only unfollowed: each watcher below compares its own
    // session with this field and falls silent once they differ.
    this.session = session
    session.watch({
      audible: () => {
        if (this.session === session) this.playFarEnd(session)
      },
      established: () => {
        if (this.session !== session) return
        this.update({ callStatus: 'active' })
        this.playFarEnd(session)
        this.startDuration()
      },
      identified: ({ remoteUser: remoteId, remoteName }) => {
        const { callInfo } = this.state
        if (this.session === session && callInfo)
          this.update({ callInfo: { ...callInfo, remoteId, remoteName } })
      },
      ended: failure => {
        if (this.session !== session) return
        if (failure) this.callFailed(failure)
        else this.resetCall()
      },
    })
  }

  private callFailed(error: unknown) {
    const message = messageOf(error)
    const isWithoutWebRtc = /DTLS fingerprint|dtls/.test(message)
    this.resetCall(
      isWithoutWebRtc
        ? 'WebRTC no está habilitado en este agente xCALLY. Habilite WebRTC en la configuración del agente en xCALLY.'
        : message,
    )
  }

  /** What went wrong within a call is over with it; what is wrong with the line isn't. */
  private resetCall(error = this.isConnected() ? null : this.state.error) {
    this.session = undefined
    clearInterval(this.durationTimer)
    if (this.farEnd) this.farEnd.srcObject = null
    this.update({ ...NO_CALL, error })
    if (this.endsAfterCall) void this.signOff()
  }

  private playFarEnd(session: SipSession) {
    this.farEnd ??= Object.assign(new Audio(), { autoplay: true })
    // Built anew from the tracks present at this moment, as it runs both when the session becomes
    // audible and when it is established.
    this.farEnd.srcObject = new MediaStream(session.farTracks())
    // A browser may refuse to play before the first click.
    this.farEnd.play().catch(() => undefined)
  }

  private startDuration() {
    // A repeated established event would otherwise leave two intervals counting, two seconds for
    // each one that passes.
    clearInterval(this.durationTimer)
    this.state = { ...this.state, callDuration: 0 }
    this.durationTimer = setInterval(() => this.update({ callDuration: this.state.callDuration + 1 }), 1_000)
  }
}

const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error))

/** For farewells to a line or a call that may be gone already. */
function quietly(farewell: () => void) {
  try {
    farewell()
  } catch {
    // Nothing to save.
  }
}

/** The one softphone of the client. It outlives every screen, and so do its calls. */
export const softphoneService = new SoftphoneService(() =>
  import('@/callcentre/softphone/jssipKit').then(({ jssipKit }) => jssipKit),
)
