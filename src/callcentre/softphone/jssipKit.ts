import { C, UA, URI, WebSocketInterface } from 'jssip'
import type { RTCSession } from 'jssip/lib/RTCSession'
import type { RTCSessionEvent } from 'jssip/lib/UA'
import type { SipAccount, SipKit, SipLineEvents, SipSession } from '@/callcentre/softphone/sipKit'

const CONNECTION_TIMEOUT_MS = 10_000
/** The softphone reconnects by its own rules, so the library's have to sleep. */
const NO_RECOVERY_S = 86_400

export const jssipKit: SipKit = {
  addressOf(user, realm) {
    // Numbers are often copied the way people write them: +56 9 8123-4410.
    const isNumber = /^\+?[\d\s().-]+$/.test(user)
    const address = `sip:${isNumber ? user.replace(/[\s().-]/g, '') : user}@${realm}`
    return URI.parse(address) ? address : undefined
  },

  async connect(account, events) {
    const agent = agentOf(account)
    await opened(agent)
    follow(agent, events)
    return {
      register: () => agent.register(),
      call(address) {
        requireMicrophone()
        return sessionOf(agent.call(address, { mediaConstraints: AUDIO_ONLY }))
      },
      stop() {
        agent.removeAllListeners()
        agent.stop()
      },
    }
  },
}

const AUDIO_ONLY = { audio: true, video: false }

/** Browsers hide it from pages that came over an open connection, and the library would wait for ever. */
function requireMicrophone() {
  if (!navigator.mediaDevices) throw new Error('El micrófono solo está disponible en una conexión segura.')
}

const agentOf = ({ address, server, user, password, displayName }: SipAccount) =>
  new UA({
    sockets: new WebSocketInterface(server),
    uri: address,
    authorization_user: user,
    password,
    display_name: displayName,
    register: false,
    connection_recovery_min_interval: NO_RECOVERY_S,
    connection_recovery_max_interval: NO_RECOVERY_S,
  })

function opened(agent: UA): Promise<void> {
  return new Promise((resolve, reject) => {
    const giveUp = () => {
      clearTimeout(timer)
      agent.removeAllListeners()
      agent.stop()
      reject(new Error('No se pudo conectar con el servidor de la central telefónica.'))
    }
    const timer = setTimeout(giveUp, CONNECTION_TIMEOUT_MS)
    agent.on('disconnected', giveUp)
    agent.on('connected', () => {
      clearTimeout(timer)
      agent.removeAllListeners()
      resolve()
    })
    agent.start()
  })
}

function follow(agent: UA, events: SipLineEvents) {
  agent.on('disconnected', () => events.connectionLost())
  agent.on('registered', () => events.registration('registered'))
  agent.on('unregistered', () => events.registration('unregistered'))
  agent.on('registrationFailed', ({ cause }) => {
    // Whoever loses the connection hears of that instead.
    if (cause === C.causes.CONNECTION_ERROR) return
    events.registration(cause === C.causes.AUTHENTICATION_ERROR ? 'unauthorized' : 'unregistered')
  })
  agent.on('newRTCSession', ({ originator, session }: RTCSessionEvent) => {
    if (originator === 'remote') events.incoming(sessionOf(session))
  })
}

function sessionOf(session: RTCSession): SipSession {
  const { uri, display_name } = session.remote_identity
  return {
    remoteUser: uri.user ?? '',
    remoteName: display_name ?? '',

    watch({ established, ended }) {
      let failure: Error | undefined
      const failed = (error: unknown) => {
        failure = error instanceof Error ? error : new Error(String(error))
      }
      session.on('getusermediafailed', failed)
      session.on('peerconnection:createofferfailed', failed)
      session.on('peerconnection:createanswerfailed', failed)
      session.on('peerconnection:setlocaldescriptionfailed', failed)
      session.on('peerconnection:setremotedescriptionfailed', failed)
      session.on('confirmed', established)
      // The library tells of the end first and of its reason right after.
      const end = () => queueMicrotask(() => ended(failure))
      session.on('ended', end)
      session.on('failed', end)
    },

    // An invitation may come without an offer; then this side makes one.
    accept() {
      requireMicrophone()
      session.answer({ mediaConstraints: AUDIO_ONLY, rtcOfferConstraints: { offerToReceiveAudio: true } })
    },

    end() {
      const isWaiting = session.direction === 'incoming' && session.isInProgress()
      session.terminate(isWaiting ? { status_code: 486 } : undefined)
    },

    farTracks: () => session.connection?.getReceivers().map(({ track }) => track) ?? [],

    // The library keeps the microphone off through holding and resuming.
    setMuted(muted) {
      if (!session.connection) return false
      if (muted) session.mute(AUDIO_ONLY)
      else session.unmute(AUDIO_ONLY)
      return true
    },

    setHeld: held =>
      new Promise((resolve, reject) => {
        const refused = () => reject(new Error('La central no aceptó el cambio de la llamada.'))
        session.on('ended', refused)
        const isAsked = held ? session.hold({}, resolve) : session.unhold({}, resolve)
        if (!isAsked) refused()
      }),

    sendTone(tone) {
      const canInsert = session.connection?.getSenders().some(({ dtmf }) => dtmf?.canInsertDTMF)
      session.sendDTMF(tone, { transportType: canInsert ? C.DTMF_TRANSPORT.RFC2833 : C.DTMF_TRANSPORT.INFO })
    },

    refer: address =>
      new Promise((resolve, reject) => {
        const refused = () => reject(new Error('La central no aceptó la transferencia.'))
        session.refer(address, { eventHandlers: { requestSucceeded: resolve, requestFailed: refused } })
      }),
  }
}
